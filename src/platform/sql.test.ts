import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { SqlValue } from './sql.ts'
import { openSqlite } from './sqlite-node.ts'

const s = (text: string, ...values: SqlValue[]) => ({ text, values })

test('rows come as they were stored, in the order asked for', async () => {
  const db = await openSqlite()
  await db.run([s('create table t (id integer primary key, a, b)')])
  const stored: SqlValue[][] = [
    [1, 'it\'s "quoted"\n\\ \u00e9\u{1f600}', null],
    [2, 0.1, 1e-300],
    [3, '', -5],
    [4, '007', '1,1234567890123456789,'],
  ]
  await db.run(stored.map(row => s('insert into t values (?, ?, ?)', ...row)))
  const read = await db.query(s('select * from t -- all\n order by id desc;'))
  expect(read).toEqual({ columns: ['id', 'a', 'b'], rows: stored.toReversed() })

  const cases: [string, SqlValue[], SqlValue[][]][] = [
    ['select id, id, a as id from t where id = ?', [3], [[3, 3, '']]],
    ['with x as (select 1 as n union all select 2) select n from x where n > ?1', [1], [[2]]],
    ["select json_object('k', id) from t where id = 1", [], [['{"k":1}']]],
    ['select a from t where 0', [], []],
    ['pragma user_version', [], [[0]]],
    ['insert into t (a) values (?) returning id', ['new'], [[5]]],
  ]
  for (const [text, values, rows] of cases) expect((await db.query(s(text, ...values))).rows, text).toEqual(rows)
})

test('integers keep digits that a number cannot hold', async () => {
  const db = await openSqlite()
  const big = 2n ** 63n - 1n
  await db.run([s('create table t (id integer)'), s('insert into t values (?), (?), (?)', big, -big, 2 ** 53 - 1)])
  const { rows } = await db.query(s('select id, typeof(id) from t order by id desc'))
  expect(rows).toEqual([
    [String(big), 'integer'],
    [2 ** 53 - 1, 'integer'],
    [String(-big), 'integer'],
  ])
})

test('statements run together or not at all', async () => {
  const db = await openSqlite()
  const counts = await db.run([
    s('create table t (id integer primary key, name text); create table u (id)'),
    s('insert into t values (?, ?), (2, null)', 1, 'one'),
    s('update t set name = ?', 'same'),
    s('delete from t where id > ?', 5),
  ])
  expect(counts).toEqual([0, 2, 2, 0])

  const failure = { code: 'SQLITE_CONSTRAINT_PRIMARYKEY', message: 'UNIQUE constraint failed: t.id' }
  await expect(db.run([s('delete from t where id = 2'), s('insert into t values (1, 2)')])).rejects.toMatchObject(
    failure,
  )
  expect((await db.query(s('select name from t order by id'))).rows).toEqual([['same'], ['same']])
})

test('a database with a file is there again', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'sql-'))
  const file = join(folder, 'firm.db')
  const first = await openSqlite(file)
  await first.run([s('create table t (id)'), s('insert into t values (7)')])
  await first.close()
  const second = await openSqlite(file)
  await second.run([s('insert into t values (8)')])
  await second.close()
  const third = await openSqlite(file)
  expect((await third.query(s('select count(*), max(id) from t'))).rows).toEqual([[2, 8]])
  await third.close()
  rmSync(folder, { recursive: true })
})
