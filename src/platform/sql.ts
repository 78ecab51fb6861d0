export type SqlValue = string | number | bigint | null

/** One statement with its bound values. */
export interface Statement {
  text: string
  values: SqlValue[]
}

export interface ResultRows {
  columns: string[]
  rows: SqlValue[][]
}

/**
 * A failed statement: SQLite's own code name (such as SQLITE_FULL), OPEN_ELSEWHERE when another tab holds the database, or
 * FORBIDDEN_BY_POLICY when the web server's rules keep it from starting.
 */
export class SqlError extends Error {
  readonly code: string
  constructor(code: string, message: string) {
    super(message)
    this.name = 'SqlError'
    this.code = code
  }
}

/** The phone's local database. Everything runs in the order in which it is asked for. */
export interface SqlEngine {
  query(statement: Statement): Promise<ResultRows>
  /** Runs the statements in one transaction: all of them, or none. Answers the number of rows each one changed. */
  run(statements: Statement[]): Promise<number[]>
  close(): Promise<void>
}
