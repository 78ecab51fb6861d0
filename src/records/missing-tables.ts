import { Database } from '../framework/database.ts'
import { watchChanges } from '../framework/sync.ts'
import { readColumns } from '../framework/sync-notes.ts'
import { type SqlEngine, SqlError } from '../platform/sql.ts'
import type { Table } from './tables.ts'

/**
 * The firm's server makes the phone's tables, but may not know all that the client needs, or not yet those of a new version.
 * So the statement that fails for want of a table or column makes it from its record, and runs again.
 */
export function withMissingTables(engine: SqlEngine): SqlEngine {
  const db = new Database(engine)
  let making = Promise.resolve()

  /** Makes the table of this name, or adds the column of this name to the tables whose records have it. */
  async function make(missing: string): Promise<void> {
    const existing = await readColumns(db)
    const { addColumn, columnsOf, createTable, filledTables, tables } = await import('./tables.ts')
    const statements = Object.entries<Table>(tables).flatMap(([name, table]) => {
      if (name === missing) return createTable(name, table)
      const lacks = columnsOf(table).has(missing) && existing.get(name)?.includes(missing) === false
      return lacks ? addColumn(name, table, missing) : []
    })
    if (!statements.length) return
    await db.write(statements)
    await watchChanges(db, filledTables)
  }

  async function run<T>(work: () => Promise<T>, lastFault = ''): Promise<T> {
    try {
      return await work()
    } catch (error) {
      const fault = error instanceof SqlError ? error.message : ''
      const [, missing] = /(?:no such table:|no such column:|column named) (?:\w+\.)?(\w+)/.exec(fault) ?? []
      if (!missing || fault === lastFault) throw error
      // One after another: several statements may miss the same.
      making = making.catch(() => {}).then(() => make(missing.toLowerCase()))
      await making
      return run(work, fault)
    }
  }

  return {
    query: statement => run(() => engine.query(statement)),
    run: statements => run(() => engine.run(statements)),
    close: () => engine.close(),
  }
}
