import { expect, test, vi } from 'vitest'
import { transfer } from './transfer.ts'

vi.mock('./files.ts', () => ({ files: {}, writeFile: async () => {} }))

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
