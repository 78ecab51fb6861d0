import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium, type Page } from 'playwright-core'
import { type PreviewServer, preview } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer } from '../demo-server/server.ts'
import { sql } from '../src/framework/sql.ts'
import { chromiumPath } from './chromium.ts'

let folder: string
let server: PreviewServer
let phone: BrowserContext
let page: Page

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'login-'))
  const file = join(folder, 'demo.db')
  const firm = await startServer(file)
  await firm.db.write([sql`update fw_system_parameter set value = 'LANDING' where key = 'OFFLINE-HOME-PAGE'`])
  await firm.close()
  process.env.DEMO_DB = file
  server = await preview({ preview: { port: 0 }, logLevel: 'error' })
  const browser = await chromium.launch({ executablePath: chromiumPath() })
  const baseURL = server.resolvedUrls?.local[0] ?? ''
  phone = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } })
  page = await phone.newPage()
})
afterAll(async () => {
  await phone.browser()?.close()
  await server.close()
  await rm(folder, { recursive: true })
})

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
const type = (field: string, text: string) => page.getByPlaceholder(field).fill(text)

test('a new phone is registered, fetches its data, and from then on works without a network', async () => {
  await page.goto('/')
  await type('User ID', 'asha')
  await type('Password', 'demo123')
  await type('E-mail Address', 'asha@umbrix.example')
  await tap('Register')
  await page.getByText('This phone is registered.').waitFor()
  let lost = 0
  await page.route('**/sfa/rest/execute', route =>
    /SYNC_DOWNLOAD/.test(route.request().postData() ?? '') && !lost++ ? route.abort() : route.continue(),
  )
  await tap('Login')
  await tap('Try again')
  await page.getByText('Your data is ready.').waitFor()

  await page.evaluate(() => navigator.serviceWorker.ready)
  await phone.setOffline(true)
  await page.goto('/')
  await type('Password', 'demo124')
  expect(await page.getByPlaceholder('User ID').inputValue()).toBe('asha')
  await tap('Login')
  await page.getByText('The user id or the password is wrong.').waitFor()
  await tap('Ok')
  await type('Password', 'demo123')
  await tap('Login')
  await page.getByRole('heading', { name: 'Landing Page' }).waitFor()
  await tap('Menu')
  await page.getByText('Asha Rao').waitFor()
})

test('the password stands nowhere on the phone', async () => {
  const found = await page.evaluate(async () => {
    const texts = [JSON.stringify({ ...localStorage, ...sessionStorage })]
    const read = async (folder: FileSystemDirectoryHandle): Promise<void> => {
      for await (const entry of (folder as unknown as { values(): AsyncIterable<FileSystemHandle> }).values())
        if (entry.kind === 'directory') await read(entry as FileSystemDirectoryHandle)
        else texts.push(await (await (entry as FileSystemFileHandle).getFile()).text())
    }
    await read(await navigator.storage.getDirectory())
    const open = indexedDB.open('phone')
    await new Promise(resolve => open.addEventListener('success', resolve))
    const all = open.result.transaction('values').objectStore('values').getAll()
    await new Promise(resolve => all.addEventListener('success', resolve))
    texts.push(all.result.join('\n'))
    return ['pbkdf2-sha512', 'REGISTRATION', 'demo123'].map(word => texts.some(text => text.includes(word)))
  })
  expect(found).toEqual([true, true, false])
})

test('a second tab is told so, and takes over when the first has closed', async () => {
  const first = page
  page = await phone.newPage()
  await page.goto('/')
  await page.getByText('open in another tab').waitFor()
  await first.close()
  await tap('Try again')
  await type('Password', 'demo123')
  await tap('Login')
  await page.getByRole('heading', { name: 'Landing Page' }).waitFor()
})
