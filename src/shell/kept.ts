import type { Database } from '../framework/database.ts'

const kept = new WeakMap<Database, Map<string, Promise<unknown>>>()

/** What services read again and again, loaded once for each database until `forgetKept`. A failed load isn't kept. */
export function keep<T>(db: Database, key: string, load: () => Promise<T>): Promise<T> {
  const answers = kept.get(db) ?? new Map<string, Promise<unknown>>()
  kept.set(db, answers)
  let answer = answers.get(key) as Promise<T> | undefined
  if (!answer) {
    answer = load()
    answers.set(key, answer)
    answer.catch(() => answers.delete(key))
  }
  return answer
}

/** Called when the database's settings or people may have changed: after a download, or an upload to the server. */
export function forgetKept(db: Database): void {
  kept.delete(db)
}
