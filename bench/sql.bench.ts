import { expect, test } from 'vitest'
import { Database } from '../src/framework/database.ts'
import { integer, record, text } from '../src/framework/record.ts'
import { sql } from '../src/framework/sql.ts'
import { openSqlite } from '../src/platform/sqlite-client.ts'

const keys = Array.from({ length: 12 }, (_, i) => `column${i}`)
const rows = Array.from({ length: 100_000 }, (_, row) => keys.map((key, i) => (i ? `${key} of ${row}` : row)))
class Row extends record('bench.Row', { column0: integer, ...Object.fromEntries(keys.slice(1).map(k => [k, text])) }) {}

const create = `create table t (${keys.join(' text, ')} text)`

async function time(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}
const median = (times: number[]): number => times.sort((a, b) => a - b)[times.length >> 1] ?? 0

async function compare(name: string, limit: number, times: number, ours: () => Promise<unknown>, bare: typeof ours) {
  const all: [number, number][] = []
  for (let i = 0; i < times; i++) all.push([await time(ours), await time(bare)])
  const mine = median(all.map(a => a[0]))
  const its = median(all.map(a => a[1]))
  const figures = `${mine.toFixed(1)} ms, bare worker ${its.toFixed(1)} ms`
  console.log(`${name}: ${figures}: ${(mine / its).toFixed(2)} times, limit ${limit}`)
  expect(mine / its).toBeLessThanOrEqual(limit)
}

test('database', async () => {
  const engine = await openSqlite('bench')
  const db = new Database(engine)
  const worker = new Worker(new URL('./bare-worker.ts', import.meta.url), { type: 'module' })
  const bare = (sql: string, bind?: string[]): Promise<unknown> =>
    new Promise((resolve, reject) => {
      worker.onmessage = event => resolve(event.data)
      worker.onerror = reject
      worker.postMessage({ sql, bind })
    })
  await bare(create)
  await engine.run([{ text: create, values: [] }])

  const json = JSON.stringify(rows)
  const insert = `insert into t select ${keys.map((_, i) => `value->>${i}`).join()} from json_each(?)`
  await compare(
    'Storing 100,000 rows of 12 columns',
    1.5,
    3,
    () => engine.run([{ text: insert, values: [JSON.stringify(rows)] }]),
    () => bare(insert, [json]),
  )
  const array = `select json_group_array(json_array(${keys})) as rows from (select * from t limit 1000)`
  await compare(
    'Reading 1,000 rows into records',
    2,
    30,
    () => db.select(Row, sql`select * from t limit 1000`),
    async () => JSON.parse(((await bare(array)) as { rows: string }[])[0]?.rows ?? ''),
  )
})
