import { expect, test } from 'vitest'
import { openSqlite } from './sqlite-client.ts'

test('the database outlives its owner, one owner at a time', async () => {
  const name = `test-${crypto.randomUUID()}`
  const first = await openSqlite(name)
  await first.run([{ text: 'create table t (id)', values: [] }])
  const stored = first.load('t', ['id'], [[1], [2]], 'keep')
  const read = first.query({ text: 'select count(*) from t', values: [] })
  await expect(openSqlite(name)).rejects.toMatchObject({ code: 'OPEN_ELSEWHERE' })
  await stored
  expect((await read).rows).toEqual([[2]])
  await expect(first.run([{ text: 'insert into u values (1)', values: [] }])).rejects.toMatchObject({
    code: 'SQLITE_ERROR',
    message: 'no such table: u',
  })
  await first.close()
  await expect(first.query({ text: 'select 1', values: [] })).rejects.toThrow('closed')

  const second = await openSqlite(name)
  expect((await second.query({ text: 'select id from t order by id desc', values: [] })).rows).toEqual([[2], [1]])
  await second.close()
})
