import type { SyncDetails } from './records/sync.ts'
import { identifier, join, Sql, sql } from './sql.ts'

// The database itself notes each row that is made or changed on the phone, in the same transaction. A note goes when the
// server has taken the row as it was at that number. Numbers never come again, so that a change during an upload stays.

export const notesTable = sql`create table if not exists fw_sync_unsent(number integer primary key autoincrement,
  tablename text, rowkey text, isdraft integer, unique(tablename, rowkey))`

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

export const columnOf =
  (alias: string) =>
  (name: string): Sql =>
    sql`${identifier(alias)}.${identifier(name)}`

const keyOf = (entry: SyncDetails, alias: string): Sql =>
  sql`json_array(${join(keyNames(entry).map(columnOf(alias)), ', ')})`

/** What no answer of the server may touch. */
export const isNoted = (entry: SyncDetails, alias: string): Sql => sql`exists (select 1 from fw_sync_unsent
  where tablename = ${entry.tableName} and rowkey = ${keyOf(entry, alias)})`

/** The rows that the server has to get. */
export function unsentRows(entry: SyncDetails): Sql {
  const names = keyNames(entry)
  const values = names.map((_, i) => new Sql(`rowkey->>${i}`))
  return sql`select * from ${identifier(entry.tableName)} where (${join(names.map(identifier), ', ')}) in (
    select ${join(values, ', ')} from fw_sync_unsent where tablename = ${entry.tableName} and not isdraft)`
}

const triggerName = ({ tableName }: SyncDetails, event: string): string => `unsent_${tableName}_${event}`

/** Whether the database notes the changes of the entry's table, by the names of its triggers. */
export const isWatched = (entry: SyncDetails, triggers: ReadonlySet<unknown>): boolean =>
  triggers.has(triggerName(entry, 'gone'))

/**
 * Makes the database note what is changed in the entry's table. Drafts have no stamps of their own, and wait for them. A
 * change that names no stamp isn't to be sent.
 */
export function watch(entry: SyncDetails): Sql[] {
  const table = identifier(entry.tableName).text
  const forget = (row: string): string =>
    `delete from fw_sync_unsent where tablename = '${table}' and rowkey = ${keyOf(entry, row).text};`
  // "Or ignore" of the outer statement would hold for a conflict in here.
  const note = (isDraft: string): string => `${forget('new')}
    insert into fw_sync_unsent(tablename, rowkey, isdraft) values('${table}', ${keyOf(entry, 'new').text}, ${isDraft});`
  const fromUser = 'when not exists (select 1 from fw_sync_unsent where number = 0)'
  const unstamped = 'new.createdon is null and new.lastmodifiedon is null'
  const events = {
    made: `after insert on ${table} ${fromUser} begin ${note(unstamped)}`,
    changed: `after update of createdon, lastmodifiedon on ${table} ${fromUser} begin ${note(`${unstamped}
      or (new.createdon is old.createdon and new.lastmodifiedon is old.lastmodifiedon)`)}`,
    gone: `after delete on ${table} begin ${forget('old')}`,
  }
  return Object.entries(events).map(
    ([event, does]) => new Sql(`create trigger ${triggerName(entry, event)} ${does} end`),
  )
}

/** For a phone that has worked without notes: what was stamped since then goes again, as the server takes no row twice. */
export const noteSince = (entry: SyncDetails, time: number): Sql => sql`
  insert or ignore into fw_sync_unsent(tablename, rowkey, isdraft)
  select ${entry.tableName}, ${keyOf(entry, 'made')}, 0 from ${identifier(entry.tableName)} made
  where max(ifnull(createdon, 0), ifnull(lastmodifiedon, 0)) > ${time}`
