import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { getOpenEndDate } from '../../framework/days.ts'
import { type Sql, sql } from '../../framework/sql.ts'
import type { PostalAddress } from '../../records/contact.ts'
import type { CustomerImageMap } from '../../records/customers.ts'
import { City, Location } from '../../records/organisation.ts'
import type { EmployeeDetail } from '../../records/people.ts'
import { memberOf, ownTerritories } from '../../shell/team.ts'
import { insertNew, insertRow } from '../rows/stamped-rows.ts'
import { noArea } from './master-rules.ts'

/**
 * Who registers a new party, with the own territory to which its group belongs. Without a group, or with that of somebody
 * else, the party belongs to the territory held longest.
 */
export async function registrarOf(context: FrameworkContext, db: Database, groupID = ''): Promise<EmployeeDetail> {
  const territory = await db.value(sql`select accountmanagercode from sfa_customer_grouping
    where groupid = ${groupID} and accountmanagercode in (${ownTerritories(context)})`)
  return memberOf(context, db, territory === null ? undefined : String(territory))
}

/** A new place's code follows from its name, so that two phones that enter the same one have made one. */
const placeCode = (...names: (string | undefined)[]): string => names.join('-').toUpperCase()

/**
 * The city of that name in the state, or of that code. One that nobody has entered before is new, and comes with the
 * statement that stores it.
 */
export async function cityOf(context: FrameworkContext, db: Database, named: City): Promise<[City, ...Sql[]]> {
  const { cityName, stateCode } = named
  const known = await db.first(
    City,
    sql`select * from osp_city where citycode = ${cityName}
      or (cityname = ${cityName} collate nocase and (statecode = ${stateCode} or ${stateCode} is null))`,
  )
  if (known) return [known]
  const city = named.with({ cityCode: placeCode('CITY', stateCode, cityName) })
  return [city, insertRow('osp_city', city, context)]
}

/** The area of that name in the city, in the same way. */
async function areaOf(context: FrameworkContext, db: Database, named: Location): Promise<[Location, ...Sql[]]> {
  const { areaName, cityCode } = named
  const known = await db.first(
    Location,
    sql`select * from osp_location where areacode = ${areaName}
      or (areaname = ${areaName} collate nocase and citycode = ${cityCode})`,
  )
  if (known) return [known]
  const area = named.with({ areaCode: placeCode('AREA', cityCode, areaName) })
  return [area, insertRow('osp_location', area, context)]
}

const noAreas = [noArea, 'NA']

/**
 * The statements that store a new party's address. Its city and area are codes, or names that somebody has typed: those
 * get their codes here, as every list looks places up by them.
 */
export async function storeAddress(context: FrameworkContext, db: Database, address: PostalAddress): Promise<Sql[]> {
  const {
    country: countryCode,
    state: stateCode,
    district: districtCode,
    city: cityName,
    location,
    postalCode,
  } = address
  const within = { countryCode, stateCode, districtCode }
  const [city, ...newCity] = cityName ? await cityOf(context, db, new City().with({ ...within, cityName })) : []
  const cityCode = city?.cityCode
  const named = new Location().with({ ...within, cityCode, areaName: location, postalCode })
  const [area, ...newArea] = location && !noAreas.includes(location) ? await areaOf(context, db, named) : []
  const row = address.with({ city: cityCode, location: area?.areaCode ?? location })
  return [...newCity, ...newArea, insertNew('cm_postal_address', row, context)]
}

/** A picture that was taken for a new party. Until the server has it, the phone's own file counts. */
export const pictureOf = (
  picture: CustomerImageMap | undefined,
  ownerType: string,
  ownerid: string,
): CustomerImageMap | undefined =>
  picture?.localFilePath
    ? picture.with({ ownerid, ownerType, imageTo: ownerType, startDate: new Date(), endDate: getOpenEndDate() })
    : undefined
