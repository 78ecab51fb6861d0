import type { Database } from '../framework/database.ts'

const cache = new WeakMap<Database, Map<string, Promise<unknown>>>()

/** What services read again and again, loaded once for each database until `forgetCached`. A failed load is repeated. */
export function cached<T>(db: Database, key: string, load: () => Promise<T>): Promise<T> {
  const answers = cache.get(db) ?? new Map<string, Promise<unknown>>()
  cache.set(db, answers)
  let answer = answers.get(key) as Promise<T> | undefined
  if (!answer) {
    answer = load()
    answers.set(key, answer)
    answer.catch(() => answers.delete(key))
  }
  return answer
}

/** Called when the database's settings or people may have changed: after a download, or an upload to the server. */
export function forgetCached(db: Database): void {
  cache.delete(db)
}
