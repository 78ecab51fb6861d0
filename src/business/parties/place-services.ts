import type { FrameworkContext } from '../../framework/context.ts'
import type { BusinessData } from '../../framework/record.ts'
import type { Service, Services } from '../../framework/services.ts'
import { type Sql, sql } from '../../framework/sql.ts'
import { City, District, Location, State } from '../../records/organisation.ts'

const asked = (context: FrameworkContext): Location => context.input(Location, 'PLACE_DETAILS') ?? new Location()

/** The places within the one that "PLACE_DETAILS" names, by name. */
const places =
  (list: string, Place: new () => BusinessData, within: (place: Location) => Sql): Service =>
  async (context, db) => {
    context.addOutputListData(list, await db.select(Place, within(asked(context))))
  }

export const placeServices: Services = {
  LOCAL_STATE_LIST_SERVICE: places(
    'STATE_LIST',
    State,
    ({ countryCode }) =>
      sql`select * from osp_state where countrycode = ${countryCode} order by statename collate nocase`,
  ),
  LOCAL_DISTRICT_LIST_SERVICE: places(
    'DISTRICT_LIST',
    District,
    ({ stateCode }) =>
      sql`select * from osp_district where statecode = ${stateCode} order by districtname collate nocase`,
  ),
  LOCAL_CITY_LIST_SERVICE: places(
    'CITY_LIST',
    City,
    ({ stateCode, districtCode }) => sql`select * from osp_city where statecode = ${stateCode}
      and (${districtCode} is null or districtcode = ${districtCode}) order by cityname collate nocase`,
  ),
  LOCAL_AREA_LIST_SERVICE: places(
    'AREA_LIST',
    Location,
    ({ cityCode }) => sql`select * from osp_location where citycode = ${cityCode} order by areaname collate nocase`,
  ),
}
