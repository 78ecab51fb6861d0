import type { Database } from '../src/framework/database.ts'
import { type Sql, sql } from '../src/framework/sql.ts'
import type { Place, Route } from '../src/platform/index.ts'
import { metresBetween, shortOrder } from '../src/platform/places.ts'

/** Roads are longer than the straight line. */
const roadMetres = (from: Place, to: Place): number => Math.round((metresBetween(from, to) ?? 0) * 1.3)

/** Towns and the firm's parties, with their addresses. Nobody finds the way to what has no position. */
const places = sql`select name, address, latitude, longitude from (
  select hqname as name, hqname || ', ' || state.statename || ', ' || country.countryname as address,
    cast(latitude as real) as latitude, cast(longitude as real) as longitude, hq.countrycode as country
  from osp_headquarter hq
  join osp_state state on state.statecode = hq.statecode join osp_country country on country.countrycode = hq.countrycode
  union all
  select party.name, address1 || ', ' || cityname || ', ' || state.statename || ', ' || country.countryname,
    cast(party.latitude as real), cast(party.longitude as real), address.country
  from (
    select customercode as code, customername as name, latitude, longitude from sfa_customer
    union all select dealercode, dealername, latitude, longitude from sfa_dealer_detail
    union all select hospitalid, hospitalname, latitude, longitude from sfa_hospital_master
    union all select stockistcode, stockistname, latitude, longitude from sfa_stockist_master_data) party
  join cm_postal_address address on address.addressownerid = party.code
  join osp_city city on city.citycode = address.city
  join osp_state state on state.statecode = address.state
  join osp_country country on country.countrycode = address.country)
  where latitude and longitude`

const find = async (db: Database, rest: Sql): Promise<Place[]> =>
  (await db.rows(sql`${places} ${rest}`)) as unknown as Place[]

/** What a "text" names, or what lies near a latitude and a longitude with a comma between them. */
export async function findPlaces(db: Database, query: URLSearchParams): Promise<Place[]> {
  const text = query.get('text')?.trim() ?? ''
  if (!text) return []
  const [latitude, longitude] = text.split(',').map(Number)
  if (latitude && longitude) {
    const near = sql`order by abs(latitude - ${latitude}) + abs(longitude - ${longitude}) limit 1`
    return (await find(db, near)).map(place => ({ ...place, latitude, longitude }))
  }
  const countries = query.getAll('country').map(code => code.toUpperCase())
  const within = countries.length ? sql`and country in (${countries})` : sql``
  const like = `%${text}%`
  return find(
    db,
    sql`and name || ', ' || address like ${like} ${within} order by address = ${text} desc, name like ${`${text}%`} desc, name limit 8`,
  )
}

const placeOf = async (db: Database, text: string | null): Promise<Place | undefined> =>
  (await findPlaces(db, new URLSearchParams({ text: text ?? '' })))[0]

/** The length of the road between what two texts name; null where one isn't found. */
export async function metresOfRoad(db: Database, start: string | null, end: string | null): Promise<number | null> {
  const from = await placeOf(db, start)
  const to = await placeOf(db, end)
  return from && to ? roadMetres(from, to) : null
}

/** The road between the places "origins" and "destinations", one of each. */
export async function findDistance(db: Database, query: URLSearchParams) {
  const value = await metresOfRoad(db, query.get('origins'), query.get('destinations'))
  const element = value === null ? { status: 'NOT_FOUND' } : { status: 'OK', distance: { value } }
  return { status: 'OK', rows: [{ elements: [element] }] }
}

/** The way through every "stop" in turn; with "optimise" those between the ends come in the order of a short way. */
export async function findRoute(db: Database, query: URLSearchParams): Promise<Route> {
  const found = await Promise.all(query.getAll('stop').map(stop => placeOf(db, stop)))
  const stops = found.filter(stop => stop !== undefined)
  const origin = stops.shift()
  const destination = stops.pop()
  if (!origin || !destination) throw new RangeError('A route has two ends')
  const order = query.get('optimise') === 'true' ? shortOrder(origin, stops, destination) : [...stops.keys()]
  const way = [origin, ...order.map(i => stops[i] as Place), destination]
  const legs = way.slice(1).map((to, i) => {
    const from = way[i] as Place
    return { from: from.address, to: to.address, metres: roadMetres(from, to) }
  })
  return { order, legs, line: way.map(({ latitude, longitude }) => [latitude, longitude]) }
}
