import { Database } from '../framework/database.ts'
import type { BusinessData, RecordClass } from '../framework/record.ts'
import { insert } from '../framework/record-sql.ts'
import { Sql } from '../framework/sql.ts'
import { openSqlite } from '../platform/sqlite-node.ts'

const whole = new Set(['integer', 'long', 'bigInteger', 'date', 'day', 'timestamp'])

/** For tests in Node: a database in memory with these tables, each given by its rows or, when empty, by its class. */
export async function databaseWith(tables: Record<string, RecordClass | readonly BusinessData[]>): Promise<Database> {
  const db = new Database(await openSqlite())
  for (const [table, content] of Object.entries(tables)) {
    const rows = Array.isArray(content) ? content : []
    const { columns, byKey } = ((rows[0]?.constructor ?? content) as RecordClass).shape
    const definitions = columns.map(key => `${key} ${whole.has(byKey.get(key)?.kind ?? '') ? 'integer' : 'text'}`)
    await db.write([new Sql(`create table ${table}(${definitions})`), ...rows.map(row => insert(table, row))])
  }
  return db
}
