/*
 * Answers what a master's form needs before anything can be entered: the settings that apply to
 * its fields, and the countries, places, groups and hospitals to choose from. One function fills
 * an answer that a service may also fill with its own output, and a wrapper turns the same
 * function into a service. The place services follow one another, as the codes chosen so far
 * arrive in one Location and narrow the next query. The queries written here only read, and they
 * sort by name without regard to case.
 */
import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import type { BusinessData } from '../../framework/record.ts'
import type { Service, Services } from '../../framework/services.ts'
import { type Sql, sql, validOn } from '../../framework/sql.ts'
import { CustomerGroupingData } from '../../records/call-planning.ts'
import { HospitalMasterData } from '../../records/hospitals.ts'
import { City, Country, District, Location, State } from '../../records/organisation.ts'
import { getToday } from '../../shell/dates.ts'
import { listValues, parametersOf } from '../../shell/parameters.ts'
import { memberOf } from '../../shell/team.ts'

/** What a master's page opens with. */
export interface MasterLists {
  /** The module of the settings that name its fields. */
  module: string
  /** The answer's lists to choose from, each with its domain. */
  values: Record<string, string>
  /** The answer's list of the territory's groups, and their type. */
  groups?: [list: string, type: 'Customer' | 'Hospital' | 'Chemist']
}

/**
 * Writes straight into the context's output. A page that names no groups is done before the team
 * member is looked up, so it needs no account manager.
 */
export async function addMasterLists(
  context: FrameworkContext,
  db: Database,
  { module, values, groups }: MasterLists,
): Promise<void> {
  // Read once, for the four settings looked up below.
  const known = await parametersOf(db)
  // The key is both the setting's name and the name in the answer, so its spelling can't be
  // changed for one of them alone. A setting that isn't there leaves its key out.
  for (const key of ['REQUIRED_FIELDS', 'MANTATORY_FIELDS', 'CAMERA_PANEL_DISABLE_SYSPARAM']) {
    const parameter = known.getSystemParameter(module, 'MASTER', key)
    if (parameter) context.addOutputData(key, parameter)
  }
  // This setting has a module of its own, so it is the same for whichever master asks. It travels
  // as a list of one, or an empty list if it isn't set.
  const district = known.getSystemParameter('OSP_DISTRICT_CONFIG', 'DISTRICT', 'IS_DISTRICT_REQUIRED')
  context
    .addOutputListData('SYSTEM_PARAMTER_LIST', district ? [district] : [])
    .addOutputListData(
      'COUNTRY_LIST',
      await db.select(Country, sql`select * from osp_country order by countryname collate nocase`),
    )
  for (const [list, domain] of Object.entries(values)) context.addOutputListData(list, await listValues(db, domain))
  if (!groups) return
  const { accountManagerCode } = await memberOf(context, db)
  // Only groups of this account manager, of the wanted type and valid today are offered.
  const own = await db.select(
    CustomerGroupingData,
    sql`select * from sfa_customer_grouping grouping where grouping.accountmanagercode = ${accountManagerCode}
      and grouping.grouptype = ${groups[1]} and ${validOn('grouping', getToday())} order by groupname collate nocase`,
  )
  context.addOutputListData(groups[0], own)
}

export const masterLists =
  (lists: MasterLists): Service =>
  (context, db) =>
    addMasterLists(context, db, lists)

/**
 * Without a place in the request an empty one stands in, so the queries can still take its codes
 * apart: they are undefined instead of causing an error.
 */
const asked = (context: FrameworkContext): Location => context.input(Location, 'PLACE_DETAILS') ?? new Location()

/** The places within the one that "PLACE_DETAILS" names, by name. */
const places =
  (list: string, Place: new () => BusinessData, within: (place: Location) => Sql): Service =>
  async (context, db) => {
    context.addOutputListData(list, await db.select(Place, within(asked(context))))
  }

/**
 * Each level is filtered by the code of a level above it. Only the cities have an optional filter:
 * with state SUV and no district, the cities of the whole state come back, and with a district
 * only those in it.
 */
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

/**
 * The query picks a single address for a hospital, so one with three addresses still gives one
 * row. The joins are left joins: a hospital without an address is listed too, with its place
 * empty.
 */
export const hospitalSearch: Services = {
  // No condition is passed, so the hospitals that are valid now are listed without further
  // narrowing.
  async SEARCH_HOSPITAL_LIST(context, db) {
    context.addOutputListData('HOSPITAL_LIST', await queryHospitals(db))
  },
}
