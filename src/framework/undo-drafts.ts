import type { Database } from './database.ts'
import { identifier, join, Sql, sql } from './sql.ts'
import { readUploads } from './sync.ts'
import { keyOf, quietly, readColumns } from './sync-notes.ts'

/**
 * Statements that make the rows that a condition names in these tables as if no draft had touched them: what it has made goes,
 * what it has changed holds what the phone has noted before. The next upload brings these rows to the server without a
 * change, and it tells the phone what it knows better. A server takes no notes: there nothing happens.
 */
export async function undoDrafts(db: Database, names: readonly string[], which: Sql): Promise<Sql[]> {
  const columnsOf = await readColumns(db)
  if (!columnsOf.has('fw_sync_unsent')) return []
  const statements: Sql[] = []
  for (const entry of await readUploads(db)) {
    const name = entry.tableName?.toLowerCase() ?? ''
    if (!names.includes(name)) continue
    const table = identifier(name)
    const rows = await db.rows(sql`select ${keyOf(entry, name)} as rowkey from ${table} where ${which}`)
    if (!rows.length) continue
    const notes = sql`tablename = ${name} and isdraft and rowkey in (${rows.map(({ rowkey }) => rowkey)})`
    const values = (columnsOf.get(name) ?? []).map(
      column =>
        new Sql(
          `"${column}" = iif(json_type(undrafted, '$.${column}') is null, ${name}."${column}", undrafted->>'${column}')`,
        ),
    )
    statements.push(
      sql`delete from ${table} where ${keyOf(entry, name)} in (
        select rowkey from fw_sync_unsent where ${notes} and undrafted is null)`,
      sql`update ${table} set ${join(values, ', ')} from fw_sync_unsent
        where ${notes} and rowkey = ${keyOf(entry, name)}`,
      // New notes: an upload on its way, which didn't have these rows, doesn't count them as sent.
      sql`insert or replace into fw_sync_unsent(tablename, rowkey, isdraft, before)
        select tablename, rowkey, 0, iif(before = undrafted, '{}', before) from fw_sync_unsent where ${notes}`,
    )
  }
  return quietly(statements)
}
