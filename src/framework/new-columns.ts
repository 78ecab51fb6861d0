import { type SqlEngine, SqlError } from '../platform/sql.ts'
import { Database } from './database.ts'
import type { RecordMaker } from './record.ts'
import { identifier, sql } from './sql.ts'
import { watchChanges } from './sync.ts'

/**
 * A new version of the client may work before the phone has synchronised, without the columns that belong to it. Then the
 * statement that needs one adds it to the tables whose records have it.
 */
export function withNewColumns(engine: SqlEngine, records: () => Promise<RecordMaker>): SqlEngine {
  const db = new Database(engine)

  /** False when no table lacks it. */
  async function add(column: string): Promise<boolean> {
    const make = await records()
    const tables = await db.rows(sql`select distinct tablename as name, classname as record from fw_sync_details entry
      where exists (select 1 from pragma_table_info(entry.tablename))
        and not exists (select 1 from pragma_table_info(entry.tablename) known where lower(known.name) = ${column})`)
    const lacking = tables.filter(({ record }) =>
      make(String(record))?.columnList.some(name => name.toLowerCase() === column),
    )
    await db.write(lacking.map(({ name }) => sql`alter table ${identifier(name)} add column ${identifier(column)}`))
    if (lacking.length) await watchChanges(db)
    return lacking.length > 0
  }

  async function run<T>(work: () => Promise<T>): Promise<T> {
    try {
      return await work()
    } catch (error) {
      const message = error instanceof SqlError ? error.message : ''
      const [, column] = /column(?: named|:) (?:\w+\.)?(\w+)/.exec(message) ?? []
      if (!column || !(await add(column.toLowerCase()))) throw error
      return run(work)
    }
  }

  return {
    query: statement => run(() => engine.query(statement)),
    run: statements => run(() => engine.run(statements)),
    close: () => engine.close(),
  }
}
