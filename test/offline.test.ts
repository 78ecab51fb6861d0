import { type Browser, chromium } from 'playwright-core'
import { preview } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { chromiumPath } from './chromium.ts'

let browser: Browser
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: chromiumPath() })
})
afterAll(() => browser.close())

test('after its first visit the start page opens without the server', async () => {
  const server = await preview({ preview: { port: 0 }, logLevel: 'error' })
  const page = await browser.newPage()
  const address = server.resolvedUrls?.local[0] ?? ''
  await page.goto(address)
  await page.evaluate(() => navigator.serviceWorker.ready)
  const files = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  await server.close()

  const failed: string[] = []
  page.on('requestfailed', request => failed.push(request.url()))
  await page.goto(`${address}?again`)
  expect(await page.title()).toBe('Field sales')
  expect(files.length).toBeGreaterThan(1)
  const opened = await page.evaluate(all => Promise.all(all.map(async name => (await fetch(name)).ok)), files)
  expect(opened).not.toContain(false)
  expect(failed).toEqual([])
})
