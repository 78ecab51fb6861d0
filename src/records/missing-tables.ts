import { Database } from '../framework/database.ts'
import { watchChanges } from '../framework/sync.ts'
import { readColumns } from '../framework/sync-notes.ts'
import { type SqlEngine, SqlError } from '../platform/sql.ts'
import type { Table } from './tables.ts'

/**
 * The firm's server makes the phone's tables, but may not know all that the client needs, or not yet those of a new version.
 * So when a statement fails for want of a table or column, all that are missing are made from their records, and it runs
 * again.
 */
export function withMissingTables(engine: SqlEngine): SqlEngine {
  const db = new Database(engine)
  let making = Promise.resolve()

  async function make(): Promise<void> {
    const existing = await readColumns(db)
    const { filledTables, makeTable, tables } = await import('./tables.ts')
    await db.write(Object.entries<Table>(tables).flatMap(([name, table]) => makeTable(name, table, existing.get(name))))
    await watchChanges(db, filledTables)
  }

  async function run<T>(work: () => Promise<T>, isMade = false): Promise<T> {
    try {
      return await work()
    } catch (error) {
      const isMissing = error instanceof SqlError && /no such (table|column)|no column named/.test(error.message)
      if (isMade || !isMissing) throw error
      // One after another: several statements may miss the same.
      making = making.catch(() => {}).then(make)
      await making
      return run(work, true)
    }
  }

  return {
    query: statement => run(() => engine.query(statement)),
    run: statements => run(() => engine.run(statements)),
    close: () => engine.close(),
  }
}
