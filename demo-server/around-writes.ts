import type { AsyncLocalStorage } from 'node:async_hooks'
import type { Database } from '../src/framework/database.ts'
import type { Sql } from '../src/framework/sql.ts'

/**
 * From now on, what is written by work that runs for somebody or something has these statements around it, in its
 * transaction: triggers hear by them for whom it is.
 */
export function aroundWrites(
  { engine }: Database,
  asking: AsyncLocalStorage<string>,
  begin: (asker: string) => Sql,
  end: Sql,
): void {
  const run = engine.run.bind(engine)
  engine.run = async statements => {
    const asker = asking.getStore()
    return asker ? (await run([begin(asker), ...statements, end])).slice(1, -1) : run(statements)
  }
}
