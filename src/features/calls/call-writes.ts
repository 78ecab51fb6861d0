import type { Database } from '../../framework/database.ts'
import { newPrefixedRecordId } from '../../framework/ids.ts'
import type { BusinessData } from '../../framework/record.ts'
import { insert, type Sql, sql, update } from '../../framework/sql.ts'
import type { Event, EventAttendees } from '../../records/calendar.ts'

// These make the statements of a save. Whoever saves collects them and writes them at once.

export interface Saving {
  /** Without the stamps by which uploads find a row. */
  draft?: boolean
}

/** Stores the event under its id; a new one gets an id, which it then carries. */
export function saveEvent(
  event: Event,
  { draft = false, prefix = 'EVE', eventType = 'CALLPLAN' }: Saving & { prefix?: string; eventType?: string } = {},
): Sql[] {
  const now = new Date()
  Object.assign(event, { eventType, startTime: now, endTime: now })
  if (event.eventID) return put('cm_event', event, 'eventID', draft)
  Object.assign(event, { eventID: newPrefixedRecordId(prefix), endDate: now, clientCreatedOn: now })
  return [insert('cm_event', made(event, draft))]
}

/** Stores who took part: one row for each employee, whose stored row keeps its id. */
export async function saveAttendees(
  db: Database,
  eventId: string,
  attendees: readonly EventAttendees[],
  { draft = false }: Saving = {},
): Promise<Sql[]> {
  const stored = await db.rows(sql`select attendeeid, attendeecode, accountmanagercode from cm_event_attendees
    where eventid = ${eventId}`)
  const seen = new Set<string>()
  return attendees.flatMap(attendee => {
    const { attendeeCode, accountManagerCode } = attendee
    const same = stored.find(row =>
      attendeeCode && row.attendeecode
        ? row.attendeecode === attendeeCode
        : accountManagerCode && row.accountmanagercode === accountManagerCode,
    )
    attendee.eventID = eventId
    attendee.attendeeID = String(same?.attendeeid ?? attendee.attendeeID ?? newPrefixedRecordId('ATT'))
    if (seen.has(attendee.attendeeID)) return []
    seen.add(attendee.attendeeID)
    return put('cm_event_attendees', attendee, 'attendeeID', draft)
  })
}

/** Stores new rows of an event, each under a fresh id. */
export function insertRows(
  table: string,
  rows: readonly BusinessData[],
  eventId: string,
  prefix: string,
  { draft = false }: Saving = {},
): Sql[] {
  return rows.map(row => {
    setColumn(row, 'eventid', eventId)
    setColumn(row, 'id', newPrefixedRecordId(prefix))
    return insert(table, made(row, draft))
  })
}

/** Takes from the stock that an employee received, or gives back; never below nothing. */
export function moveStock(moves: Iterable<{ dispatchId: string; delta: number }>): Sql[] {
  const sums = new Map<string, number>()
  for (const { dispatchId, delta } of moves) sums.set(dispatchId, (sums.get(dispatchId) ?? 0) + delta)
  const now = new Date()
  return [...sums].flatMap(([dispatchId, delta]) =>
    delta === 0
      ? []
      : sql`update sfa_mm_item_master_dispatch set availablequantity = ifnull(availablequantity, 0) + ${delta},
          lastmodifiedon = ${now}, clientlastmodifiedon = ${now}
        where itemdispatchid = ${dispatchId} and ifnull(availablequantity, 0) + ${delta} >= 0`,
  )
}

/** Changes the row of the record's key, or makes it when there is none. */
function put(table: string, row: BusinessData, key: string, draft: boolean): Sql[] {
  const missing = insert(table, made(row, draft), 'ignore')
  setColumn(row, 'clientcreatedon', undefined)
  setColumn(row, 'clientlastmodifiedon', new Date())
  row.lastModifiedOn = draft ? undefined : new Date()
  return [missing, update(table, row.setPropertyValue('NOT_TO_SYNC', ''), key)]
}

function made<T extends BusinessData>(row: T, draft: boolean): T {
  setColumn(row, 'clientcreatedon', new Date())
  row.createdOn = draft ? undefined : (row.createdOn ?? new Date())
  return row
}

/** Sets the column under the record's own spelling, if it has it. */
function setColumn(row: BusinessData, column: string, value: unknown): void {
  const key = row.columnList.find(name => name.toLowerCase() === column)
  if (key) Object.assign(row, { [key]: value })
}
