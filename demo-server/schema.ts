import type { Database } from '../src/framework/database.ts'
import { insert } from '../src/framework/record-sql.ts'
import { MobileSetupScript } from '../src/framework/records/sync.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { readColumns } from '../src/framework/sync-notes.ts'
import { makeTable, type Table, tables, words } from './tables.ts'

/**
 * Makes the tables and, when their records have changed since, adds what they lack. Each statement that the phones need
 * too is kept as a setup script, so that they follow step by step.
 */
export async function prepareTables(db: Database): Promise<void> {
  const existing = await readColumns(db)
  let order = Number(existing.size && (await db.value(sql`select count(*) from fw_mobile_setup_script`)))
  const statements: Sql[] = []
  if (!existing.size)
    statements.push(sql`create table server_clock(stamp integer not null)`, sql`insert into server_clock values(0)`)
  for (const [name, table] of Object.entries<Table>(tables)) {
    const known = existing.get(name)
    const changes = makeTable(name, table, known)
    statements.push(...changes.map(onServer), ...(known ? [] : stamped(name, table)))
    if (table.serverOnly) continue
    for (const { text } of changes) {
      const script = { id: `${++order}`, script: text, scriptType: 'DDL', execOrder: order, status: 'Active' }
      statements.push(insert('fw_mobile_setup_script', new MobileSetupScript().with(script)))
    }
  }
  await db.write(statements)
}

/** The server's tables have a column of their own, for its stamps. */
const onServer = ({ text }: Sql): Sql => new Sql(text.replace('primary key(', 'syncstamp integer, $&'))

/** SQL for the present moment. */
const now = "cast(unixepoch('subsec') * 1000 as integer)"

/**
 * The server's clock stamps every row that is written, by whomever, with a moment of its own; a phone that names the last
 * stamp it has seen gets what came after. Deletions go into the log that the phones repeat.
 */
function stamped(name: string, { key }: Table): Sql[] {
  const stamp = `
    update server_clock set stamp = max(stamp + 1, ${now});
    update ${name} set syncstamp = (select stamp from server_clock) where rowid = new.rowid;`
  const statements = [
    `create index ${name}_syncstamp on ${name}(syncstamp)`,
    `create trigger ${name}_made after insert on ${name} begin ${stamp} end`,
    `create trigger ${name}_changed after update on ${name} when new.syncstamp is old.syncstamp begin ${stamp} end`,
  ]
  // A row that several columns name can't be named in the log: such rows end by their dates.
  if (words(key).length === 1 && name !== 'fw_sync_delete_log')
    statements.push(`create trigger ${name}_deleted after delete on ${name} begin
      insert into fw_sync_delete_log(id, tablename, uniqueidcolumn, uniqueidvalue, status, createdon)
      values(lower(hex(randomblob(8))), '${name}', '${key}', old.${key}, 'Active', ${now}); end`)
  return statements.map(text => new Sql(text))
}
