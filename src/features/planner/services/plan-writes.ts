import { changeRow, insertNew, insertRow } from '../../../business/rows/stamped-rows.ts'
import { hasReported } from '../../../business/visits/call-state.ts'
import { furthestFirst } from '../../../business/visits/month-plans.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { getToday, inMonth, within } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { type Sql, sql } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { Event, EventAttendees } from '../../../records/calendar.ts'
import { CallPlannerDayWise, CallPlanningMappingData } from '../../../records/call-planning.ts'
import { CallPlanDetail } from '../../../records/calls.ts'
import { isUsers, teamOf } from '../../../shell/team.ts'
import { mayChange } from '../month-rules.ts'
import { sortVisits } from '../visit-norms.ts'

/** Whose plan it is. */
export interface Planner {
  accountManagerCode?: string | undefined
  employeeCode?: string | undefined
}

/** Whose plan is asked for, and the day: today where none is named. */
export function askedPlan(context: FrameworkContext, key: string): CallPlanningMappingData & { startDate: Date } {
  const asked = context.input(CallPlanningMappingData, key) ?? new CallPlanningMappingData()
  return Object.assign(asked, { startDate: toStartOfDay(asked.startDate ?? getToday()) })
}

/** Names as the planner's messages list them. */
export const namesOf = (parties: readonly { partyName?: string | undefined }[]): string =>
  `[${[...new Set(parties.map(({ partyName }) => partyName))].join(', ')}]`

/** How far the month's plan of a territory has come, and whether it is of who asks. */
export async function queryMonth(context: FrameworkContext, db: Database, territory: string | undefined, day: Date) {
  const rows = await db.select(
    CallPlanDetail,
    sql`select * from sfa_callplanner_status where accountmanagercode = ${territory}
      and month = ${day.getMonth() + 1} and year = ${day.getFullYear()} order by ${furthestFirst}`,
  )
  const [row] = rows
  const own = (await teamOf(context, db)).some(member => isUsers(member) && member.accountManagerCode === territory)
  return { rows, row, own, open: mayChange(row?.processStatus, own) }
}

/** A month whose planning begins. */
export const newMonth = ({ accountManagerCode, employeeCode }: Planner, day: Date): CallPlanDetail =>
  new CallPlanDetail().with({
    accountManagerCode,
    employeeCode,
    month: day.getMonth() + 1,
    year: day.getFullYear(),
    processStatus: 'WIP',
  })

/**
 * Begins the month's plan where it has none. Undefined, with a message for the user, when the month is closed to who asks:
 * it may have been sent or approved since the screen was opened.
 */
export async function openMonth(
  context: FrameworkContext,
  db: Database,
  planner: Planner,
  day: Date,
): Promise<Sql[] | undefined> {
  const { row, open } = await queryMonth(context, db, planner.accountManagerCode, day)
  if (!open) {
    context.refuse('You cannot change the plan for the current process status!!!')
    return undefined
  }
  return row ? [] : [insertNew('sfa_callplanner_status', newMonth(planner, day), context)]
}

type Attendee = Pick<EventAttendees, 'attendeeCode' | 'attendeeName'>

/** A new event of a day and who takes part in it. */
export function planEvent(context: FrameworkContext, event: Event, who: Attendee): Sql[] {
  const { eventID, accountManagerCode, groupCode, startDate } = event
  const attendee = new EventAttendees().with({ eventID, accountManagerCode, groupCode, startDate })
  return [insertRow('cm_event', event.with({ endDate: startDate }), context), planAttendee(context, attendee, who)]
}

export const planAttendee = (
  context: FrameworkContext,
  attendee: EventAttendees,
  { attendeeCode, attendeeName }: Attendee,
): Sql =>
  insertRow(
    'cm_event_attendees',
    attendee.with({
      attendeeCode,
      attendeeName,
      attendeeID: newPrefixedRecordId('ATT'),
      attendeeStatus: 'Active',
      attendeeType: 'Employee',
      typeOfEvent: 'Planned Event',
      eventStatus: 'Pending',
    }),
    context,
  )

/** Visits of the trade are orders to be taken. */
type VisitType = 'CALLPLAN' | 'ORDER'

