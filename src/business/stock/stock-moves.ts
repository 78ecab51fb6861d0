import { changed, dayText, Sql, sql } from '../../framework/sql.ts'

// Planning takes samples and inputs from the employee's stock. Their rows wait as "Pending" until the call is made,
// cancelled or missed: then what was planned goes back, and what was given goes out.

/** The dispatch that an item was taken from: the one it names, or that of its month. */
const dispatchOfItem = sql`ifnull(nullif(item.itemdispatchid, ''), (
  select dispatch.itemdispatchid from sfa_mm_item_master_dispatch dispatch,
    (select ifnull(item.issuedate, (select startdate from cm_event where eventid = item.eventid)) as day)
  where dispatch.itemcode = item.itemcode and dispatch.employeeid = item.employeecode
    and dispatch.year = cast(strftime('%Y', ${dayText('day')}) as integer)
    and cast(strftime('%m', ${dayText('day')}) as integer) between dispatch.frommonth and dispatch.tomonth
  order by dispatch.status = 'Received' desc, dispatch.itemdispatchid limit 1))`

const waiting = (events: Sql, employeeCode: string | undefined): Sql => sql`item.eventid in (${events})
  and ifnull(nullif(item.status, ''), 'Pending') = 'Pending'
  and ifnull(item.employeecode, ${employeeCode}) = ${employeeCode}`

/** Gives back what was planned for the items and takes what was given, or undoes that; never below nothing. */
export function moveStock(items: Sql, undo = false): Sql {
  const now = Date.now()
  return sql`update sfa_mm_item_master_dispatch
    set availablequantity = ifnull(availablequantity, 0) + moved.quantity, clientlastmodifiedon = ${now},
      ${changed(now)}
    from (
      select ${dispatchOfItem} as dispatchid, ${new Sql(undo ? '-' : '')}sum(
        ifnull(item.plannedquantity, 0) - ifnull(item.issuequantity, 0)) as quantity
      from sfa_mm_item_transaction item where ${items} group by 1) moved
    where itemdispatchid = moved.dispatchid and moved.quantity != 0
      and ifnull(availablequantity, 0) + moved.quantity >= 0`
}

/** Ends the waiting of an employee's items, whose calls now are "met", "draft", "not met" or "Missed". */
export const settleItems = (events: Sql, employeeCode: string | undefined, status: string): Sql[] => [
  moveStock(waiting(events, employeeCode)),
  sql`update sfa_mm_item_transaction as item set ${status === 'draft' ? sql`` : sql`${changed()}, `}status = ${status}
    where ${waiting(events, employeeCode)}`,
]

/** Takes back what a draft gave; what was planned for its call waits again. */
export const undoDraftItems = (eventId: string): Sql[] => [
  moveStock(sql`item.eventid = ${eventId} and item.status = 'draft'`, true),
  sql`delete from sfa_mm_item_transaction
    where eventid = ${eventId} and status = 'draft' and createdon is null`,
  sql`update sfa_mm_item_transaction set status = 'Pending' where eventid = ${eventId} and status = 'draft'`,
]
