import type { SqlValue } from '../platform/sql.ts'
import type { Row } from './database.ts'
import type { BusinessData } from './record.ts'
import { identifier, join, Sql, sql, toSqlValue } from './sql.ts'

// Statements that are made of records, and what records note of their changes.

/** All that the record holds, by names in small letters. */
export const valuesOf = (record: BusinessData): Row =>
  Object.fromEntries([...record.propertyMap].map(([key, value]) => [key.toLowerCase(), toSqlValue(value)]))

function columnValues(record: BusinessData): [string, SqlValue][] {
  const columns = new Set(record.columnList)
  return [...record.propertyMap].flatMap(([key, value]): [string, SqlValue][] =>
    columns.has(key) ? [[key, toSqlValue(value)]] : [],
  )
}

/** Stores the record's column values; an existing row of the same key is replaced unless it is to be kept. */
export function insert(table: string, record: BusinessData, existing: 'replace' | 'ignore' = 'replace'): Sql {
  const entries = columnValues(record)
  const columns = new Sql(entries.map(([name]) => identifier(name).text).join())
  const values = entries.map(([, value]) => value)
  return sql`insert or ${new Sql(existing)} into ${identifier(table)}(${columns}) values(${values})`
}

/**
 * For `set`: stamps a change for the next upload. It counts as newer than all that is known of the row, also after a clock
 * that ran ahead, or within one moment. What was a draft's counts as made now.
 */
export const changed = (now: Date | number = new Date()): Sql =>
  sql`createdon = ifnull(createdon, ${now}),
    lastmodifiedon = max(${now}, ifnull(lastmodifiedon, 0) + 1, ifnull(createdon, 0) + 1)`

/** For `set`: a draft's change, which waits on the phone until the row is stamped, and can be undone until then. */
export const drafted = new Sql('createdon = createdon')

/**
 * Notes in the record, as uploads do, which columns its user has changed and what they held: `update` then leaves the others
 * to whoever has changed them meanwhile.
 */
export function noteChanges<R extends BusinessData>(record: R, before: BusinessData): R {
  const held = (row: BusinessData, key: string): SqlValue => toSqlValue(row.getPropertyValue(key))
  const changes = record.columnList.filter(key => held(record, key) !== held(before, key))
  const noted = Object.fromEntries(changes.map(key => [key.toLowerCase(), held(before, key)]))
  return record.setPropertyValue('SYNC_BEFORE', JSON.stringify(noted))
}

/** Whether the record says that its user has changed nothing. */
export const isUnchanged = (record: BusinessData): boolean => record.getPropertyValue('SYNC_BEFORE') === '{}'

/** The columns that the record notes as changed, with what they held; undefined where it notes nothing. */
export function notedChanges(record: BusinessData): Record<string, SqlValue> | undefined {
  const noted = record.getPropertyValue('SYNC_BEFORE')
  return noted === undefined ? undefined : JSON.parse(String(noted))
}

/** What a column held before the changes that the record notes. */
export function heldBefore(record: BusinessData, key: string): unknown {
  const changes = notedChanges(record) ?? {}
  const column = key.toLowerCase()
  return column in changes ? (changes[column] ?? undefined) : record.getPropertyValue(key)
}

/** The column values that the record is to change. */
function changedValues(record: BusinessData): [string, SqlValue][] {
  const changes = notedChanges(record)
  if (!changes) return columnValues(record)
  return record.columnList.flatMap((key): [string, SqlValue][] =>
    key.toLowerCase() in changes || (key.startsWith('lastModified') && record.propertyMap.has(key))
      ? [[key, toSqlValue(record.getPropertyValue(key))]]
      : [],
  )
}

/**
 * Writes the record's column values into the row that its key property names and stamps the change for the next upload,
 * unless the record says "NOT_TO_SYNC": "draft" marks a draft's change. When the row was made stays as it is.
 */
export function update(table: string, record: BusinessData, key: string): Sql {
  const value = record.getPropertyValue(key)
  if (value === undefined) throw new RangeError(`no ${key} for an update of ${table}`)
  return updateWhere(table, record, sql`${identifier(key)} = ${toSqlValue(value)}`, key)
}

/** The same for the rows that a condition names. */
export function updateWhere(table: string, record: BusinessData, which: Sql, key = ''): Sql {
  const unsent = record.getPropertyValue('NOT_TO_SYNC')
  const stamped = unsent === undefined
  if (stamped) record.lastModifiedOn = new Date()
  const sets = changedValues(record)
    .filter(e => e[0] !== key && e[0] !== 'createdOn')
    .map(([name, value]) =>
      stamped && name === 'lastModifiedOn' ? changed(Number(value)) : sql`${identifier(name)} = ${value}`,
    )
  if (unsent === 'draft') sets.push(drafted)
  // Servers expect `verifiedby` to be set so by each update.
  return sql`update ${identifier(table)} set ${join([...sets, new Sql('verifiedby = changes()')], ', ')} where ${which}`
}

/** Rows that equal every column value the example has. */
export function byExample(table: string, example: BusinessData): Sql {
  const tests = columnValues(example).map(([name, value]) => sql`${identifier(name)} = ${value}`)
  return sql`select * from ${identifier(table)} where ${join([sql`true`, ...tests], ' and ')}`
}
