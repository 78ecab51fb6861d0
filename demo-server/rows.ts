import { join, Sql, sql } from '../src/framework/sql.ts'
import type { SqlValue } from '../src/platform/sql.ts'
import { columnsOf, type Table, type TableName, tables, words } from './tables.ts'

/**
 * Stores rows as phones send them: a newer one replaces the server's, one that changes nothing leaves no trace. Where the
 * server knows better, by a newer row or a later deletion, the phones are told again.
 */
export function storeRows(name: TableName, rows: ReadonlyMap<string, SqlValue>[]): Sql[] {
  const table: Table = tables[name]
  const columns = [...columnsOf(table).keys()]
  const key = words(table.key)
  const answer = words(table.answer)
  const [answered = ''] = answer
  const source = sql`json_each(${JSON.stringify(rows.map(row => columns.map(c => row.get(c) ?? null)))}) new`
  const list = (names: string[], of: (name: string) => string): Sql => new Sql(names.map(of).join(', '))
  const sent = (column: string): string => `(new.value->>${columns.indexOf(column)})`
  const old = (column: string): string => `old.${column}`
  const time = (of: (name: string) => string): Sql =>
    new Sql(`max(ifnull(${of('createdon')}, 0), ifnull(${of('lastmodifiedon')}, 0))`)
  /** What the row keeps of an answer that the phone doesn't know, and else what the phone sends. */
  const merged = (column: string): string =>
    answer.includes(column)
      ? `iif(${old(answered)} > ifnull(${sent(answered)}, 0), ${old(column)}, ${sent(column)})`
      : sent(column)
  const stored = new Sql(name)
  const same = join(
    key.map(k => new Sql(`${old(k)} = ${sent(k)}`)),
    ' and ',
  )
  const differs = sql`(${list(columns, old)}) is not (${list(columns, sent)})`
  const deleted = sql`select 1 from fw_sync_delete_log log where log.tablename = ${name}
    and log.uniqueidvalue = '' || ${new Sql(sent(key[0] ?? ''))} and ifnull(log.createdon, log.syncstamp) > ${time(sent)}`
  const known = sql`select 1 from ${stored} old where ${same}`
  return [
    sql`update ${stored} set syncstamp = syncstamp where rowid in (select old.rowid from ${source}
      join ${stored} old on ${same} where ${time(old)} > ${time(sent)} and ${differs})`,
    sql`update fw_sync_delete_log set syncstamp = syncstamp where tablename = ${name} and uniqueidvalue in (
      select '' || ${new Sql(sent(key[0] ?? ''))} from ${source} where exists (${deleted}) and not exists (${known}))`,
    sql`insert or replace into ${stored}(${list(columns, c => c)})
      select ${list(columns, merged)} from ${source} left join ${stored} old on ${same}
      where iif(old.rowid is null, not exists (${deleted}), ${time(old)} <= ${time(sent)} and ${differs})`,
  ]
}
