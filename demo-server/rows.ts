import { moveStock } from '../src/business/stock/stock-moves.ts'
import type { Row } from '../src/framework/database.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { strongest } from './reported-visits.ts'
import { tellAgain } from './sync-entries.ts'
import { columnsOf, type Table, type TableName, tables, words } from './tables.ts'

/**
 * Stores rows as phones send them. One that says what its changed columns held, as the JSON text "SYNC_BEFORE", changes these
 * alone; where somebody else has changed one of them since, the later change counts. Any other replaces the server's unless
 * that is newer. What changes nothing leaves no trace. Where the server knows better, also by a later deletion, the phones
 * are told again.
 */
export function storeRows(name: TableName, rows: readonly Row[]): Sql[] {
  const table: Table = tables[name]
  const columns = [...columnsOf(table).keys()]
  const key = words(table.key)

  // In the SQL a row as the phone sends it is "sent", and the one that the server has under the same key "old".
  const sentColumns = [...columns, 'sync_before']
  const values = JSON.stringify(rows.map(row => sentColumns.map(column => row[column] ?? null)))
  const upload = sql`(select ${new Sql(sentColumns.map((column, i) => `value->>${i} as ${column}`).join())}
    from json_each(${values})) sent`
  const stored = sql`${new Sql(name)} old on ${new Sql(key.map(column => `old.${column} = sent.${column}`).join(' and '))}`

  const time = (row: string): string => `max(ifnull(${row}.createdon, 0), ifnull(${row}.lastmodifiedon, 0))`
  const isNewer = `${time('old')} <= ${time('sent')}`
  const isTaken = new Sql(`(sent.sync_before is not null or ${isNewer})`)

  const answer = words(table.answer)
  const [answered = ''] = answer
  /** What the row keeps of an answer that the phone doesn't know, and else what the phone sends. */
  const replaced = (column: string): string =>
    answer.includes(column)
      ? `iif(old.${answered} > ifnull(sent.${answered}, 0), old.${column}, sent.${column})`
      : `sent.${column}`
  const merged = (column: string): string => `case
    when old.rowid is null then sent.${column}
    ${strongest(name, column)}
    when sent.sync_before is null then ${replaced(column)}
    when json_type(sent.sync_before, '$.${column}') is null then old.${column}
    when ${isNewer} or old.${column} is (sent.sync_before->>'${column}') then sent.${column}
    else old.${column} end`
  const { moved, place } = table
  const result = (column: string): string => {
    if (column === moved?.count)
      return `ifnull(old.${column}, 0) + ifnull(${merged(moved.by)}, 0) - ifnull(old.${moved.by}, 0)`
    if (column !== place?.path) return merged(column)
    const { file } = place
    const kept = `iif(${merged(file)} is old.${file}, old.${column}, sent.${column})`
    return `iif(old.rowid is null or old.${file} is sent.${file}, ${merged(column)}, ${kept})`
  }

  const results = columns.map(result)
  const differs = (values: readonly string[]): Sql =>
    new Sql(`(${columns.map(column => `old.${column}`)}) is not (${values})`)
  const id = new Sql(`'' || sent.${key[0] ?? ''}`)
  /** The firm has deleted the row since the phone changed it. */
  const deletion = sql`select 1 from fw_sync_delete_log log where log.tablename = ${name}
    and log.uniqueidvalue = ${id} and ifnull(log.createdon, log.syncstamp) > ${new Sql(time('sent'))}`
  const writes = [
    tellAgain(
      name,
      sql`rowid in (select old.rowid from ${upload} join ${stored}
        where ${differs(columns.map(column => `sent.${column}`))} and (sent.sync_before is not null or not ${new Sql(isNewer)}))`,
    ),
    tellAgain(
      'fw_sync_delete_log',
      sql`tablename = ${name} and uniqueidvalue in (
        select ${id} from ${upload} left join ${stored} where old.rowid is null and exists (${deletion}))`,
    ),
    sql`insert or replace into ${new Sql(name)}(${new Sql(columns.join())})
      select ${new Sql(results.join())} from ${upload} left join ${stored}
      where iif(old.rowid is null, not exists (${deletion}), ${isTaken} and ${differs(results)})`,
  ]
  if (name === 'sfa_mm_item_master_cycle_transactiion_details') writes.push(addUpCycles(rows))
  if (name !== 'sfa_mm_item_transaction') return writes
  return moveStock(sql`item.id in (${rows.map(({ id }) => id)})`, writes)
}

/**
 * A dispatch holds what has come in all its cycles, whichever phones have received them: each knows of its own. Of a cycle
 * that two have received, one count is left.
 */
const addUpCycles = (cycles: readonly Row[]): Sql => sql`
  update sfa_mm_item_master_dispatch set receivedquantity = came.pieces, damagedquantity = came.more,
    availablequantity = ifnull(availablequantity, 0) + came.pieces - ifnull(receivedquantity, 0)
  from (
    select dispatchid, sum(receivedquantity) as pieces, sum(damagequantity) as more
    from sfa_mm_item_master_cycle_transactiion_details
    where status = 'Received' and dispatchid in (${cycles.map(({ dispatchid }) => dispatchid)}) group by dispatchid) came
  where itemdispatchid = came.dispatchid and (receivedquantity, damagedquantity) is not (came.pieces, came.more)`
