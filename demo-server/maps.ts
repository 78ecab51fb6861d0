import type { Database } from '../src/framework/database.ts'
import { sql } from '../src/framework/sql.ts'
import { distance } from '../src/platform/positions.ts'

export interface Place {
  name: string
  latitude: number
  longitude: number
}

/** Roads are longer than the straight line. */
const roadMetres = (from: Place, to: Place): number => Math.round(distance(position(from), position(to)) * 1.3)
const position = ({ latitude, longitude }: Place) => ({ latitude, longitude, accuracy: 0, time: 0 })

/** Places of the demo firm whose name holds the text. */
export async function findPlaces(db: Database, query: URLSearchParams): Promise<Place[]> {
  const like = `%${query.get('text') ?? ''}%`
  const rows = await db.rows(sql`
    select name, cast(latitude as real) as latitude, cast(longitude as real) as longitude from (
      select hqname as name, latitude, longitude from osp_headquarter
      union all select hospitalname, latitude, longitude from sfa_hospital_master
      union all select stockistname, latitude, longitude from sfa_stockist_master_data
      union all select dealername, latitude, longitude from sfa_dealer_detail
      union all select customername, latitude, longitude from sfa_customer)
    where name like ${like} and latitude is not null and longitude is not null order by name limit 10`)
  return rows as unknown as Place[]
}

/** A name, or a latitude and a longitude with a comma between them. */
async function placeOf(db: Database, text: string): Promise<Place | undefined> {
  const [latitude, longitude] = text.split(',').map(Number)
  if (text.includes(',') && Number.isFinite(latitude) && Number.isFinite(longitude))
    return { name: text, latitude: Number(latitude), longitude: Number(longitude) }
  return text ? (await findPlaces(db, new URLSearchParams({ text })))[0] : undefined
}

/** The road between the places "from" and "to"; no metres when one of them is unknown. */
export async function findDistance(db: Database, query: URLSearchParams): Promise<{ metres?: number }> {
  const from = await placeOf(db, query.get('from') ?? '')
  const to = await placeOf(db, query.get('to') ?? '')
  return from && to ? { metres: roadMetres(from, to) } : {}
}

/** The way through every "stop" in turn; with "optimise" those between the ends come in the order of the shortest next leg. */
export async function findRoute(db: Database, query: URLSearchParams): Promise<unknown> {
  const found = await Promise.all(query.getAll('stop').map(stop => placeOf(db, stop)))
  const stops = found.filter(stop => stop !== undefined)
  if (query.get('optimise') === 'true')
    for (let i = 1; i < stops.length - 1; i++) {
      const from = stops[i - 1] as Place
      const rest = stops.splice(i, stops.length - 1 - i).sort((a, b) => roadMetres(from, a) - roadMetres(from, b))
      stops.splice(i, 0, ...rest)
    }
  const legs = stops.slice(1).map((to, i) => {
    const from = stops[i] as Place
    return { from: from.name, to: to.name, metres: roadMetres(from, to) }
  })
  return { legs, line: stops.map(({ latitude, longitude }) => [latitude, longitude]) }
}
