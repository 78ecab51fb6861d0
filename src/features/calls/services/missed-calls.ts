import { moveStock, settleItems } from '../../../business/stock/stock-moves.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { changed } from '../../../framework/record-sql.ts'
import type { Services } from '../../../framework/services.ts'
import { sql, until } from '../../../framework/sql.ts'
import { CallAttendance } from '../../../records/calls.ts'

/** Marks what an employee planned up to a day and didn't do as missed; the samples planned for it go back. */
async function closeMissedCalls(context: FrameworkContext, db: Database): Promise<void> {
  const { callDate, employeeCode } = context.input(CallAttendance, 'MISSED_DATA') ?? {}
  if (!callDate || !employeeCode) return context.refuse('Please choose the employee and the day.')
  const missed = sql`select event.eventid from cm_event event
    join cm_event_attendees attendee on attendee.eventid = event.eventid
    where ${until('event.startdate', callDate)}
      and attendee.eventstatus = 'Pending' and attendee.attendeecode = ${employeeCode}`
  const now = Date.now()
  const items = [
    sql`update sfa_mm_item_transaction set issuequantity = 0
      where eventid in (${missed}) and status = 'Pending' and employeecode = ${employeeCode}`,
    settleItems(missed, employeeCode, 'Missed'),
  ]
  await db.write([
    ...moveStock(sql`item.eventid in (${missed})`, items),
    sql`update cm_event_attendees set eventstatus = 'Missed', clientlastmodifiedon = ${now}, ${changed(now)}
      where eventid in (${missed}) and attendeecode = ${employeeCode} and eventstatus = 'Pending'`,
  ])
}

export const missedCalls: Services = { MISSED_PREVIOUS_CALL: closeMissedCalls }
