import { moveStock } from '../src/business/stock/stock-moves.ts'
import type { Row } from '../src/framework/database.ts'
import type { BusinessData } from '../src/framework/record.ts'
import { join, Sql, sql, toSqlValue } from '../src/framework/sql.ts'
import type { SqlValue } from '../src/platform/sql.ts'
import { strongest } from './reported-visits.ts'
import { tellAgain } from './sync-entries.ts'
import { columnsOf, type Table, type TableName, tables, words } from './tables.ts'

/** A record's values by their columns. */
export const valuesOf = (record: BusinessData): Row =>
  Object.fromEntries([...record.propertyMap].map(([key, value]) => [key.toLowerCase(), toSqlValue(value)]))

/**
 * Stores rows as phones send them. One that says what its changed columns held, as the JSON text "SYNC_BEFORE", changes these
 * alone; where somebody else has changed one of them since, the later change counts. Any other replaces the server's unless
 * that is newer. What changes nothing leaves no trace. Where the server knows better, also by a later deletion, the phones
 * are told again.
 */
export function storeRows(name: TableName, rows: ReadonlyMap<string, SqlValue>[]): Sql[] {
  const table: Table = tables[name]
  const columns = [...columnsOf(table).keys()]
  const key = words(table.key)
  const answer = words(table.answer)
  const [answered = ''] = answer
  const sentNames = [...columns, 'sync_before']
  const source = sql`json_each(${JSON.stringify(rows.map(row => sentNames.map(c => row.get(c) ?? null)))}) new`
  const list = (names: string[], of: (name: string) => string): Sql => new Sql(names.map(of).join(', '))
  const sent = (column: string): string => `(new.value->>${sentNames.indexOf(column)})`
  const old = (column: string): string => `old.${column}`
  const time = (of: (name: string) => string): string =>
    `max(ifnull(${of('createdon')}, 0), ifnull(${of('lastmodifiedon')}, 0))`
  const isNewer = `${time(old)} <= ${time(sent)}`
  const before = sent('sync_before')
  /** What the row keeps of an answer that the phone doesn't know, and else what the phone sends. */
  const replaced = (column: string): string =>
    answer.includes(column)
      ? `iif(${old(answered)} > ifnull(${sent(answered)}, 0), ${old(column)}, ${sent(column)})`
      : sent(column)
  const merged = (column: string): string => `case
    when old.rowid is null then ${sent(column)}
    ${strongest(name, column, sent)}
    when ${before} is null then ${replaced(column)}
    when json_type(${before}, '$.${column}') is null then ${old(column)}
    when ${isNewer} or ${old(column)} is (${before}->>'${column}') then ${sent(column)}
    else ${old(column)} end`
  const [count, by = ''] = table.moved ?? []
  const [place, of = ''] = table.place ?? []
  const result = (column: string): string => {
    if (column === count) return `ifnull(${old(count)}, 0) + ifnull(${merged(by)}, 0) - ifnull(${old(by)}, 0)`
    if (column !== place) return merged(column)
    const kept = `iif(${merged(of)} is ${old(of)}, ${old(place)}, ${sent(place)})`
    return `iif(old.rowid is null or ${old(of)} is ${sent(of)}, ${merged(place)}, ${kept})`
  }
  const stored = new Sql(name)
  const same = join(
    key.map(k => new Sql(`${old(k)} = ${sent(k)}`)),
    ' and ',
  )
  const differs = (of: (name: string) => string): Sql => sql`(${list(columns, old)}) is not (${list(columns, of)})`
  const id = new Sql(`'' || ${sent(key[0] ?? '')}`)
  const deleted = sql`select 1 from fw_sync_delete_log log where log.tablename = ${name}
    and log.uniqueidvalue = ${id} and ifnull(log.createdon, log.syncstamp) > ${new Sql(time(sent))}`
  const known = sql`select 1 from ${stored} old where ${same}`
  const writes = [
    tellAgain(
      name,
      sql`rowid in (select old.rowid from ${source} join ${stored} old on ${same}
        where ${differs(sent)} and (${new Sql(before)} is not null or not ${new Sql(isNewer)}))`,
    ),
    tellAgain(
      'fw_sync_delete_log',
      sql`tablename = ${name} and uniqueidvalue in (
        select ${id} from ${source} where exists (${deleted}) and not exists (${known}))`,
    ),
    sql`insert or replace into ${stored}(${list(columns, c => c)})
      select ${list(columns, result)} from ${source} left join ${stored} old on ${same}
      where iif(old.rowid is null, not exists (${deleted}),
        (${new Sql(before)} is not null or ${new Sql(isNewer)}) and ${differs(result)})`,
  ]
  if (name !== 'sfa_mm_item_transaction') return writes
  return moveStock(sql`item.id in (${rows.map(row => row.get('id'))})`, writes)
}
