import type { SqlValue, Statement } from '../platform/sql.ts'
import { earliestOf, halfDay, quarterHour } from './dates.ts'
import { Decimal } from './decimal.ts'

export type Bindable = string | number | bigint | boolean | Date | Decimal | null | undefined

/** SQL text whose values are bound, never part of the text. */
export class Sql implements Statement {
  readonly text: string
  readonly values: SqlValue[]
  constructor(text: string, values: SqlValue[] = []) {
    this.text = text
    this.values = values
  }
}

/** Values are bound, lists expand (an empty one matches nothing), nested statements are taken over. */
export function sql(strings: TemplateStringsArray, ...parts: (Bindable | Sql | readonly Bindable[])[]): Sql {
  let text = strings[0] ?? ''
  const values: SqlValue[] = []
  for (const [i, part] of parts.entries()) {
    if (part instanceof Sql) {
      text += part.text
      values.push(...part.values)
    } else if (Array.isArray(part)) {
      text += part.map(() => '?').join(',')
      values.push(...part.map(toSqlValue))
    } else {
      text += '?'
      values.push(toSqlValue(part as Bindable))
    }
    text += strings[i + 1] ?? ''
  }
  return new Sql(text, values)
}

/** Joins conditions or column lists. */
export function join(parts: readonly Sql[], between: string): Sql {
  return new Sql(
    parts.map(p => p.text).join(between),
    parts.flatMap(p => p.values),
  )
}

/** Dates are stored as epoch milliseconds, decimals and switches as their text. */
export function toSqlValue(value: unknown): SqlValue {
  if (value === null || value === undefined) return null
  if (value instanceof Date) return value.getTime()
  if (typeof value === 'boolean' || value instanceof Decimal) return String(value)
  if (typeof value === 'bigint')
    return value >= BigInt(Number.MIN_SAFE_INTEGER) && value <= BigInt(Number.MAX_SAFE_INTEGER)
      ? Number(value)
      : String(value)
  return typeof value === 'string' || typeof value === 'number' ? value : String(value)
}

export const isIdentifier = (name: unknown): name is string => typeof name === 'string' && /^[A-Za-z_]\w*$/.test(name)

/** The name of a table or column from outside; throws unless it is a plain identifier. */
export function identifier(name: unknown): Sql {
  if (!isIdentifier(name)) throw new RangeError(`"${name}" is no name of a table or column`)
  return new Sql(name)
}

/** The column's day is the given one or later. What was stored as a moment is compared with the time of day, too. */
export function since(column: string, first: Date): Sql {
  const name = new Sql(column)
  return sql`(${name} >= ${earliestOf(first)} and (${name} >= ${first} or ${name} % ${quarterHour} = 0))`
}

/** The column's day is the given one or earlier. */
export function until(column: string, last: Date): Sql {
  const name = new Sql(column)
  const end = new Date(last.getFullYear(), last.getMonth(), last.getDate() + 1)
  return sql`(${name} < ${end} and (${name} < ${earliestOf(end)} or ${name} % ${quarterHour} <> 0))`
}

/** What lasts from one column's day to another's, or without an end, touches the days. */
export const inForce = (begin: string, end: string, first: Date, last = first): Sql =>
  sql`(${until(begin, last)} and (${new Sql(end)} is null or ${since(end, first)}))`

/** The row is valid on the day: begun, and not ended or without an end. */
export const validOn = (alias: string, day: Date): Sql => inForce(`${alias}.startdate`, `${alias}.enddate`, day)

/** The column's day as a text with year, month and day: to count, group and compare by. */
export const dayText = (column: string): Sql =>
  new Sql(`date((${column} + iif(${column} % ${quarterHour}, 0, ${halfDay})) / 1000.0, 'unixepoch', 'localtime')`)

/** Two columns are of the same day. The span lets an index find the few rows that can be. */
export const sameDay = (column: string, other: string): Sql =>
  sql`(${new Sql(column)} between ${new Sql(other)} - ${4 * halfDay} and ${new Sql(other)} + ${4 * halfDay}
    and ${dayText(column)} = ${dayText(other)})`
