import { moveStock } from '../src/business/stock/stock-moves.ts'
import { hasReported } from '../src/business/visits/call-state.ts'
import type { FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { notedChanges } from '../src/framework/record-sql.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import type { SqlValue } from '../src/platform/sql.ts'
import { Event, EventAttendees } from '../src/records/calendar.ts'
import { CallAttendance } from '../src/records/calls.ts'
import { ItemTransaction } from '../src/records/inventory.ts'
import { reachOf, writeFor } from './rights.ts'
import { leaveOut, listOf, tellAgain } from './sync-entries.ts'
import { columnsOf, type TableName, tables } from './tables.ts'

// A plan may be deleted, moved or cancelled while somebody reports its visit without a network. The report is stronger,
// whichever comes first.

const kept = { cm_event_attendees: 'server_deleted_attendee', cm_event: 'server_deleted_event' } as const

/** From now on the server keeps what is deleted of a visit, so that a report can bring it back. */
export const keepDeletedVisits = (db: Database): Promise<unknown> =>
  db.write(
    Object.entries(kept).map(([name, store]) => {
      const columns = [...columnsOf(tables[store]).keys()]
      return new Sql(`create temp trigger ${name}_kept after delete on ${name} begin
        insert or replace into ${store}(${columns}) values(${columns.map(column => `old.${column}`)}); end`)
    }),
  )

/** The rows of visits that were reported, which no deletion takes any more. */
export const reported: { [K in TableName]?: Sql } = {
  cm_event: sql`eventid in (select eventid from cm_event_attendees where ${hasReported})`,
  cm_event_attendees: hasReported,
  sfa_mm_item_transaction: sql`ifnull(nullif(status, ''), 'Pending') <> 'Pending'`,
}

const isMet = (status: string): string => `${status} in ('met', 'WIP')`

/** How far a visit has come: what was reported is stronger than a cancellation, and that than the plan. */
const strength = (status: string): string =>
  `case when ${isMet(status)} then 2 when ${status} in ('not met', 'Missed') then 1 else 0 end`

/**
 * The first cases of a column's new value: where the visit has come further in the stored row, "old", or in the phone's,
 * "sent", that one counts, whoever was later.
 */
export function strongest(name: TableName, column: string): string {
  const status = { cm_event_attendees: 'eventstatus', sfa_mm_item_transaction: 'status' }[name as string]
  // A visit that was handed over meanwhile stays with who has reported it.
  const isReporter = name === 'cm_event_attendees' && ['attendeecode', 'attendeename'].includes(column)
  if (name.startsWith('cm_event') && (column === 'startdate' || column === 'enddate'))
    return `when old.${reported.cm_event?.text} then old.${column}`
  if (!status || !(isReporter || [status, 'eventid'].includes(column))) return ''
  const before = strength(`old.${status}`)
  const now = strength(`sent.${status}`)
  const isReport = isReporter || column === status ? `when ${now} > ${before} then sent.${column}` : ''
  return `when ${before} > ${now} then old.${column} ${isReport}`
}

/**
 * Who has reported a visit on one phone and, on another, the same within a hospital has made both; a colleague stays where the
 * own report is. Where a visit was handed over and both have reported it, both were there. Answers the attendees whose stored
 * reports stay.
 */
async function keepApart(context: FrameworkContext, db: Database, seats: EventAttendees[]): Promise<SqlValue[]> {
  const met = seats.filter(({ eventStatus }) => eventStatus === 'met' || eventStatus === 'WIP')
  const known = await db.rows(sql`select attendeeid as id, eventid as event, attendeecode as code
    from cm_event_attendees where attendeeid in (${met.map(({ attendeeID }) => attendeeID)}) and ${new Sql(isMet('eventstatus'))}`)
  return known.flatMap(({ id, event, code }) => {
    const seat = met.find(({ attendeeID }) => attendeeID === id)
    if (!seat) return []
    const wasHandedOver = !!seat.attendeeCode && !!code && seat.attendeeCode !== code
    if (seat.eventID === event && !wasHandedOver) return []
    if (wasHandedOver) seat.attendeeID = `${id}-${seat.attendeeCode}`
    else if (seat.attendeeCode === context.session.employeeCode) seat.attendeeID = `${id}-${seat.eventID}`
    else seat.eventID = String(event)
    return id ?? []
  })
}

/** Undoes deletions and moves of what the phone's user, or somebody below, now reports. */
export async function bringBack(context: FrameworkContext, db: Database): Promise<void> {
  const seats = context
    .inputList(EventAttendees, listOf('cm_event_attendees'))
    .filter(({ eventStatus }) => eventStatus && eventStatus !== 'Pending')
  if (!seats.length) return
  const apart = await keepApart(context, db, seats)
  const seatIds = seats.map(({ attendeeID }) => attendeeID)
  const eventIds = seats.map(({ eventID }) => eventID)
  const itemIds = context
    .inputList(ItemTransaction, listOf('sfa_mm_item_transaction'))
    .flatMap(({ id, eventid }) => (eventIds.includes(eventid) ? id : []))
  const people = reachOf(context.session.employeeCode)
  const restore = (name: keyof typeof kept, which: Sql): Sql => {
    const columns = new Sql([...columnsOf(tables[name]).keys()].join())
    return sql`insert or ignore into ${new Sql(name)}(${columns}) select ${columns} from ${new Sql(kept[name])} where ${which}`
  }
  const isOwn = sql`(accountmanagercode in (${people})
    or eventid in (select eventid from cm_event_attendees where attendeecode in (${people})))`
  const visits = context.inputList(Event, listOf('cm_event')).filter(({ eventID }) => eventIds.includes(eventID))
  const statements = [
    tellAgain('cm_event_attendees', sql`attendeeid in (${apart})`),
    restore('cm_event_attendees', sql`attendeeid in (${seatIds}) and attendeecode in (${people})`),
    ...seats.map(
      ({ attendeeID, eventID }) => sql`update cm_event_attendees set eventid = ${eventID}
        where attendeeid = ${attendeeID} and eventid is not ${eventID} and attendeecode in (${people}) and not ${hasReported}`,
    ),
    restore('cm_event', sql`eventid in (${eventIds}) and ${isOwn}`),
    ...visits.flatMap(({ eventID, startDate, endDate }) => {
      const moved = sql`eventid = ${eventID} and startdate is not ${startDate} and ${isOwn}
        and not ${reported.cm_event ?? sql`true`}`
      return [
        sql`update cm_event_attendees set startdate = ${startDate} where ${moved}`,
        sql`update cm_event set startdate = ${startDate}, enddate = ${endDate} where ${moved}`,
      ]
    }),
    sql`delete from fw_sync_delete_log where uniqueidvalue in (
      select eventid from cm_event where eventid in (${eventIds})
      union all select attendeeid from cm_event_attendees where attendeeid in (${seatIds})
      union all select value from json_each(${JSON.stringify(itemIds)}))`,
  ]
  await writeFor('', () => db.write(statements))
}

/**
 * The firm may give a territory to the wrong employee and take it back. The employee's phone has named the open visits anew
 * meanwhile: it gets them back, and the rest of its upload isn't refused for them.
 */
export async function returnVisits(context: FrameworkContext, db: Database): Promise<void> {
  const people = await db.rows(reachOf(context.session.employeeCode))
  const codes = new Set(people.map(({ code }) => code))
  const returned = context
    .inputList(EventAttendees, listOf('cm_event_attendees'))
    .filter(
      seat =>
        seat.accountManagerCode &&
        !codes.has(seat.accountManagerCode) &&
        (seat.eventStatus || 'Pending') === 'Pending' &&
        'attendeecode' in (notedChanges(seat) ?? {}),
    )
  if (!returned.length) return
  leaveOut(context, 'cm_event_attendees', new Set(returned))
  const ids = returned.map(({ attendeeID }) => attendeeID)
  await db.write([tellAgain('cm_event_attendees', sql`attendeeid in (${ids})`)])
}

/** For after an upload: what two phones have said of one visit, without knowing of each other, becomes one. */
export function settleVisits(context: FrameworkContext): Sql[] {
  const met = context.inputList(CallAttendance, listOf('sfa_call_attendance'))
  const seats = context.inputList(EventAttendees, listOf('cm_event_attendees'))
  const visits = sql`${seats.map(({ eventID }) => eventID)}`
  const best = (row: string): Sql => new Sql(strength(`${row}.eventstatus`))
  const gone = sql`select eventid from server_deleted_event except select eventid from cm_event`
  const left = sql`select eventid, attendeecode from server_deleted_attendee
    except select eventid, attendeecode from cm_event_attendees`
  const waiting = sql`item.status = 'Pending' and (item.eventid in (${gone}) or (item.eventid, item.employeecode) in (${left})
    or exists (select 1 from cm_event_attendees seat where seat.eventid = item.eventid
      and seat.attendeecode = item.employeecode and ${hasReported} and eventstatus <> 'draft'))`
  return [
    // Whether a party was met is said once: that it was counts, and then the lower id.
    sql`delete from sfa_call_attendance as row where eventid in (${met.map(({ eventID }) => eventID)})
      and exists (select 1 from sfa_call_attendance other where other.createdon is not null
        and (other.partycode, other.eventid, other.employeecode) = (row.partycode, row.eventid, row.employeecode)
        and (other.status = 'met', row.id) > (row.status = 'met', other.id))`,
    // Each employee takes part once: the furthest state counts, and then the lower id. Who joins an order is named by the
    // territory alone.
    sql`delete from cm_event_attendees as row where eventid in (${visits})
      and exists (select 1 from cm_event_attendees other where other.createdon is not null
        and other.eventid = row.eventid
        and ifnull(other.attendeecode = row.attendeecode, other.accountmanagercode = row.accountmanagercode)
        and (${best('other')}, row.attendeeid) > (${best('row')}, other.attendeeid))`,
    sql`delete from cm_event_attendees where eventid in (${gone}) and not ${hasReported}`,
    sql`update cm_event_attendees as seat set startdate = event.startdate from cm_event event
      where event.eventid = seat.eventid and event.startdate <> seat.startdate and seat.eventid in (${visits})`,
    // What was planned to be given at a visit that is over, or that the employee has left, is in hand again.
    ...moveStock(waiting, [sql`delete from sfa_mm_item_transaction as item where ${waiting}`]),
  ]
}
