import type { Database } from './database.ts'
import { Sql, sql } from './sql.ts'

/** The columns that the services search by, besides the keys of the tables. Each index costs at every save and download. */
const searched = [
  ['cm_email_address', 'addressownerid'],
  ['cm_event', 'partycode,startdate'],
  ['cm_event', 'startdate'],
  ['cm_event_attendees', 'eventid,attendeecode'],
  ['cm_phone', 'addressownerid'],
  ['cm_postal_address', 'addressownerid'],
  ['fw_list_value', 'code'],
  ['sfa_base_price', 'productcode'],
  ['sfa_call_attendance', 'partycode'],
  ['sfa_call_target', 'customercode'],
  ['sfa_cust_acctmgr_map', 'accountmanagercode'],
  ['sfa_cust_acctmgr_map', 'customercode'],
  ['sfa_customer_grouping_map', 'customercode'],
  ['sfa_customer_grouping_map', 'groupid'],
  ['sfa_customer_image_map', 'ownerid'],
  ['sfa_dealer_customer_map', 'customercode'],
  ['sfa_detailing_calllog', 'eventid'],
  ['sfa_mm_item_transaction', 'eventid'],
  ['sfa_purchase_order_item', 'orderid'],
] as const

/**
 * Makes the indexes that neither the firm's scripts nor an earlier download have made, and lets the database look at how much
 * its tables hold now.
 */
export async function tuneSearch(db: Database): Promise<void> {
  const tables = await db.rows(sql`select lower(name) as name, (
      select json_group_array((select group_concat(ifnull(lower(name), '?')) from pragma_index_info(made.name)))
      from pragma_index_list(known.name) made where not partial) as indexes
    from sqlite_master known where type = 'table'`)
  const indexesOf = new Map(tables.map(({ name, indexes }) => [name, JSON.parse(String(indexes)) as string[]]))
  const missing = searched.filter(([table, columns]) =>
    indexesOf.get(table)?.every(index => !`${index},`.startsWith(`${columns},`)),
  )
  const indexes = missing.map(
    ([table, columns]) => `create index searched_${table}_${columns.replace(',', '_')} on ${table}(${columns})`,
  )
  // All tables, in a bounded time.
  for (const text of [...indexes, 'pragma optimize = 0x10012'])
    try {
      await db.write([new Sql(text)])
    } catch (error) {
      // On a full phone everything works without, if slowly.
      console.error(error)
    }
}
