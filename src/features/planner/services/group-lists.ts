import { isKnownOn, partyColumns, partyMasters } from '../../../business/parties/party-columns.ts'
import { groupLimitsOf, reachableGroups } from '../../../business/visits/visit-limits.ts'
import { visitNorm } from '../../../business/visits/visit-norm.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { Sql, sql, validOn } from '../../../framework/sql.ts'
import { CallPlanningMappingData, CustomerGroupingData } from '../../../records/call-planning.ts'
import { CoverageDetail } from '../../../records/calls.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { memberOf } from '../../../shell/team.ts'

/** Parties out of `source` (partytype, partycode) whom the firm has on the day, each once, as the planner lists them. */
const queryParties = (db: Database, source: Sql, territory: string | undefined, day: Date) =>
  db.select(
    CallPlanningMappingData,
    sql`
    select party.partytype, party.partycode, ${partyColumns}, area.areacode, area.areaname,
      iif(party.partytype = 'Customer', ${visitNorm(territory, day)}, null) as visitcount
    from (select distinct partytype, partycode, null as partyname, null as location from (${source})) party
    ${partyMasters} where ${isKnownOn(day)} order by partyname collate nocase`,
  )

/**
 * The members of the group that the input names, whom the holder of its territory would visit: those of the type, or with
 * `serving` the chemists who serve its doctors.
 */
export async function queryMembers(
  context: FrameworkContext,
  db: Database,
  type: 'Customer' | 'Chemist' | 'Hospital',
  { input = 'GROUP_DETAIL_FOR_CUSTOMER', serving = false } = {},
): Promise<CallPlanningMappingData[]> {
  const {
    groupID,
    groupName,
    accountManagerCode,
    startDate = getToday(),
  } = context.input(CallPlanningMappingData, input) ?? {}
  const day = toStartOfDay(startDate)
  const served = sql`join sfa_dealer_customer_map map on map.customercode = seat.customercode and ${validOn('map', day)}`
  const members = sql`
    select ${type} as partytype, ${new Sql(serving ? 'map.dealercode' : 'seat.customercode')} as partycode
    from sfa_customer_grouping_map seat ${serving ? served : sql``}
    join sfa_customer_grouping grouping on grouping.groupid = seat.groupid and ${validOn('grouping', day)}
    where seat.groupid = ${groupID} and ${validOn('seat', day)} and ifnull(seat.status, 'Active') = 'Active'`
  const { employeeCode: attendeeCode, employeeName: attendeeName } = await memberOf(context, db, accountManagerCode)
  const parties = await queryParties(db, members, accountManagerCode, day)
  return parties.map(party => party.with({ groupID, groupName, accountManagerCode, attendeeCode, attendeeName }))
}

export const groupServices: Services = {
  async DAYVIEW_GROUP_RETRIEVE_SERVICE(context, db) {
    const { accountManagerCode, startDate = getToday() } = context.input(EmployeeDetail, 'ACM_CODE_FOR_GROUP') ?? {}
    const day = toStartOfDay(startDate)
    const limits = await groupLimitsOf(db, accountManagerCode, day)
    if (limits) {
      // The page hands them back with the plan that is to be saved.
      context.addInputData('GROUP_VISIT_COUNT_VALIDATION_REQ', limits.parameter)
      context.addInputData('PLANNING_ACM_RELATION', limits.relation)
    }
    const groups = await db.select(
      CustomerGroupingData,
      sql`select grouping.groupid, grouping.groupname, grouping.grouptype, grouping.accountmanagercode
        from sfa_customer_grouping grouping
        where grouping.accountmanagercode = ${accountManagerCode} and ${validOn('grouping', day)}
          and ${reachableGroups(limits, day)}
          and grouping.grouptype in ('Customer', 'Hospital', 'Chemist') order by grouping.grouptype, grouping.groupname`,
    )
    context.addOutputListData('ACM_GROUP_LIST', groups)
  },

  /** The group's doctors, and the chemists who serve them. */
  async GET_CUSTOMER_LIST_FOR_GROUP(context, db) {
    context.addOutputListData('GROUP_CUSTOMER_LIST', await queryMembers(context, db, 'Customer'))
    context.addOutputListData('GROUP_CHEMIST_LIST', await queryMembers(context, db, 'Chemist', { serving: true }))
  },

  async 'GET_HOSPITAL_LIST_FOR_GROUP*'(context, db) {
    context.addOutputListData('GROUP_CUSTOMER_LIST', await queryMembers(context, db, 'Hospital'))
  },

  /** Whom one can meet at a planned hospital: its doctors and their chemists. */
  async 'GET_CUSTOMER_CHEMIST_DETAILS_SERVICE*'(context, db) {
    const { partyCode, accountManagerCode } = context.input(CallPlanningMappingData, 'HOSPITAL_DETAILS') ?? {}
    const today = getToday()
    const source = sql`
      with doctor as (
        select known.customercode as code from sfa_customer_hospital_map place
        join sfa_customer known on known.customercode = place.customercode and ${validOn('known', today)}
        where place.hospitalcode = ${partyCode}
      )
      select 'Customer' as partytype, code as partycode from doctor
      union select 'Chemist', map.dealercode from doctor
      join sfa_dealer_customer_map map on map.customercode = doctor.code and ${validOn('map', today)}`
    const members = await queryParties(db, source, accountManagerCode, today)
    context.addOutputListData('CUSTOMER_CHEMIST_OUTPUT_LIST', members)
  },

  async GET_GROUP_CODE_SERVICE(context, db) {
    const { accountManagerCode, customerCode } = context.input(CoverageDetail, 'GROUP_CODE_INPUT_DETAILS') ?? {}
    const { startDate: day = getToday() } = context.input(CoverageDetail, 'START_DATE') ?? {}
    const groups = await db.select(
      CoverageDetail,
      sql`select distinct grouping.groupid as groupcode from sfa_customer_grouping_map seat
        join sfa_customer_grouping grouping on grouping.groupid = seat.groupid
        where seat.customercode = ${customerCode} and grouping.accountmanagercode = ${accountManagerCode}
          and ${validOn('seat', day)} and ${validOn('grouping', day)} order by grouping.groupid`,
    )
    context.addOutputListData('CUSTOMER_GROUP_CODE_OUTPUT_LIST', groups)
  },
}
