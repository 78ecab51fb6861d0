import { expect, test, vi } from 'vitest'
import { FrameworkContext } from '../framework/context.ts'
import { startClient } from '../framework/execute.ts'
import { ServiceRegistry } from '../framework/services.ts'
import { writeAnswer } from '../framework/wire.ts'
import { pathNames } from '../platform/files.ts'
import type { Platform, TransferAnswer } from '../platform/index.ts'
import { downloadFile, findDownloaded, uploadFile } from './file-transfer.ts'
import { phone, setPhone } from './phone.ts'

const stored = new Map<string, number>()
let answer: TransferAnswer = { ok: true, path: '' }
const asked: string[] = []

setPhone({
  files: {
    find: async (path: string) => {
      const size = stored.get(pathNames(path).join('/'))
      return size === undefined ? undefined : { path, size }
    },
  },
  transfer: {
    download: async (address: string, path: string) => {
      if (!answer.ok) return answer
      asked.push(address)
      stored.set(path, 10)
      return { ok: true, path }
    },
    upload: async () => answer,
  },
} as unknown as Platform)

test("two brands' files of one name lie side by side; names that leave the folder find nothing", async () => {
  const first = await downloadFile('a&b.png', '/brands/cardio/')
  expect(asked).toEqual(['edetailingDownload?fileName=a%26b.png&fileLocation=%2Fbrands%2Fcardio%2F&uploadtype='])
  expect(await findDownloaded('a&b.png', '/brands/cardio/')).toEqual({ path: first, size: 10 })
  expect(await findDownloaded('a&b.png', 'brands/neuro')).toBeNull()
  expect(await findDownloaded('../../secret', 'brands')).toBeNull()
})

test("an upload answers the server's path, and null when it didn't arrive", async () => {
  answer = { ok: true, path: 'pictures/1.jpg', answer: '/images/Customer1.jpg' }
  expect(await uploadFile('pictures/1.jpg', 'Customer1.jpg')).toBe('/images/Customer1.jpg')
  const page = {
    ok: true,
    path: 'pictures/1.jpg',
    answer: '<!doctype html>\n<p>Please log in to this network.</p>',
  } as const
  for (answer of [{ ok: false, error: 'HTTP 500' } as const, page, { ...page, answer: 'Bad gateway' }])
    expect(await uploadFile('pictures/1.jpg', 'Customer1.jpg')).toBeNull()
})

test.each(['CustomerDr "Anu" Rao1.jpg', 'DealerM/s Rao: <Sons>1.jpg'])(
  '%s arrives under a name that a file can have',
  async name => {
    const { transfer } = phone
    const upload = vi.spyOn(transfer, 'upload').mockImplementation(async (path, _, file) => {
      expect(file.fields?.fileName).toBe(file.name)
      return { ok: true, path, answer: `images/${file.name}` }
    })
    expect(await uploadFile('pictures/1.jpg', name)).toMatch(/^images\/[\w ]+\.jpg$/)
    upload.mockRestore()
  },
)

test('a session that has ended is opened anew for a file, too', async () => {
  answer = { ok: false, error: 'HTTP 401' }
  startClient({
    database: () => Promise.reject(new Error('not here')),
    services: new ServiceRegistry(),
    records: async () => () => null,
    connectionType: () => 'wifi',
    busy: { show() {}, hide() {} },
  })
  vi.stubGlobal('fetch', async () => {
    answer = { ok: true, path: 'pictures/1.jpg', answer: '/images/Customer1.jpg' }
    return new Response(writeAnswer(new FrameworkContext()))
  })
  expect(await uploadFile('pictures/1.jpg', 'Customer1.jpg')).toBe('/images/Customer1.jpg')
  vi.unstubAllGlobals()
})

test.each([
  ['NO_CONNECTIVITY', 'connection'],
  ['QuotaExceededError', 'storage is full'],
  ['HTTP 404', 'server answered "HTTP 404"'],
])('a download that fails with %s says "%s"', async (error, text) => {
  answer = { ok: false, error }
  await expect(downloadFile('a.png', 'brands')).rejects.toThrow(text)
})
