import { partyColumns, partyMasters } from '../../../business/parties/party-columns.ts'
import { dayOf, toStartOfDay } from '../../../framework/dates.ts'
import { getToday, within } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { dayText, type Sql, sameDay, sql } from '../../../framework/sql.ts'
import { Event, EventAttendees } from '../../../records/calendar.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { CallCoverageData } from '../../../records/reports-coverage.ts'
import { reportedEmployee, teamOf } from '../../../shell/team.ts'

/**
 * The calls that an employee has made, named "party", with the own row as "own". A visit for an order is one where no other
 * call was made on the party that day.
 */
export const callsOf = (employeeCode: Sql | string, first: Date, last = first): Sql => sql`
  cm_event party join cm_event_attendees own on own.eventid = party.eventid and own.attendeecode = ${employeeCode}
    and lower(own.eventstatus) = 'met' and ${within('party.startdate', first, last)}
    and (ifnull(party.eventtype, 'CALLPLAN') = 'CALLPLAN' or party.eventtype = 'ORDER' and not exists (
      select 1 from cm_event call join cm_event_attendees caller on caller.eventid = call.eventid
        and caller.attendeecode = own.attendeecode and lower(caller.eventstatus) = 'met'
      where call.partycode = party.partycode and ${sameDay('call.startdate', 'party.startdate')}
        and ifnull(call.eventtype, 'CALLPLAN') = 'CALLPLAN'))`

/** Whether others took part, too. */
const isJoint = sql`exists (select 1 from cm_event_attendees other where other.eventid = party.eventid
  and other.attendeecode <> own.attendeecode and lower(other.eventstatus) = 'met')`

export const dailyCalls: Services = {
  /** The calls of "EMPLOYEE_DETAILS" between its two days: the independent ones, the joint ones, or both. */
  async 'GET_DAILY_CALL_DETAILS*'(context, db) {
    const asked = context.input(EmployeeDetail, 'EMPLOYEE_DETAILS') ?? new EmployeeDetail()
    const { startDate = getToday(), endDate = startDate } = asked
    const employee = await reportedEmployee(context, db, asked.employeeCode)
    const calls = await db.select(
      Event,
      sql`
      select party.eventid, party.startdate, party.partytype, party.partycode, party.deviationremarks,
        party.deviationtextremarks, iif(${isJoint}, 'JCC', '') as subtype, ${partyColumns}
      from ${callsOf(employee, startDate, endDate)} ${partyMasters}
      where iif(${isJoint}, ${asked.checkBox1 ?? false}, ${asked.checkBox ?? true}) = 'true'
      order by ${dayText('party.startdate')} desc, party.starttime`,
    )
    context.addOutputListData('DAILY_CALL_DETAILS', calls)
  },
}

export const callReports: Services = {
  /** The calls of a day, one row for each brand that was shown. */
  async DOCTOR_CALL_REPORT_SERVICE(context, db) {
    const { startDate = getToday(), employeeCode } = context.input(CallManagerData, 'DOCTOR_CALL_INPUT') ?? {}
    const employee = await reportedEmployee(context, db, employeeCode)
    const rows = await db.select(
      CallManagerData,
      sql`
      select party.eventid, party.partycode, party.partytype, own.eventstatus, own.attendeestatus,
        brand.bundlename as brandname, ${partyColumns}
      from ${callsOf(employee, startDate)} ${partyMasters}
      left join sfa_detailing_calllog log on log.eventid = party.eventid
      left join sfa_product_bundle brand on brand.bundlecode = log.detailcode
      order by party.starttime, party.eventid, log.rowid`,
    )
    context.addOutputListData('DOCTOR_CALL_RESULT_LIST', rows)
  },

  /** Who joined in the user's calls, or had the user join in theirs: each once for a day and a group. */
  async JCC_VIEW_REPORT_ONLOAD_SERVICE(context, db) {
    const asked = context.input(EmployeeDetail, 'JCC_REPORT_INPUT')
    const { startDate = getToday(), endDate = startDate } = asked ?? {}
    const employee = await reportedEmployee(context, db, asked?.employeeCode)
    const rows = await db.select(
      EventAttendees,
      sql`
      select party.startdate, ifnull(team.groupname, party.groupcode) as groupcode, partner.attendeename
      from ${callsOf(employee, startDate, endDate)}
      join cm_event_attendees partner on partner.eventid = party.eventid
        and partner.attendeecode <> own.attendeecode and lower(partner.eventstatus) = 'met'
      left join sfa_customer_grouping team on team.groupid = party.groupcode
      group by ${dayText('party.startdate')}, 2, 3 order by ${dayText('party.startdate')} desc, 2, 3`,
    )
    context.addOutputListData('JCC_REPORT_LIST', rows)
  },

  /** How many doctors and chemists each of the team has called on in a day; only together with others when "IS_JCC" says so. */
  async MY_TEAM_CALLS(context, db) {
    const day = toStartOfDay(context.input(Event, 'SELECTED_DATE')?.startDate ?? getToday())
    const which = context.inputData.get('IS_JCC') === 'true' ? isJoint : sql`true`
    const counts = await db.rows(sql`
      select own.attendeecode as code, sum(lower(party.partytype) = 'customer') as doctors,
        sum(lower(party.partytype) = 'chemist') as chemists
      from ${callsOf(sql`own.attendeecode`, day)} where ${which} group by own.attendeecode`)
    // Who had a territory that is vacant now stands there once more, behind the people, without a name.
    const people = new Map<string | undefined, EmployeeDetail>()
    for (const member of await teamOf(context, db))
      if (!people.has(member.employeeCode)) people.set(member.employeeCode, member)
    const rows = [...people.values()].map(({ employeeCode: empCode, employeeName: empName, accountManagerName }) => {
      const found = counts.find(({ code }) => code === empCode)
      return new CallCoverageData().with({
        empCode,
        empName,
        accMgr: accountManagerName,
        Startdate: day,
        totalDoctorCalls: BigInt(found?.doctors ?? 0),
        totalChemistCalls: BigInt(found?.chemists ?? 0),
      })
    })
    context.addOutputListData('TEAM_CALLS_COUNT_OUT_PUT_LIST', rows)
  },

  /** The same calls of one employee with their times. */
  async MY_TEAM_CALLS_PARTY_DETAILS(context, db) {
    const { empCode, Startdate = getToday() } = context.input(CallCoverageData, 'SELECTED_EMPLOYEE_DETAILS') ?? {}
    const employee = await reportedEmployee(context, db, empCode)
    const day = dayOf(Startdate)
    const which = context.inputData.get('IS_JCC') === 'true' ? isJoint : sql`true`
    for (const type of ['CUSTOMER', 'CHEMIST']) {
      const calls = await db.select(
        CallCoverageData,
        sql`
        select partyname as empname, starttime as startdate from (
          select party.starttime, ${partyColumns} from ${callsOf(employee, day)} ${partyMasters}
          where upper(party.partytype) = ${type} and ${which})
        order by starttime`,
      )
      context.addOutputListData(`${type}_CALL_LIST`, calls)
    }
  },
}
