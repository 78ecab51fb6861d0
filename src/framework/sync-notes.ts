import type { Database } from './database.ts'
import type { SyncDetails } from './records/sync.ts'
import { identifier, join, Sql, sql } from './sql.ts'

// The database itself notes each row that is made or changed on the phone, in the same transaction. A note goes when the
// server has taken the row as it was at that number. Numbers never come again, so that a change during an upload stays.
// It keeps what the changed columns held before: `before`, as the server has it, is null for a row that was made here, and
// `undrafted`, as it was without the draft, is null where no draft has changed the row.

export const notesTable = sql`create table if not exists fw_sync_unsent(number integer primary key autoincrement,
  tablename text collate nocase, rowkey text, isdraft integer, before text, undrafted text, unique(tablename, rowkey))`

/** Rows that come from the server are no changes of the user's: note 0 keeps the triggers quiet. */
export const quietly = (statements: Sql[]): Sql[] => [
  sql`insert into fw_sync_unsent(number) values(0)`,
  ...statements,
  sql`delete from fw_sync_unsent where number = 0`,
]

const keyNames = ({ tableName, uniqueColumn = '' }: SyncDetails): string[] => {
  const names = uniqueColumn.split(',').filter(Boolean)
  if (!names.length) throw new RangeError(`${tableName} has no key`)
  return names
}

/** A table's columns in small letters. A table that isn't among the `known` may be made by this question. */
export async function columnsIn(db: Database, table = '', known?: ReadonlyMap<string, string[]>): Promise<string[]> {
  const ask = () => db.engine.query(sql`select * from ${identifier(table)} limit 0`)
  return known?.get(table.toLowerCase()) ?? (await ask()).columns.map(name => name.toLowerCase())
}

/** The columns of every table, by its name; all in small letters. */
export async function readColumns(db: Database): Promise<Map<string, string[]>> {
  const tables = await db.rows(sql`select lower(name) as name, (
    select group_concat(lower(name)) from pragma_table_info(known.name)) as columns
    from sqlite_master known where type = 'table'`)
  return new Map(tables.map(({ name, columns }) => [String(name), String(columns).split(',')]))
}

export const columnOf =
  (alias: string) =>
  (name: string): Sql =>
    sql`${identifier(alias)}.${identifier(name)}`

/** SQL for the key of a row as its note has it. */
export const keyOf = (entry: SyncDetails, alias: string): Sql =>
  sql`json_array(${join(keyNames(entry).map(columnOf(alias)), ', ')})`

/** Whether the user has changed the row since it was sent, or holds a draft of it: no answer of the server touches it. */
export const isNoted = (entry: SyncDetails, alias: string): Sql => sql`exists (select 1 from fw_sync_unsent
  where tablename = ${entry.tableName} and rowkey = ${keyOf(entry, alias)})`

/** The rows that the server has to get, each with what the changed columns held. */
export function unsentRows(entry: SyncDetails): Sql {
  // "Is", as a firm may name rows by a number that it gives them itself: new ones have none.
  const same = keyNames(entry).map((name, i) => sql`${columnOf('made')(name)} is ${new Sql(`note.rowkey->>${i}`)}`)
  return sql`select made.*, note.before as SYNC_BEFORE from fw_sync_unsent note
    join ${identifier(entry.tableName)} made on ${join(same, ' and ')}
    where note.tablename = ${entry.tableName} and not note.isdraft`
}

/** The values of two objects; where both have one, the first counts. */
const joined = (first: string, second: string): string => `(select json_group_object(key, value) from (
    select key, value from json_each(${first})
    union all select key, value from json_each(${second}) where key not in (select key from json_each(${first}))))`

/**
 * Makes the database note what is changed in the entry's table, unless it does. Drafts have no stamps of their own, and wait
 * for them. A change that names no stamp isn't to be sent. `triggers` has what the database knows by their names.
 */
export function watch(entry: SyncDetails, columns: string[], triggers: ReadonlyMap<unknown, unknown>): Sql[] {
  const table = identifier(entry.tableName).text
  const isNoteOf = (row: string): string => `tablename = '${table}' and rowkey = ${keyOf(entry, row).text}`
  const fromUser = 'when not exists (select 1 from fw_sync_unsent where number = 0)'
  const isUnstamped = 'new.createdon is null and new.lastmodifiedon is null'
  const isSameStamp = 'new.createdon is old.createdon and new.lastmodifiedon is old.lastmodifiedon'
  const values = columns.map(name => `select '${name}' as name, old."${name}" as was, new."${name}" as now`)
  const changes = `select json_group_object(name, was) from (${values.join(' union all ')}) where was is not now`
  const events = {
    // No "insert or replace": when the row itself is stored with "or ignore", that would hold for it, too.
    made: `after insert on ${table} ${fromUser} begin
      delete from fw_sync_unsent where ${isNoteOf('new')};
      insert into fw_sync_unsent(tablename, rowkey, isdraft)
        values('${table}', ${keyOf(entry, 'new').text}, ${isUnstamped}); end`,
    // Where an earlier note holds what a column was, that stays. A row that was made here, or by a draft, stays one.
    changed: `after update of createdon, lastmodifiedon on ${table} ${fromUser} begin
      insert or replace into fw_sync_unsent(tablename, rowkey, isdraft, before, undrafted)
      select '${table}', change.rowkey, change.isdraft,
        iif(note.number is not null and note.before is null, null, ${joined('note.before', 'change.held')}),
        iif(not change.isdraft or (note.isdraft and note.undrafted is null), null,
          ${joined('note.undrafted', 'change.held')})
      from (select ${keyOf(entry, 'new').text} as rowkey, (${changes}) as held,
        (${isUnstamped}) or (${isSameStamp}) as isdraft) change
      left join fw_sync_unsent note on note.tablename = '${table}' and note.rowkey = change.rowkey; end`,
    gone: `after delete on ${table} begin delete from fw_sync_unsent where ${isNoteOf('old')}; end`,
  }
  return Object.entries(events).flatMap(([event, does]) => {
    const name = `unsent_${table}_${event}`
    if (String(triggers.get(name)).endsWith(` ${name} ${does}`)) return []
    return [new Sql(`drop trigger if exists ${name}`), new Sql(`create trigger ${name} ${does}`)]
  })
}
