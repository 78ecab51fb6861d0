import type { Database } from '../src/framework/database.ts'
import { formatDate } from '../src/framework/dates.ts'
import { type Bindable, Sql, sql, toSqlValue } from '../src/framework/sql.ts'
import type { SqlValue } from '../src/platform/sql.ts'
import { uploadEntries } from './operations/sync.ts'
import { storeRows } from './rows.ts'
import { columnsOf, type TableName, tables, words } from './tables.ts'

/** Rows by table; values by property or column name, in any letter case. */
export type DemoRows = { [K in TableName]?: Record<string, Bindable>[] }

/**
 * What a file in data/ exports as `rows`: its part of the demo firm, as of today. A row without its key gets one from the
 * file's name and its place in the list, so that new rows belong at the end. Rows that each month needs anew carry the
 * month in a key of their own.
 */
export type Area = (today: Date) => DemoRows | Promise<DemoRows>

const areas = import.meta.glob<Area>('./data/*.ts', { eager: true, import: 'rows' })

/** Fills a new database, and brings an old one the rows of a month that has begun since. Nothing that exists is changed. */
export async function plantRows(db: Database, now: Date): Promise<void> {
  const entries = uploadEntries().map(entry => Object.fromEntries(entry.propertyMap) as Record<string, Bindable>)
  await plant(db, { fw_sync_details: entries }, now)
  const month = formatDate(now, 'yyyy-MM')
  await db.write([sql`create table if not exists server_planted(month text primary key)`])
  if ((await db.value(sql`select 1 from server_planted where month = ${month}`)) !== null) return
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate())
  for (const [file, rows] of Object.entries(areas))
    await plant(db, await rows(today), today, /(\w+)\.ts$/.exec(file)?.[1])
  await db.write([sql`insert into server_planted values(${month})`])
}

async function plant(db: Database, all: DemoRows, created: Date, area = ''): Promise<void> {
  const number = [...area].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 2_000_003, 0) * 1000
  for (const [name, rows = []] of Object.entries(all) as [TableName, Record<string, Bindable>[]][]) {
    const columns = columnsOf(tables[name])
    const key = words(tables[name].key)
    const { rows: known } = await db.engine.query(new Sql(`select ${key} from ${name}`))
    const existing = new Set(known.map(row => row.join('|')))
    const made = rows.map((row, i) => {
      const values = new Map<string, SqlValue>([
        ['createdon', created.getTime()],
        ['entityid', 'umbrix'],
      ])
      for (const [property, value] of Object.entries(row)) {
        const column = property.toLowerCase()
        if (!columns.has(column)) throw new RangeError(`${name} has no column for "${property}"`)
        values.set(column, toSqlValue(value))
      }
      const [only = ''] = key
      if (key.length === 1 && !values.has(only))
        values.set(only, columns.get(only) === 'integer' ? number + i + 1 : `${area}-${i + 1}`)
      return values
    })
    await db.write(
      storeRows(
        name,
        made.filter(row => !existing.has(key.map(k => row.get(k)).join('|'))),
      ),
    )
  }
}
