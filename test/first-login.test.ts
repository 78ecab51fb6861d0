import { readFileSync } from 'node:fs'
import { type Browser, chromium, type Page } from 'playwright-core'
import { type PreviewServer, preview } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { chromiumPath } from './chromium.ts'

// The firm's server as docs/server.md shows it: its answers are those of the page, and so are the questions.

interface Envelope {
  _header: { serviceId?: string; returnStatus: object }
}

const guide = /^## The first hour$.*?^## /ms.exec(readFileSync('docs/server.md', 'utf8'))?.[0] ?? ''
const blocks = (kind: string): string[] =>
  [...guide.matchAll(new RegExp(`\`\`\`${kind}\n(.*?)\`\`\``, 'gs'))].map(found => found[1] ?? '')
const statements = JSON.stringify(blocks('sql').join()).slice(1, -1)
const shown: Envelope[] = blocks('text').map(text => JSON.parse(text.replace('the statements below', () => statements)))
const phoneId = /"deviceId": \{ "_value": "([^"]+)/.exec(guide)?.[1]

/** The same with what every phone and every day have of their own left out. Of the groups that are sent, the guide shows one. */
const shape = (value: unknown): unknown =>
  JSON.parse(
    JSON.stringify(value, (key, part) => {
      if (key === 'INDIVIDUAL_SYNC_DATA') part._value._value.length = 1
      return key === '_value' && /^\d{13,}$/.test(part) ? 'number' : part
    }),
  )

const asked = new Map<string | undefined, Envelope>()
function answer(body: string): unknown {
  const question: Envelope = JSON.parse(body)
  const { serviceId } = question._header
  const at = shown.findIndex(({ _header }) => _header.serviceId === serviceId)
  if (/DELTA_DOWNLOAD/.test(body)) return { _header: { returnStatus: { returnCode: '00000' } } }
  if (at < 0) return { _header: { returnStatus: { returnCode: '99999' } } }
  if (!asked.has(serviceId)) asked.set(serviceId, question)
  return shown[at + 1]
}

let server: PreviewServer
let browser: Browser
let page: Page
beforeAll(async () => {
  const firm = {
    name: 'firm',
    configurePreviewServer({ middlewares }: PreviewServer) {
      middlewares.use('/sfa/rest/execute', async (request, response) => {
        const body = (await request.setEncoding('utf8').toArray()).join('')
        response.end(JSON.stringify(answer(body)))
      })
    },
  }
  server = await preview({ configFile: false, plugins: [firm], preview: { port: 0 }, logLevel: 'error' })
  browser = await chromium.launch({ executablePath: chromiumPath() })
  const phone = await browser.newContext({
    viewport: { width: 390, height: 844 },
    baseURL: server.resolvedUrls?.local[0] ?? '',
  })
  phone.setDefaultTimeout(30_000)
  await phone.addInitScript(`crypto.randomUUID = () => '${phoneId}'`)
  page = await phone.newPage()
})
afterAll(async () => {
  await browser.close()
  await server.close()
})

test('a server that answers what its guide shows gets a phone to its day list, and a leave from it', async () => {
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const type = (field: string, text: string) => page.getByPlaceholder(field, { exact: true }).fill(text)
  const login = async () => {
    await type('Password', 'demo123')
    await tap('Login')
  }
  await page.goto('/')
  await type('User ID', 'asha')
  await type('Password', 'demo123')
  await type('E-mail Address', 'asha@umbrix.example')
  await tap('Register')
  await page.getByText('This phone is registered.').waitFor()
  await login()
  await page.getByText('Your data is ready.').waitFor()
  await login()
  await page.getByText('No calls for this day').waitFor()
  await tap('Menu')
  await page.getByText('My Work').click()
  await page.getByText('Leave Apply').click()
  await page.getByPlaceholder('Leave Type*').click()
  await page.getByRole('option', { name: 'Casual Leave' }).click()
  await type('Remarks *', 'Fever')
  await tap('Apply')
  await page.getByText('Leave Applied Successfully').waitFor()
  await tap('Menu')
  await page.getByText('Synchronize').click()
  await page.getByText('Everything is up to date.').waitFor()
  await expect.poll(() => asked.size).toBe(shown.length / 2)
  expect(shape([...asked.values()])).toEqual(shape(shown.filter((_, i) => i % 2 === 0)))
})
