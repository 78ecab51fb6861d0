import { type SqlEngine, SqlError } from './sql.ts'
import { sqlEngine } from './sql-core.ts'
import type { Answer, Question } from './sqlite-worker.ts'

/** Opens the database of this name on the device, or one in memory under ':memory:'. */
export async function openSqlite(name: string): Promise<SqlEngine> {
  const worker = new Worker(new URL('./sqlite-worker.ts', import.meta.url), { type: 'module' })
  // The worker answers in the order of the questions.
  const waiting: { resolve: (value: never) => void; reject: (error: SqlError) => void }[] = []
  let ended: SqlError | undefined

  const end = (error: SqlError): void => {
    ended = error
    worker.terminate()
    for (const { reject } of waiting.splice(0)) reject(error)
  }
  worker.onerror = ({ message }) => end(new SqlError('SQLITE_CANTOPEN', message ?? 'The database could not start.'))
  worker.onmessage = ({ data }: MessageEvent<Answer>) => {
    const asked = waiting.shift()
    if ('code' in data) asked?.reject(new SqlError(data.code, data.message))
    else asked?.resolve(data.value as never)
  }
  const ask = <T>(operation: Question['operation'], ...args: unknown[]): Promise<T> =>
    new Promise((resolve, reject) => {
      if (ended) return reject(ended)
      worker.postMessage({ operation, args } satisfies Question)
      waiting.push({ resolve, reject })
    })

  try {
    await ask('open', name)
  } catch (error) {
    end(error as SqlError)
    throw error
  }
  return sqlEngine(ask, async () => {
    await ask('close')
    end(new SqlError('SQLITE_MISUSE', 'The database is closed.'))
  })
}
