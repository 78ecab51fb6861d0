import { addMasterLists, type MasterLists } from '../../../business/parties/master-lists.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import type { BusinessData } from '../../../framework/record.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { type Sql, sql, validOn } from '../../../framework/sql.ts'
import { HospitalMasterData } from '../../../records/hospitals.ts'
import { City, District, Location, State } from '../../../records/organisation.ts'

export const masterLists =
  (lists: MasterLists): Service =>
  (context, db) =>
    addMasterLists(context, db, lists)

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

/** Hospitals by name, each with where it is. */
export const queryHospitals = (db: Database, which = sql`true`): Promise<HospitalMasterData[]> =>
  db.select(
    HospitalMasterData,
    sql`
    select hospital.*, area.areaname as locationname, address.country as countrycode, address.state as statecode,
      address.city as citycode, address.location as locationcode, address.postalcode as pincode
    from sfa_hospital_master hospital
    left join cm_postal_address address on address.rowid = (
      select own.rowid from cm_postal_address own where own.addressownerid = hospital.hospitalid limit 1)
    left join osp_location area on area.areacode = address.location
    where ${validOn('hospital', new Date())} and ${which} order by hospital.hospitalname collate nocase`,
  )

export const hospitalSearch: Services = {
  async SEARCH_HOSPITAL_LIST(context, db) {
    context.addOutputListData('HOSPITAL_LIST', await queryHospitals(db))
  },
}