/** The territory's visits of the day's month, each once however many take part. Those of the trade are of both types. */
export const queryPlannedVisits = (
  db: Database,
  territory: string | undefined,
  day: Date,
  type: VisitType = 'CALLPLAN',
): Promise<Event[]> =>
  db.select(
    Event,
    sql`select event.eventid, event.partycode, event.partytype, event.partyname, event.startdate from cm_event event
      where event.accountmanagercode = ${territory} and ${inMonth('event.startdate', day)}
        and ifnull(event.eventtype, 'CALLPLAN') in ('CALLPLAN', ${type})
        and exists (select 1 from cm_event_attendees attendee where attendee.eventid = event.eventid)
      order by event.startdate`,
  )

/**
 * Those of the events that somebody has reported, if only as a draft. One that became a part of a hospital's call has no
 * attendees any more.
 */
export async function queryReported(db: Database, events: readonly Pick<Event, 'eventID'>[]): Promise<Set<unknown>> {
  const ids = events.map(({ eventID }) => eventID)
  const reported = await db.rows(sql`select event.eventid from cm_event event
    left join cm_event_attendees attendee on attendee.eventid = event.eventid
    where event.eventid in (${ids}) and (attendee.eventid is null or ${hasReported})`)
  return new Set(reported.map(({ eventid }) => eventid))
}

/**
 * Plans visits of one territory and month: those that the norms of their doctors allow. Names the others to the user.
 * Undefined when there is nothing to write.
 */
export async function planVisits(
  context: FrameworkContext,
  db: Database,
  visits: readonly CallPlanningMappingData[],
  employeeCode: string | undefined,
  type: VisitType = 'CALLPLAN',
): Promise<Sql[] | undefined> {
  const { accountManagerCode, startDate } = visits[0] ?? {}
  if (!startDate) return undefined
  const month = await openMonth(context, db, { accountManagerCode, employeeCode }, startDate)
  if (!month) return undefined
  const sorted = sortVisits(visits, await queryPlannedVisits(db, accountManagerCode, startDate, type))
  if (sorted.planned.length) context.notify(` Plan is already avalilabe for  ${namesOf(sorted.planned)} !!! `)
  if (sorted.exceeded.length) context.notify(` Visit count exceeded for ${namesOf(sorted.exceeded)} !!! `)
  if (!sorted.accepted.length) return undefined
  return [...month, ...sorted.accepted.flatMap(visit => planVisit(context, visit, type))]
}

function planVisit(context: FrameworkContext, visit: CallPlanningMappingData, eventType: VisitType): Sql[] {
  const { accountManagerCode, partyType, partyCode, partyName, areaCode, groupID, visitCount, startDate } = visit
  visit.eventID = newPrefixedRecordId('EVE')
  const isChemist = is(partyType, 'CHEMIST')
  const event = new Event().with({
    eventID: visit.eventID,
    startDate: startDate && toStartOfDay(startDate),
    accountManagerCode,
    title: eventType === 'ORDER' ? 'Meet Retailer' : isChemist ? 'Meet Chemist' : 'Meet Doctor',
    location: areaCode,
    groupCode: groupID,
    partyType,
    partyCode,
    partyName,
    noOfVisitsPerMonth: visitCount ? Number.parseInt(visitCount, 10) : undefined,
    eventType,
  })
  return planEvent(context, event, visit)
}

/** Changes what is noted for a territory's day: its remark, or whom the manager has taken out. */
export async function noteOnDay(
  context: FrameworkContext,
  db: Database,
  { accountManagerCode, employeeCode }: Planner,
  day: Date,
  change: (note: CallPlannerDayWise) => void,
): Promise<Sql> {
  const startDate = toStartOfDay(day)
  const known = await db.first(
    CallPlannerDayWise,
    sql`select * from sfa_callplanner_daywise
      where accountmanagercode = ${accountManagerCode} and employeecode is ${employeeCode} and ${within('startdate', startDate)}`,
  )
  const note = known ?? new CallPlannerDayWise().with({ accountManagerCode, employeeCode, startDate })
  change(note)
  const table = 'sfa_callplanner_daywise'
  return known ? changeRow(table, note, 'id') : insertNew(table, note, context)
}
