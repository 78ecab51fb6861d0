import { addDays, getToday } from '../../framework/days.ts'
import { changed, drafted } from '../../framework/record-sql.ts'
import { type Sql, sql, until } from '../../framework/sql.ts'

// What an employee has in hand of an item is what was received less what was given and what is planned to be. The parcels
// of the item hold it together: which of them a piece came with doesn't matter.

const isWaiting = sql`ifnull(nullif(item.status, ''), 'Pending') = 'Pending'`

/**
 * What an item of a visit takes from the parcels: what is planned until the call is made, cancelled or missed, and then what
 * was given. A draft changes nothing for the firm, so its pieces are taken once it is final.
 */
const taken = sql`case when ${isWaiting} then ifnull(item.plannedquantity, 0)
  when item.status = 'draft' then iif(item.createdon is null, 0, ifnull(item.plannedquantity, 0))
  else ifnull(item.issuequantity, 0) end`

/** An employee's items by their codes: the pieces in hand, and how many of them and of their own the visits can have. */
export function stockOf(employeeCode: string | undefined, visits: readonly (string | undefined)[]): Sql {
  // What was planned for a visit that was missed is in hand again, though the visit may still be reported.
  const isMissed = sql`exists (select 1 from cm_event event
    where event.eventid = item.eventid and ${until('event.startdate', addDays(getToday(), -1))})`
  const held = sql`case when item.status = 'draft' then ifnull(item.issuequantity, 0)
    when ${isMissed} then 0 else ifnull(item.plannedquantity, 0) end`
  return sql`
    with parcel as (
      select itemcode, ifnull(availablequantity, 0) as pieces, 0 as own from sfa_mm_item_master_dispatch
      where employeeid = ${employeeCode} and status = 'Received'
    ),
    -- What drafts and coming visits hold, which may be more or less than they have taken from the parcels.
    open as (
      select item.itemcode, ${taken} - ${held} as pieces, iif(item.eventid in (${visits}), ${held}, 0) as own
      from sfa_mm_item_transaction item where item.employeecode = ${employeeCode} and (item.status = 'draft' or ${isWaiting})
    )
    select itemcode, max(sum(pieces), 0) as pieces, max(sum(pieces + own), 0) as offered
    from (select * from parcel union all select * from open)
    group by itemcode having sum(pieces) > 0 or sum(own) > 0`
}

const takenBy = (items: Sql): Sql => sql`select item.employeecode as employee, item.itemcode as code, ${taken} as pieces
  from sfa_mm_item_transaction item where ${items}`

/**
 * Statements that change the items, and behind them the one movement of the stock that they come to. Old pieces go first: the
 * latest parcels are full as far as there is enough.
 */
export const moveStock = (items: Sql, statements: readonly Sql[]): Sql[] => [
  sql`create temp table taken_before as ${takenBy(items)}`,
  ...statements,
  sql`
    -- How many pieces of an item come back to an employee; those that go are negative.
    with moved as (
      select employee, code, sum(pieces) as pieces from (
        select * from taken_before union all select employee, code, -pieces from (${takenBy(items)}))
      group by employee, code having sum(pieces) != 0
    ),
    -- The item's parcels, from the oldest with the number 1, and how many pieces there are in all of them now.
    parcel as (
      select itemdispatchid as id, employee || ' ' || code as item, ifnull(receivedquantity, availablequantity) as room,
        sum(ifnull(availablequantity, 0)) over (partition by employee, code) + moved.pieces as total,
        row_number() over (partition by employee, code order by year, cast(tomonth as integer), itemdispatchid) as number
      from moved join sfa_mm_item_master_dispatch on employeeid = employee and itemcode = code and status = 'Received'
    ),
    -- What a parcel and all later ones hold together: as much as they have room for. All of them hold all pieces.
    together as (
      select id, item, number,
        iif(number = 1, total, min(total, sum(room) over (partition by item order by number desc))) as pieces
      from parcel
    ),
    -- What each of them holds.
    filled as (
      select id, pieces - lag(pieces, 1, 0) over (partition by item order by number desc) as pieces from together
    )
    update sfa_mm_item_master_dispatch
    set availablequantity = filled.pieces, clientlastmodifiedon = ${Date.now()}, ${changed()}
    from filled where itemdispatchid = filled.id and availablequantity is not filled.pieces`,
  sql`drop table taken_before`,
]

/** Ends the waiting of an employee's items, whose calls now are "met", "draft", "not met" or "Missed". */
export const settleItems = (events: Sql, employeeCode: string | undefined, status: string): Sql =>
  sql`update sfa_mm_item_transaction as item set ${status === 'draft' ? drafted : changed()}, status = ${status}
    where item.eventid in (${events}) and ${isWaiting} and ifnull(item.employeecode, ${employeeCode}) = ${employeeCode}`
