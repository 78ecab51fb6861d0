import type { Database } from '../../framework/database.ts'
import { sql } from '../../framework/sql.ts'
import { moveStock, taken } from './stock-moves.ts'

/**
 * Earlier versions took the pieces of a draft from the parcels at once. A phone that is updated puts them back, in one with
 * the column of its notes that tells that this is done.
 */
export async function returnDrafts(db: Database): Promise<void> {
  const tables = await db.value(sql`select count(*) from sqlite_master
    where name in ('sfa_mm_item_transaction', 'sfa_mm_item_master_dispatch')`)
  if (tables !== 2) return
  const drafts = sql`item.status = 'draft' and item.eventid in (
    select rowkey ->> 0 from fw_sync_unsent where tablename = 'cm_event' and isdraft)`
  await db.write([
    ...moveStock(drafts, [
      sql`insert into taken_before select item.employeecode, item.itemcode, ifnull(item.issuequantity, 0) - ${taken}
        from sfa_mm_item_transaction item where ${drafts}`,
    ]),
    sql`alter table fw_sync_unsent add column undrafted text`,
  ])
}
