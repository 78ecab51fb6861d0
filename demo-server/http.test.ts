/*
 * Sends real HTTP requests to the demo server's handler and checks mostly the status codes that
 * come back. The setup fills a database file in a temporary folder, closes it, and opens the
 * handler on the same file, so the sessions and the receipt row must be written before that. One
 * test leaves HTTP aside and calls the file storage directly, because there the returned path
 * matters.
 */
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { sql } from '../src/framework/sql.ts'
import { storeServerFile } from './files.ts'
import { openHandler } from './http.ts'
import { startServer } from './server.ts'
import { openSession } from './sessions.ts'

let address: string
const sessions = new Map<string, string>()
let close: () => Promise<unknown>

beforeAll(async () => {
  const folder = await mkdtemp(join(tmpdir(), 'http-'))
  const file = join(folder, 'test.db')
  const firm = await startServer(file, ['people'])
  for (const user of ['asha', 'ravi', 'meera']) sessions.set(user, await openSession(firm.db, user))
  await firm.db.write([
    sql`insert into sfa_expense_dailyclaimsmaster_document(id, employeecode, filepath, filename)
      values('1', 'E2', 'umbrix/CustomerImages/', 'Expense1.jpg')`,
  ])
  await firm.close()
  const handler = await openHandler(file)
  // A path that the handler doesn't know reaches the last argument, which ends the response so
  // that the request can't hang.
  const server = createServer((request, response) => handler.handle(request, response, () => response.end()))
  // Port 0 lets the system choose a free port, which can be read only once the server is
  // listening.
  server.listen(0, '127.0.0.1')
  await once(server, 'listening')
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  close = async () => {
    server.close()
    await handler.close()
    await rm(folder, { recursive: true })
  }
})
afterAll(() => close())

/**
 * Without a user the cookie reads session=undefined: that has the form of a session but belongs to
 * nobody, so guarded paths answer 401.
 */
const ask = async (path: string, user = '', init: RequestInit = {}): Promise<number> => {
  // Each on a line of its own: the server hangs up on who sends without end, which would hit the next one.
  const headers = { Cookie: `session=${sessions.get(user)}`, Connection: 'close' }
  return (await fetch(address + path, { ...init, headers })).status
}

test('a receipt is fetched and replaced by its owner and those above only', async () => {
  const receipt = '/sfa/sfa/edetailingDownload?fileLocation=umbrix/CustomerImages/&fileName=Expense1.jpg'
  // Only the receipt's row exists, no file was stored for it: 404 therefore shows that the user
  // got past the check of rights, 403 that the check stopped the request.
  const codes = ['', 'asha', 'ravi', 'meera'].map(user => ask(receipt, user))
  expect(await Promise.all(codes)).toEqual([401, 403, 404, 404])
  const body = new FormData()
  for (const [key, value] of Object.entries({ uploadtype: 'umbrix', fileName: 'Expense1.jpg' })) body.append(key, value)
  body.append('file', new Blob(['x']), 'x')
  expect(await ask('/sfa/sfa/fileUpload', 'asha', { method: 'POST', body })).toBe(403)
})

test('no photo takes the place of another, and one that is sent again stands once', async () => {
  const tenant = `test-${Date.now()}`
  const send = async (text: string): Promise<string> => {
    const form = new FormData()
    for (const [key, value] of Object.entries({ uploadtype: tenant, fileName: 'Customer1.jpg' }))
      form.append(key, value)
    form.append('file', new Blob([text]), 'x')
    return (await storeServerFile(form, async () => true)).text()
  }
  const folder = `${tenant}/CustomerImages`
  const paths = [await send('first'), await send('second'), await send('first'), await send('second')]
  // The files go before the comparison, so that a failing one leaves no folder behind.
  await rm(`demo-files/${tenant}`, { recursive: true })
  const first = `${folder}/Customer1.jpg`
  const second = `${folder}/Customer1-2.jpg`
  // Another content under a taken name gets the suffix -2, while a content sent again gets the
  // path it already has.
  expect(paths).toEqual([first, second, first, second])
})

test('a request that nobody can read, has no end, leads out of the files or names none is refused', async () => {
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  const post = (body: string | Uint8Array<ArrayBuffer>) => ask('/sfa/rest/execute', '', { method: 'POST', body })
  // These 101,000,000 bytes exceed the handler's limit of 100,000,000. The connection may break
  // before a status arrives, so a failed fetch counts as a refusal, too.
  const endless = await post(new Uint8Array(101_000_000)).catch(() => 400)
  const outside = ask('/sfa/sfa/edetailingDownload?fileLocation=../..&fileName=demo.db', 'ravi')
  const body = new FormData()
  body.append('uploadtype', `test-${Date.now()}`)
  body.append('fileName', '')
  body.append('file', new Blob(['x']), 'x')
  const nameless = ask('/sfa/sfa/fileUpload', 'asha', { method: 'POST', body })
  expect([await post('{'), endless, await outside, await nameless]).toEqual([400, 400, 400, 400])
  quiet.mockRestore()
})
