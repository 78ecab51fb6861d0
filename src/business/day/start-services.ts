import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { toStartOfDay } from '../../framework/dates.ts'
import { getFirstDateOfMonth, getToday, inMonth, within } from '../../framework/days.ts'
import { newPrefixedRecordId } from '../../framework/ids.ts'
import type { Services } from '../../framework/services.ts'
import { dayText, type Sql, sql, validOn } from '../../framework/sql.ts'
import { CallManagerApprovalData, CallManagerData } from '../../records/calls.ts'
import type { EmployeeDetail } from '../../records/people.ts'
import { StationMapping } from '../../records/territories.ts'
import { isUsers, ownTerritories, teamOf, withOtherOwn } from '../../shell/team.ts'
import { insertRow } from '../rows/stamped-rows.ts'
import { groupLimitsOf, isGroupUsedUp } from '../visits/visit-limits.ts'

/** A party's visits of one day count once: two phones may have reported it, one of them within a hospital. */
const visitsTo = (partyType: string): Sql =>
  sql`count(distinct iif(event.partytype = ${partyType}, event.partycode || ${dayText('event.startdate')}, null))`

/** How many doctors' and chemists' visits the territories have made in the day's month. */
export const countMet = (
  db: Database,
  territories: string | Sql | undefined,
  day: Date,
  which: Sql,
): Promise<CallManagerData[]> =>
  db.select(
    CallManagerData,
    sql`
    select ${visitsTo('Customer')} as customermetcount, ${visitsTo('Chemist')} as chemistmetcount
    from cm_event event join cm_event_attendees attendee on attendee.eventid = event.eventid
      and attendee.accountmanagercode = event.accountmanagercode and attendee.eventstatus in ('met', 'WIP')
    where event.accountmanagercode in (${territories}) and ${inMonth('event.startdate', day)} and ${which}`,
  )

/** Whether the group in which the own territory has the call's customer has had all its visits of the month. */
async function isCallTooMuch(
  context: FrameworkContext,
  db: Database,
  { accountManagerCode }: EmployeeDetail,
): Promise<boolean> {
  const { partyCode, startDate: day = getToday() } = context.input(CallManagerData, 'START_CALL_DETAILS') ?? {}
  const limits = await groupLimitsOf(db, accountManagerCode, day)
  if (!limits) return false
  const first = getFirstDateOfMonth(day)
  const group = await db.value(sql`
    select member.groupid from sfa_cust_acctmgr_map map
    join sfa_customer_grouping_map member on member.customercode = map.customercode
    join sfa_customer_grouping grouping
      on grouping.groupid = member.groupid and grouping.accountmanagercode = map.accountmanagercode
    where map.accountmanagercode = ${accountManagerCode} and map.customercode = ${partyCode}
      and ${validOn('map', first)} and ${validOn('member', first)} and ${validOn('grouping', first)}`)
  // Who holds two territories makes unplanned visits to the customers of both from one of them.
  const wasMet = sql`event.accountmanagercode in (${ownTerritories(context)}) and exists (
    select 1 from cm_event_attendees attendee
    where attendee.eventid = event.eventid and attendee.eventstatus in ('met', 'WIP'))`
  return isGroupUsedUp(db, limits.relation, String(group), day, wasMet)
}

const question = 'Calls on this day need an approval. Do you want to send a request?'

/** What a call is checked against before it starts. */
export const startServices: Services = {
  async 'GET_CUSTOMER_MET_DETAILS*'(context, db) {
    const call = context.input(CallManagerData, 'CALL_MANAGER_DATA') ?? new CallManagerData()
    const { accountManagerCode, partyCode, startDate = getToday() } = call
    const territories = withOtherOwn(context, accountManagerCode)
    const met = await countMet(db, territories, startDate, sql`event.partycode = ${partyCode}`)
    context.addOutputListData('CUSTOMER_MET_DETAIL', met)
  },

  async 'CHECK_GROUP_VISIT_COUNT_EXCEEDS*'(context, db) {
    const own = (await teamOf(context, db)).filter(isUsers)
    const usedUp = await Promise.all(own.map(territory => isCallTooMuch(context, db, territory)))
    const groupcode = String(usedUp.includes(true))
    context.addOutputListData('QUERY_DATA_LIST', [new StationMapping().with({ groupcode })])
  },

  /** Answers the territory's leave to make unplanned calls on the day, or the question whether to ask for it. */
  async 'CUSTOMER_MET_APPROVAL_DETAILS*'(context, db) {
    const { accountManagerCode, startDate } = context.input(CallManagerData, 'CALL_MANAGER_APPROVAL_DATA') ?? {}
    const approval =
      startDate &&
      (await db.first(
        CallManagerApprovalData,
        sql`select * from sfa_call_approval
          where accountmanagercode = ${accountManagerCode} and ${within('startdate', startDate)}
          order by status = 'ap001' desc, createdon desc`,
      ))
    if (approval) context.addOutputData('CALL_MANAGER_APRROVAL_LIST', approval)
    else context.refuse(question)
  },

  async 'APPROVAL_SAVE_DETAILS*'(context, db) {
    const { accountManagerCode, startDate } = context.input(CallManagerData, 'CALL_MANAGER_APPROVAL_DATA') ?? {}
    const { employeeCode, userName: employeeName } = context.session
    const request = new CallManagerApprovalData().with({
      approvalId: newPrefixedRecordId('ID'),
      accountmanagerCode: accountManagerCode,
      startDate: startDate && toStartOfDay(startDate),
      status: 'ap003',
      employeeCode,
      employeeName,
      versionNo: 0,
    })
    await db.write([insertRow('sfa_call_approval', request, context)])
  },
}
