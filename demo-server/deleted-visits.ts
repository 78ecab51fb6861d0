import type { FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { EventAttendees } from '../src/records/calendar.ts'
import { ItemTransaction } from '../src/records/inventory.ts'
import { reachOf, writeFor } from './rights.ts'
import { listOf } from './sync-entries.ts'
import { columnsOf, type TableName, tables } from './tables.ts'

// A plan may be deleted while somebody reports its visit without a network. The report is stronger, whichever comes first.

const kept = { cm_event_attendees: 'server_deleted_attendee', cm_event: 'server_deleted_event' } as const

/** From now on the server keeps what is deleted of a visit. */
export const keepDeletedVisits = (db: Database): Promise<unknown> =>
  db.write(
    Object.entries(kept).map(([name, store]) => {
      const columns = [...columnsOf(tables[store]).keys()]
      return new Sql(`create temp trigger ${name}_kept after delete on ${name} begin
        insert or replace into ${store}(${columns}) values(${columns.map(column => `old.${column}`)}); end`)
    }),
  )

const isReported = sql`ifnull(nullif(eventstatus, ''), 'Pending') <> 'Pending'`

/** Which of a table's rows no deletion takes any more. */
export const reported: { [K in TableName]?: Sql } = {
  cm_event: sql`eventid in (select eventid from cm_event_attendees where ${isReported})`,
  cm_event_attendees: isReported,
  sfa_mm_item_transaction: sql`ifnull(nullif(status, ''), 'Pending') <> 'Pending'`,
}

/** Undoes deletions of what the phone's user, or somebody below, now reports. */
export async function bringBack(context: FrameworkContext, db: Database): Promise<void> {
  const seats = context
    .inputList(EventAttendees, listOf('cm_event_attendees'))
    .filter(({ eventStatus }) => eventStatus && eventStatus !== 'Pending')
  if (!seats.length) return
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
  const statements = [
    restore('cm_event_attendees', sql`attendeeid in (${seatIds}) and attendeecode in (${people})`),
    restore(
      'cm_event',
      sql`eventid in (${eventIds}) and (accountmanagercode in (${people})
        or eventid in (select eventid from cm_event_attendees where attendeecode in (${people})))`,
    ),
    sql`delete from fw_sync_delete_log where uniqueidvalue in (
      select eventid from cm_event where eventid in (${eventIds})
      union all select attendeeid from cm_event_attendees where attendeeid in (${seatIds})
      union all select value from json_each(${JSON.stringify(itemIds)}))`,
  ]
  await writeFor('', () => db.write(statements))
}
