import type { SqlEngine, SqlValue } from '../platform/sql.ts'
import { dayOf } from './dates.ts'
import { type BusinessData, type ResolvedProp, shapeOf, valueFromText } from './record.ts'
import type { Sql } from './sql.ts'

export type Row = Record<string, SqlValue>

/** What services reach data through: the phone's own database, or the server's. */
export class Database {
  readonly engine: SqlEngine
  constructor(engine: SqlEngine) {
    this.engine = engine
  }

  /**
   * Rows as records. A column fills the property whose key it equals in any letter case; further keys that the class
   * doesn't have stand in its column list or in `extra`, and arrive in the property map.
   */
  async select<T extends BusinessData>(make: (new () => T) | (() => T), statement: Sql, extra = ''): Promise<T[]> {
    const { columns, rows } = await this.engine.query(statement)
    const create = 'shape' in make ? () => new (make as new () => T)() : (make as () => T)
    const sample = create()
    const { byKey } = shapeOf(sample)
    const known = new Map<string, ResolvedProp | string>()
    for (const key of [...extra.split(' '), ...sample.columnList]) known.set(key.toLowerCase(), key)
    for (const [key, prop] of byKey) known.set(key.toLowerCase(), prop)
    const plan = columns.map(column => known.get(column.toLowerCase()))
    return rows.map(row => {
      const record = create()
      for (let i = 0; i < plan.length; i++) {
        const prop = plan[i]
        const value = row[i]
        if (prop === undefined || value === null || value === undefined) continue
        if (typeof prop === 'string') record.propertyMap.set(prop, value)
        else {
          const typed = fromColumn(value, prop)
          if (typed === undefined) continue
          record.fields[prop.name] = typed
          record.propertyMap.set(prop.key, typed)
        }
      }
      return record
    })
  }

  async first<T extends BusinessData>(
    make: (new () => T) | (() => T),
    statement: Sql,
    extra?: string,
  ): Promise<T | undefined> {
    return (await this.select(make, statement, extra))[0]
  }

  /** Rows as plain objects, for counts and joins that no record stands for. */
  async rows(statement: Sql): Promise<Row[]> {
    const { columns, rows } = await this.engine.query(statement)
    return rows.map(row => Object.fromEntries(columns.map((column, i) => [column, row[i] ?? null])))
  }

  /** The first column of the first row. */
  async value(statement: Sql): Promise<SqlValue> {
    return (await this.engine.query(statement)).rows[0]?.[0] ?? null
  }

  /** One transaction: all of the statements, or none. Answers how many rows each one changed. */
  write(statements: readonly Sql[]): Promise<number[]> {
    return statements.length ? this.engine.run([...statements]) : Promise.resolve([])
  }
}

/** Undefined for a value that doesn't fit its property: one bad cell must not hide a whole list. */
function fromColumn(value: string | number | bigint, { kind }: ResolvedProp): unknown {
  if (kind === 'text') return String(value)
  if (kind === 'integer' && typeof value === 'number') return value
  if (value === '') return undefined
  try {
    const found = valueFromText(String(value), kind)
    return kind === 'day' ? dayOf(found as Date) : found
  } catch {
    return undefined
  }
}
