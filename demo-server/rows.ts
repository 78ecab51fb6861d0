import { join, Sql, sql } from '../src/framework/sql.ts'
import type { SqlValue } from '../src/platform/sql.ts'
import { columnsOf, type TableName, tables, words } from './tables.ts'

/**
 * Stores rows as phones send them: a newer one replaces the server's, one that changes nothing leaves no trace. Where the
 * server knows better, by a newer row or a later deletion, the phones are told again.
 */
export function storeRows(name: TableName, rows: ReadonlyMap<string, SqlValue>[]): Sql[] {
  const columns = [...columnsOf(tables[name]).keys()]
  const key = words(tables[name].key)
  const source = sql`json_each(${JSON.stringify(rows.map(row => columns.map(c => row.get(c) ?? null)))}) new`
  const list = (names: string[], of: (name: string) => string): Sql => new Sql(names.map(of).join(', '))
  const sent = (column: string): string => `(new.value->>${columns.indexOf(column)})`
  const old = (column: string): string => `old.${column}`
  const time = (of: (name: string) => string): Sql =>
    new Sql(`max(ifnull(${of('createdon')}, 0), ifnull(${of('lastmodifiedon')}, 0))`)
  const table = new Sql(name)
  const same = join(
    key.map(k => new Sql(`${old(k)} = ${sent(k)}`)),
    ' and ',
  )
  const differs = sql`(${list(columns, old)}) is not (${list(columns, sent)})`
  const deleted = sql`select 1 from fw_sync_delete_log log where log.tablename = ${name}
    and log.uniqueidvalue = '' || ${new Sql(sent(key[0] ?? ''))} and ifnull(log.createdon, log.syncstamp) > ${time(sent)}`
  const known = sql`select 1 from ${table} old where ${same}`
  return [
    sql`update ${table} set syncstamp = syncstamp where rowid in (select old.rowid from ${source}
      join ${table} old on ${same} where ${time(old)} > ${time(sent)} and ${differs})`,
    sql`update fw_sync_delete_log set syncstamp = syncstamp where tablename = ${name} and uniqueidvalue in (
      select '' || ${new Sql(sent(key[0] ?? ''))} from ${source} where exists (${deleted}) and not exists (${known}))`,
    sql`insert or replace into ${table}(${list(columns, c => c)}) select ${list(columns, sent)} from ${source}
      where not exists (${known} and (${time(old)} > ${time(sent)} or not ${differs}))
      and (exists (${known}) or not exists (${deleted}))`,
  ]
}
