import { once } from 'node:events'
import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, test, vi } from 'vitest'
import { writeFile } from './files.ts'
import { transfer } from './transfer.ts'

vi.mock('./files.ts', () => ({
  files: { read: async () => new Blob([new Uint8Array(3_000_000)]) },
  writeFile: vi.fn(async () => {}),
}))

test.each([
  ['brands/slide.png', 'text/html; charset=utf-8', { ok: false, error: 'NO_CONNECTIVITY' }],
  ['brands/slide.png', 'image/png', { ok: true, path: 'brands/slide.png' }],
  ['brands/index.html', 'text/html', { ok: true, path: 'brands/index.html' }],
])('%s that comes as %s', async (path, type, answer) => {
  vi.stubGlobal(
    'fetch',
    async () => new Response('<p>Please log in to this network.', { headers: { 'content-type': type } }),
  )
  expect(await transfer.download('http://server/file', path)).toEqual(answer)
  vi.unstubAllGlobals()
})

test('a file for which the phone has no room leaves its line to other requests', { timeout: 10_000 }, async () => {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const asked = once(server, 'request')
  const { port } = server.address() as AddressInfo
  vi.mocked(writeFile).mockRejectedValueOnce(new DOMException('', 'QuotaExceededError'))
  const answer = transfer.download(`http://127.0.0.1:${port}/film.mp4`, 'film.mp4')
  const [, response]: [unknown, ServerResponse] = (await asked) as never
  const closed = once(response, 'close')
  response.writeHead(200, { 'content-type': 'video/mp4' }).write('The first part')
  expect(await answer).toEqual({ ok: false, error: 'QuotaExceededError' })
  await closed
  server.close()
})

test('a photo that the phone has taken over to send at once has the time that a slow line needs', async () => {
  vi.useFakeTimers()
  const aborted = vi.fn()
  class Sending {
    upload = {}
    status = 0
    onloadend = (): void => {}
    open(): void {}
    send(): void {}
    abort(): void {
      aborted()
      this.onloadend()
    }
  }
  vi.stubGlobal('XMLHttpRequest', Sending)
  const answer = transfer.upload('photo.jpg', 'http://server/fileUpload', { name: 'photo.jpg' })
  await vi.advanceTimersByTimeAsync(5 * 60_000)
  expect(aborted).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(await answer).toEqual({ ok: false, error: 'NO_CONNECTIVITY' })

  // Its user doesn't have to wait for that.
  const line = new AbortController()
  const second = transfer.upload('photo.jpg', 'http://server/fileUpload', { name: 'photo.jpg', signal: line.signal })
  await vi.advanceTimersByTimeAsync(1000)
  line.abort()
  expect(await second).toEqual({ ok: false, error: 'NO_CONNECTIVITY' })
  vi.unstubAllGlobals()
  vi.useRealTimers()
})
