import { type SqlEngine, SqlError } from './sql.ts'
import { sqlEngine } from './sql-core.ts'
import type { Question } from './sqlite-worker.ts'
import { talkTo } from './worker-line.ts'

/** Deletes the database of this name, whatever is wrong with it, once nobody has it open. */
export const removeSqlite = (name: string): Promise<void> =>
  navigator.locks.request(`database ${name}`, async () => {
    const root = await navigator.storage.getDirectory()
    // A worker that has ended lets go of the lock some moments before its files.
    for (let tries = 100; ; tries--)
      try {
        return await root.removeEntry(`database-${name}`, { recursive: true })
      } catch (error) {
        if (!tries || (error as Error).name !== 'NoModificationAllowedError') throw error
        await new Promise(resolve => setTimeout(resolve, 100))
      }
  })

/** Opens the database of this name on the device, or one in memory under ':memory:'. */
export async function openSqlite(name: string): Promise<SqlEngine> {
  const worker = new Worker(new URL('./sqlite-worker.ts', import.meta.url), { type: 'module' })
  const { ask, end } = talkTo<Question>(worker, (code, message) => new SqlError(code || 'SQLITE_CANTOPEN', message))
  // iPhones keep a page that the user leaves for another, with all that it holds: a new start would find the database open.
  addEventListener('pagehide', ({ persisted }) => {
    if (!persisted) return
    worker.terminate()
    addEventListener('pageshow', () => location.reload())
  })
  try {
    await ask({ operation: 'open', args: [name] })
  } catch (error) {
    end(error as SqlError)
    throw error
  }
  return sqlEngine(
    (operation, ...args) => ask({ operation, args }),
    async () => {
      await ask({ operation: 'close', args: [] })
      end(new SqlError('SQLITE_MISUSE', 'The database is closed.'))
    },
  )
}
