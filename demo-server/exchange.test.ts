import { readFile } from 'node:fs/promises'
import { afterEach, expect, test, vi } from 'vitest'
import { type Form, startServer } from './server.ts'
import { openSession } from './sessions.ts'

afterEach(() => vi.useRealTimers())

test('the server answers the documented requests as they are documented', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 23) })
  const server = await startServer(undefined, ['people', 'attendance'])
  const session = await openSession(server.db, 'asha')
  const text = (await readFile('docs/server.md', 'utf8')).replaceAll('gOa16uYE…', session)
  const blocks = [...text.matchAll(/```text\n(.*?)```/gs)].map(b => b[1])
  const [asked = '', answered = ''] = blocks
  const [rpc = '', rpcLists = ''] = blocks.slice(-2)
  const answerTo = async (body: string, form: Form) => JSON.parse((await server.answer(body, form)).body)
  expect(await answerTo(asked, 'execute')).toMatchObject(JSON.parse(answered))
  expect((await answerTo(rpc, 'rpc'))[19]).toEqual(JSON.parse(rpcLists))
  await server.close()
})
