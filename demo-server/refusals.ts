import { freeDay, isLeaveTaken } from '../src/business/leave/leave-writes.ts'
import { moveStock } from '../src/business/stock/stock-moves.ts'
import { isMonthClaimed, monthlyCodes, refuseDay } from '../src/features/expenses/services/claimed.ts'
import { namesOf } from '../src/features/planner/services/plan-writes.ts'
import type { FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { dayOf } from '../src/framework/dates.ts'
import { within } from '../src/framework/days.ts'
import { notedChanges } from '../src/framework/record-sql.ts'
import { dayText, Sql, sql } from '../src/framework/sql.ts'
import { Event, EventAttendees } from '../src/records/calendar.ts'
import { Customer } from '../src/records/customers.ts'
import { DailyExpenseItemData, DailyExpenseMasterData } from '../src/records/expenses.ts'
import { LeaveTransaction } from '../src/records/people.ts'
import { formatWidgetDate } from '../src/toolkit/widget-date.ts'
import { isApproved } from './rights.ts'
import { leaveOut, listOf, tellAgain } from './sync-entries.ts'

/** What belongs to a claim. The claim itself goes last, as it says whose they are. */
const claimTables = [
  'sfa_expense_dailyclaimsitem_detail',
  'sfa_expense_dailyclaims_ta_detail',
  'sfa_expense_dailyclaimsmaster_document',
  'sfa_expense_dailyclaimsmaster_detail',
]

/**
 * Two phones of one user don't know of each other. What the second has entered for days that are taken is refused, and the
 * user is told. Answers what is to be deleted again once it is stored: that way the phones delete it, too.
 */
export async function refuseDoubles(context: FrameworkContext, db: Database): Promise<Sql[]> {
  await recodeDoctors(context, db)
  await refuseLeaves(context, db)
  return [
    ...(await refusePlans(context, db)),
    ...(await refuseClaims(context, db)),
    ...(await refuseHeads(context, db)),
  ]
}

/** A code that two phones have given to two new doctors is the first one's; all that the second phone sends names another. */
async function recodeDoctors(context: FrameworkContext, db: Database): Promise<void> {
  for (const doctor of context.inputList(Customer, listOf('sfa_customer'))) {
    const { customerCode: code, customerName, createdOn } = doctor
    const first = sql`customercode = ${code} and createdon <> ${createdOn}`
    if (notedChanges(doctor) || (await db.value(sql`select 1 from sfa_customer where ${first}`)) === null) continue
    const other = `${code}-${Number(createdOn)}`
    for (const record of [...context.inputListData.values()].flat())
      for (const [key, value] of record.propertyMap) if (value === code) record.setPropertyValue(key, other)
    context.notify(`The code ${code} belongs to another doctor. ${customerName} has the code ${other} now.`)
    await db.write([tellAgain('sfa_customer', first)])
  }
}

/** Leaves for days that are taken are stored as refused, so that both phones show them as such. */
async function refuseLeaves(context: FrameworkContext, db: Database): Promise<void> {
  const leaves = context.inputList(LeaveTransaction, listOf('hr_leave_transaction'))
  const sent = leaves.map(({ leaveTxnID }) => leaveTxnID)
  for (const leave of leaves) {
    const { startDate, endDate = startDate, status } = leave
    if (status === 'rts003' || !startDate || !endDate || !(await isLeaveTaken(db, leave, sent))) continue
    const reason = 'Already Leave Applied For This Date'
    leave.with({ status: 'rts003', remarks: reason })
    const from = formatWidgetDate(startDate)
    const to = formatWidgetDate(endDate)
    context.notify(`Your leave from ${from} to ${to} was refused: ${reason}`)
  }
}

/** Days that one phone has marked as worked are taken out of the leave that another phone has entered for them. */
export async function freeWorkedDays({ session: { employeeCode } }: FrameworkContext, db: Database): Promise<void> {
  const worked = sql`select leave.leavetxnid as leave, marked.workdate as day
    from hr_leave_transaction leave join hr_employee_attendance marked on marked.employeecode = leave.employeecode
      and ${dayText('marked.workdate')} between ${dayText('leave.startdate')} and ${dayText('leave.enddate')}
    where leave.employeecode = ${employeeCode} and leave.status = 'rts001' limit 1`
  // One by one, as a day may lie in the second half of a leave that has just been cut in two.
  for (let [found] = await db.rows(worked); found; [found] = await db.rows(worked))
    await db.write(await freeDay(db, String(found.leave), employeeCode, dayOf(new Date(Number(found.day)))))
}

/**
 * A party is planned once a day, also by a manager and the representative. What was reported is no plan any more, and a visit
 * that was cancelled doesn't keep its party from being planned anew.
 */
async function refusePlans(context: FrameworkContext, db: Database): Promise<Sql[]> {
  const events = context.inputList(Event, listOf('cm_event'))
  const sent = events.map(({ eventID }) => eventID)
  const seats = context.inputList(EventAttendees, listOf('cm_event_attendees'))
  const planned = new Set(seats.flatMap(({ eventID, eventStatus }) => (eventStatus === 'Pending' ? eventID : [])))
  for (const { eventID, eventStatus } of seats) if (eventStatus !== 'Pending') planned.delete(eventID)
  const refused: Event[] = []
  for (const event of events) {
    const { eventID, accountManagerCode, eventType, partyCode, partyType, startDate } = event
    if (!partyCode || !startDate || !planned.has(eventID)) continue
    const isDouble = await db.value(sql`select 1 from cm_event event
      where accountmanagercode = ${accountManagerCode} and partycode = ${partyCode} and partytype = ${partyType}
        and eventtype = ${eventType} and ${within('startdate', startDate)} and eventid not in (${sent})
        and exists (select 1 from cm_event_attendees seat
          where seat.eventid = event.eventid and seat.eventstatus is not 'not met')
        and not exists (select 1 from cm_event known where known.eventid = ${eventID} and ${within('known.startdate', startDate)})`)
    if (isDouble !== null) refused.push(event)
  }
  if (!refused.length) return []
  context.notify(`What was planned already for the same day was refused: ${namesOf(refused)}`)
  const refusedIds = sql`eventid in (${refused.map(({ eventID }) => eventID)})`
  // A plan that was moved to the day goes back to its own.
  const moved = (await db.rows(sql`select eventid as id from cm_event where ${refusedIds}`)).map(({ id }) => id)
  leaveOut(context, 'cm_event', new Set(refused.filter(({ eventID = '' }) => moved.includes(eventID))))
  await db.write([tellAgain('cm_event', refusedIds)])
  const which = sql`${refusedIds} and eventid not in (${moved})`
  const tables = ['sfa_mm_item_transaction', 'cm_event_attendees', 'cm_event']
  return moveStock(
    sql`item.${which}`,
    tables.map(name => sql`delete from ${new Sql(name)} where ${which}`),
  )
}

async function refuseClaims(context: FrameworkContext, db: Database): Promise<Sql[]> {
  const { employeeCode, roleCode } = context.session
  const claims = context.inputList(DailyExpenseMasterData, listOf('sfa_expense_dailyclaimsmaster_detail'))
  const items = context.inputList(DailyExpenseItemData, listOf('sfa_expense_dailyclaimsitem_detail'))
  const undone: Sql[] = []
  for (const claim of claims) {
    const { claimID, claimDate } = claim
    const day = formatWidgetDate(claimDate)
    const codes = items.filter(item => item.claimID === claimID).map(({ expenseCode }) => expenseCode)
    const hasMonthly = sql`${monthlyCodes(roleCode)} and expensecode in (${codes})`
    const refusal = await refuseDay(db, claim)
    if (refusal) {
      context.notify(`Your claim of ${day} was refused: ${refusal}`)
      undone.push(
        sql`delete from sfa_customer_image_map where imageto = 'Expense' and createdby = ${employeeCode} and exists (
          select 1 from sfa_expense_dailyclaimsmaster_document where claimid = ${claimID} and instr(filename, ownerid))`,
        ...claimTables.map(name => sql`delete from ${new Sql(name)} where claimid = ${claimID}`),
      )
    } else if ((await db.value(hasMonthly)) !== null && (await isMonthClaimed(db, claim, roleCode))) {
      context.notify(`The monthly expenses in your claim of ${day} were refused: they have been claimed already`)
      // The id may be that of a colleague's claim.
      undone.push(sql`delete from sfa_expense_dailyclaimsitem_detail
        where expensecode in (${monthlyCodes(roleCode)}) and claimid in (
        select claimid from sfa_expense_dailyclaimsmaster_detail
        where claimid = ${claimID} and employeecode = ${employeeCode})`)
    }
  }
  return undone
}

/** Nothing is added to a claim that somebody has approved. */
async function refuseHeads(context: FrameworkContext, db: Database): Promise<Sql[]> {
  const items = context.inputList(DailyExpenseItemData, listOf('sfa_expense_dailyclaimsitem_detail'))
  const sent = JSON.stringify(items.map(({ itemID, claimID }) => ({ itemID, claimID })))
  const added =
    await db.rows(sql`select head.value->>'itemID' as id, filed.claimdate as day from json_each(${sent}) head
    join sfa_expense_dailyclaimsmaster_detail filed on filed.claimid = head.value->>'claimID'
    where ${new Sql(isApproved('filed.claimid'))}
      and head.value->>'itemID' not in (select itemid from sfa_expense_dailyclaimsitem_detail)`)
  for (const day of new Set(added.map(head => formatWidgetDate(new Date(Number(head.day))))))
    context.notify(`What was added to your claim of ${day} was refused: it is approved already`)
  return added.map(({ id }) => sql`delete from sfa_expense_dailyclaimsitem_detail where itemid = ${id}`)
}
