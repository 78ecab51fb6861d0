import { expect, test } from 'vitest'
import { FrameworkContext } from '../src/framework/context.ts'
import { Database } from '../src/framework/database.ts'
import { date, integer, record, text } from '../src/framework/record.ts'
import { CommonSyncData, SyncDetails } from '../src/framework/records/sync.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { Sql } from '../src/framework/sql.ts'
import { synchroniseWith } from '../src/framework/sync-run.ts'
import { readAnswer, writeAnswer } from '../src/framework/wire.ts'
import { openSqlite } from '../src/platform/sqlite-client.ts'

const names = ['name', 'speciality', 'city', 'territory', 'status', 'state', 'price', 'remarks'] as const
const texts = Object.fromEntries(names.map(name => [name, text])) as Record<(typeof names)[number], typeof text>
class Row extends record('bench.Customer', { id: text, ...texts, visits: integer, startDate: date, endDate: date }) {}

const all = 100_000
const page = 5000
const rowAt = (i: number): Row => {
  const values = Object.fromEntries(names.map(name => [name, `${name} ${i % 50}`]))
  return new Row().with({ id: `D${i}`, visits: i, startDate: new Date(i), endDate: new Date(4e12), ...values })
}

/** The answers of a server, page by page. */
function answers(): string[] {
  return Array.from({ length: all / page }, (_, i) => {
    const from = i * page
    const entry = { name: 'customer', tableName: 'customer', hashmapKey: 'ROWS', lastServerSyncTime: new Date(from) }
    const answer = new FrameworkContext()
      .addOutputListData('SYNC_DOWNLOAD_DETAILS', [new SyncDetails().with(entry)])
      .addOutputListData(
        'ROWS',
        Array.from({ length: page }, (_, n) => rowAt(from + n)),
      )
      .addInputData('COMMON_SYNC_DATA', new CommonSyncData().with({ remaining: all - from - page }))
    return writeAnswer(answer)
  })
}

async function openPhone(name: string): Promise<Database> {
  const db = new Database(await openSqlite(name))
  const tables = [Row, SyncDetails].map(({ shape }) => {
    const columns = shape.columns.map(key => `${key} ${shape.byKey.get(key)?.kind === 'text' ? 'text' : 'integer'}`)
    return `(${columns}, primary key(${shape.columns[0]}))`
  })
  await db.write([new Sql(`create table customer${tables[0]}`), new Sql(`create table fw_sync_details${tables[1]}`)])
  return db
}

test('first download', async () => {
  const pages = answers()
  const make = (name: string) =>
    name === SyncDetails.wireName ? new SyncDetails() : name === CommonSyncData.wireName ? new CommonSyncData() : null
  const db = await openPhone('download-bench')
  const begun = performance.now()
  const answer = await synchroniseWith(
    {
      db,
      make,
      services: new ServiceRegistry(),
      header: {},
      async send(request) {
        await new Promise(resolve => setTimeout(resolve))
        readAnswer(pages.shift() ?? '', request, make)
        return request
      },
    },
    () => {},
  )
  const ours = performance.now() - begun
  expect([answer.code, await db.value(new Sql('select count(*) from customer'))]).toEqual(['00000', all])

  const bare = await openPhone('download-bench-bare')
  const columns = Row.shape.columns.slice(0, 12)
  const rows = Array.from({ length: all }, (_, i) => {
    const row = rowAt(i)
    return columns.map(key => (row.propertyMap.get(key) instanceof Date ? i : String(row.propertyMap.get(key))))
  })
  const start = performance.now()
  const text = `insert into customer (${columns}) select ${columns.map((_, i) => `value ->> ${i}`)} from json_each(?)`
  for (let i = 0; i < all; i += page)
    await bare.engine.run([{ text, values: [JSON.stringify(rows.slice(i, i + page))] }])
  const its = performance.now() - start
  console.log(
    `First download of 100,000 rows of 12 columns, with the reading of its answers: ${ours.toFixed(0)} ms, bare worker ` +
      `${its.toFixed(0)} ms: ${(ours / its).toFixed(2)} times, limit 1.5`,
  )
  expect(ours / its).toBeLessThanOrEqual(1.5)
})
