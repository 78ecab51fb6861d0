import type { Database } from '../../framework/database.ts'
import { changed, dayText, drafted, type Sql, sql } from '../../framework/sql.ts'

// Samples and inputs belong to a parcel of the employee's stock. While their call is "Pending" they hold what is planned,
// and once it is made, cancelled or missed, what was given.

/** The parcel that an item was taken from: the one it names, or that of its month. */
const parcelOfItem = sql`ifnull(nullif(item.itemdispatchid, ''), (
  select dispatch.itemdispatchid from sfa_mm_item_master_dispatch dispatch,
    (select ifnull(item.issuedate, (select startdate from cm_event where eventid = item.eventid)) as day)
  where dispatch.itemcode = item.itemcode and dispatch.employeeid = item.employeecode
    and dispatch.year = cast(strftime('%Y', ${dayText('day')}) as integer)
    and cast(strftime('%m', ${dayText('day')}) as integer) between dispatch.frommonth and dispatch.tomonth
  order by dispatch.status = 'Received' desc, dispatch.itemdispatchid limit 1))`

const isWaiting = sql`ifnull(nullif(item.status, ''), 'Pending') = 'Pending'`

/** What items of the stock hold, by their parcels. */
const held = (items: Sql): Sql => sql`
  select ${parcelOfItem} as parcel, sum(ifnull(iif(${isWaiting}, item.plannedquantity, item.issuequantity), 0)) as pieces
  from sfa_mm_item_transaction item where ${items} group by 1`

/** Statements that change the items, and behind them the one movement of the stock that they come to. */
export async function moveStock(db: Database, items: Sql, statements: readonly Sql[]): Promise<Sql[]> {
  const before = (await db.rows(held(items))).map(({ parcel, pieces }) => [parcel, pieces])
  const now = Date.now()
  const move = sql`update sfa_mm_item_master_dispatch
    set availablequantity = max(ifnull(availablequantity, 0) + moved.pieces, 0), clientlastmodifiedon = ${now},
      ${changed(now)}
    from (
      select parcel, sum(pieces) as pieces from (
        select value ->> 0 as parcel, value ->> 1 as pieces from json_each(${JSON.stringify(before)})
        union all select parcel, -pieces from (${held(items)})) group by parcel) moved
    where itemdispatchid = moved.parcel and moved.pieces != 0`
  return [...statements, move]
}

/** Ends the waiting of an employee's items, whose calls now are "met", "draft", "not met" or "Missed". */
export const settleItems = (events: Sql, employeeCode: string | undefined, status: string): Sql =>
  sql`update sfa_mm_item_transaction as item set ${status === 'draft' ? drafted : changed()}, status = ${status}
    where item.eventid in (${events}) and ${isWaiting} and ifnull(item.employeecode, ${employeeCode}) = ${employeeCode}`

/** Takes back what a draft gave. What was planned for its call waits again, as far as the stock still has it. */
export const undoDraftItems = (eventId: string): Sql[] => [
  sql`update sfa_mm_item_transaction as item set status = 'Pending', plannedquantity = min(ifnull(plannedquantity, 0),
      ifnull((select availablequantity from sfa_mm_item_master_dispatch where itemdispatchid = ${parcelOfItem}), 0) + (
        select sum(ifnull(given.issuequantity, 0)) from sfa_mm_item_transaction given
        where given.eventid = item.eventid and given.itemcode = item.itemcode and given.status = 'draft'))
    where item.eventid = ${eventId} and item.status = 'draft' and item.createdon is not null`,
  sql`delete from sfa_mm_item_transaction where eventid = ${eventId} and status = 'draft' and createdon is null`,
]
