import type { Database, Row } from '../src/framework/database.ts'
import { toStartOfDay } from '../src/framework/dates.ts'
import { getOpenEndDate } from '../src/framework/days.ts'
import { type Bindable, Sql, sql, toSqlValue } from '../src/framework/sql.ts'
import type { SqlValue } from '../src/platform/sql.ts'
import { storeRows } from './rows.ts'
import { uploadEntries } from './sync-entries.ts'
import { columnsOf, type TableName, tables, words } from './tables.ts'

/** Rows by table; values by property or column name, in any letter case. */
export type DemoRows = { [K in TableName]?: Record<string, Bindable>[] }

/**
 * What a file in data/ exports as `rows`: its part of the demo firm, as of today. A row without its key gets one, and is
 * known by the codes and types with which it begins. Rows that each month needs anew carry the month in a key of their own.
 * What happened before today is told to a new firm only; later the users make it themselves.
 */
export type Area = (today: Date, isNew: boolean) => DemoRows | Promise<DemoRows>

const areas = import.meta.glob<Area>('./data/*.ts', { eager: true, import: 'rows' })

/**
 * Fills a new database, and brings an old one what it lacks, such as the plans of a month that has begun since. Nothing
 * that exists is changed, and nothing comes back that somebody deleted. `only` names the files of the areas that are wanted.
 */
export async function plantRows(db: Database, now: Date, only?: readonly string[]): Promise<void> {
  const entries = uploadEntries().map(entry => Object.fromEntries(entry.propertyMap) as Record<string, Bindable>)
  await plant(db, { fw_sync_details: entries }, now)
  const isNew = (await db.value(sql`select 1 from sec_user`)) === null
  const today = toStartOfDay(now)
  for (const [path, rows] of Object.entries(areas)) {
    const area = /(\w+)\.ts$/.exec(path)?.[1] ?? ''
    if (!only || only.includes(area)) await plant(db, await rows(today, isNew), today, area)
  }
}

/** The dates between which a row is valid; one that names none always is. */
const periods = [
  ['startdate', 'enddate'],
  ['validfrom', 'validto'],
  ['effectivedate', 'enddate'],
  ['effectivefrom', 'effectiveto'],
] as const
const begin = new Date(2020, 0, 1).getTime()
const end = getOpenEndDate().getTime()

const naming = /(code|(?<!email)id|key|module|domain|type|version|state|anniversary|imageto)$/

/** The columns that tell a row without a key from others. */
function namesOf(row: Record<string, Bindable>): string[] {
  const columns = Object.keys(row).map(property => property.toLowerCase())
  const end = columns.findIndex(column => !naming.test(column))
  if (!end) throw new RangeError(`Nothing names the row that begins with "${columns[0]}"`)
  return end < 0 ? columns : columns.slice(0, end)
}

async function plant(db: Database, all: DemoRows, created: Date, area = ''): Promise<void> {
  const number = [...area].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 2_000_003, 0) * 1000
  for (const [name, rows = []] of Object.entries(all) as [TableName, Record<string, Bindable>[]][]) {
    const columns = columnsOf(tables[name])
    const key = words(tables[name].key)
    const [only = ''] = key
    const isText = [...tables[name].rows.shape.byKey.values()].some(
      prop => prop.kind === 'text' && prop.key.toLowerCase() === only,
    )
    const stored = await db.rows(sql`select * from ${new Sql(name)}`)
    const deleted = await db.rows(sql`select uniqueidvalue as id from fw_sync_delete_log where tablename = ${name}`)
    const taken = new Set(stored.map(row => key.map(column => row[column]).join('|')))
    const gone = new Set(deleted.map(({ id }) => String(id)))
    const made = rows.flatMap((row, i) => {
      const values: Row = { createdon: created.getTime(), entityid: 'umbrix' }
      for (const [from, to] of periods)
        if (columns.has(from) && columns.has(to)) Object.assign(values, { [from]: begin, [to]: end })
      for (const [property, value] of Object.entries(row)) {
        const column = property.toLowerCase()
        if (!columns.has(column)) throw new RangeError(`${name} has no column for "${property}"`)
        values[column] = toSqlValue(value)
      }
      if (key.length === 1 && !(only in values)) {
        const names = namesOf(row)
        if (stored.some(known => names.every(name => `${known[name]}` === `${values[name]}`))) return []
        const idOf = (n: number): SqlValue => (isText ? `${area}-${n}` : number + n)
        let n = i + 1
        while (taken.has(String(idOf(n)))) n += rows.length
        values[only] = idOf(n)
      }
      const id = key.map(column => values[column]).join('|')
      return taken.has(id) || gone.has(id) ? [] : [values]
    })
    await db.write(storeRows(name, made))
  }
}
