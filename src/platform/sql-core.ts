import type { Database, Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { type SqlEngine, SqlError, type SqlValue, type Statement } from './sql.ts'

/**
 * Runs statements where the database is: on phones in a worker, for the server and tests in Node. Arguments and answers
 * are plain, so that they can cross to a worker.
 */
export class SqlCore {
  /** Something was written since the owner last cleared this. */
  written = false
  readonly #sqlite: Sqlite3Static
  readonly #db: Database

  constructor(sqlite: Sqlite3Static, db: Database) {
    this.#sqlite = sqlite
    this.#db = db
  }

  /** All rows as one JSON text: many times faster to build, send and read than a row at a time. */
  query({ text, values }: Statement): { columns: string[]; json: string } {
    const statement = this.#db.prepare(text)
    try {
      const columns = statement.getColumnNames()
      const reads = this.#sqlite.capi.sqlite3_stmt_readonly(statement) !== 0
      if (reads && /^(\s|--.*\n)*(select|with|values)\b/i.test(text)) {
        const names = columns.map((_, i) => `c${i}`).join()
        const json = this.#db.selectValue(
          `with "result rows"(${names}) as (\n${text.replace(/;\s*$/, '')}\n)
           select json_group_array(json_array(${names})) from "result rows"`,
          values.length ? values : undefined,
        ) as string
        // `JSON.parse` would round numbers of so many digits: the rows are read one by one, below.
        if (!/[[,]-?\d{16,}[,\]]/.test(json)) return { columns, json }
      }
      this.written ||= !reads
      if (values.length) statement.bind(values)
      const rows: unknown[] = []
      while (statement.step()) rows.push(statement.get([]))
      return { columns, json: toJson(rows) }
    } finally {
      statement.finalize()
    }
  }

  /** The operation of this name; what fails, fails under SQLite's own code name. */
  perform(operation: Operation, args: unknown[]): unknown {
    try {
      return Reflect.apply(this[operation], this, args)
    } catch (error) {
      const { resultCode, message } = error as { resultCode?: number; message: string }
      const code = resultCode ? this.#sqlite.capi.sqlite3_js_rc_str(resultCode) : undefined
      throw new SqlError(code ?? 'SQLITE_ERROR', message.replace(/^.*sqlite3 result code \d+: /, ''))
    }
  }

  /** All statements in one transaction. Answers how many rows each has changed. */
  run(statements: Statement[]): number[] {
    this.written = true
    this.#db.exec('begin immediate')
    try {
      const counts = statements.map(({ text, values }) => {
        const before = this.#db.changes(true)
        this.#db.exec({ sql: text, bind: values })
        return this.#db.changes(true) === before ? 0 : this.#db.changes()
      })
      this.#db.exec('commit')
      return counts
    } catch (error) {
      // A full disk, for one, has ended the transaction already.
      if (!this.#sqlite.capi.sqlite3_get_autocommit(this.#db)) this.#db.exec('rollback')
      throw error
    }
  }
}

export type Operation = 'query' | 'run'
type Call = <K extends Operation>(operation: K, ...args: Parameters<SqlCore[K]>) => Promise<ReturnType<SqlCore[K]>>

/** The caller's side of a `SqlCore`; `call` reaches it, wherever it runs. */
export function sqlEngine(call: Call, close: () => Promise<void>): SqlEngine {
  return {
    async query(statement) {
      const { columns, json } = await call('query', statement)
      return { columns, rows: JSON.parse(json) }
    },
    run: statements => call('run', statements),
    close,
  }
}

/** Big integers travel as their digits. */
function toJson(rows: unknown[]): string {
  try {
    return JSON.stringify(rows)
  } catch {
    return JSON.stringify(rows, (_, value: SqlValue) => (typeof value === 'bigint' ? String(value) : value))
  }
}
