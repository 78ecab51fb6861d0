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

test('the server knows each operation that is documented', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const server = await startServer(undefined, ['people'])
  const sessionID = await openSession(server.db, 'asha')
  const rows = (await readFile('docs/online.md', 'utf8')).split('\n').filter(line => line.startsWith('| '))
  let module = ''
  const unknown: string[] = []
  for (const [, first = ''] of rows.slice(2).map(row => row.split('|'))) {
    const heading = /\*\*(.*)\*\*/.exec(first)?.[1]
    if (heading) module = heading.includes(' ') ? '' : heading
    else {
      const [serviceId, action] = first.split(' / ').map(name => /[\w-]+/.exec(name)?.[0])
      const { body } = await server.answer(
        JSON.stringify({ _header: { sessionID, module, serviceId, action, returnStatus: {} } }),
        'execute',
      )
      if (/doesn't know/.test(body)) unknown.push(first)
    }
  }
  expect(unknown).toEqual([])
  await server.close()
})
