import { readFileSync } from 'node:fs'
import { type Browser, chromium, type Page } from 'playwright-core'
import { type PreviewServer, preview } from 'vite'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { chromiumPath } from './chromium.ts'

let browser: Browser
let server: PreviewServer
let address: string
let page: Page
let version = 'first'
let tenant = 'umbrix'
/** What the server doesn't have answers it with this page, as many do. */
let lacks: RegExp | undefined
let lacked = 0
let otherPage: string | undefined
/** The firm has changed one icon of the built client, and removed another. */
const ownIcon = '<svg xmlns="http://www.w3.org/2000/svg"/>'

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: chromiumPath() })
  const releases = {
    name: 'releases',
    configurePreviewServer({ middlewares }: PreviewServer) {
      middlewares.use((request, response, next) => {
        const isLacking = lacks?.test(request.url ?? '')
        if (request.url !== '/firm/' && !isLacking) return next()
        if (isLacking) {
          lacked++
          // Browsers keep what says nothing of its age for a while, too.
          response.setHeader('Cache-Control', 'max-age=3600')
        }
        const start = readFileSync('dist/index.html', 'utf8').replace('Field sales', version).replace('umbrix', tenant)
        response.setHeader('Content-Type', 'text/html').end(otherPage ?? start)
      })
      middlewares.use('/firm/icon.svg', (_, response) => void response.end(ownIcon))
      middlewares.use('/firm/apple-touch-icon.png', (_, response) => void response.writeHead(404).end())
      middlewares.use('/firm/sw.js', (_, response) => {
        const worker = readFileSync('dist/sw.js', 'utf8')
          .replace(/VERSION = .*/, `VERSION = "${version}"`)
          .replace(/SCRIPTS = .*/, `SCRIPTS = ["${version}"]`)
        response.setHeader('Content-Type', 'text/javascript').end(worker)
      })
    },
  }
  // Firms put it into any folder.
  server = await preview({ base: '/firm/', plugins: [releases], preview: { port: 0 }, logLevel: 'error' })
  address = server.resolvedUrls?.local[0] ?? ''
})
beforeEach(async () => {
  page = await (await browser.newContext()).newPage()
  await page.goto(address)
  await page.evaluate(() => navigator.serviceWorker.ready)
})
afterAll(() => browser.close())

const storedVersions = async (): Promise<string[]> => {
  const names = await page.evaluate(() => window.caches.keys())
  return names.map(name => name.replace('/firm/ ', '')).filter(name => name !== 'notes')
}

/** The firm's server has this version from now on, and the phone has heard of it. */
async function release(name: string): Promise<void> {
  version = name
  await page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()))
  await expect.poll(storedVersions).toContain(name)
  await page.waitForFunction(async () => !(await navigator.serviceWorker.ready).installing)
}

test('a new version takes over at the next start, unless another page is in use', async () => {
  const title = (): Promise<string> => page.title()
  await release('second')
  expect(await storedVersions()).toEqual(['first', 'second'])
  const other = await page.context().newPage()
  await other.goto(address)
  await page.reload()
  await page.waitForTimeout(4000)
  expect(await title()).toBe('first')
  await other.close()
  // The browser may need a while to know that the other page has gone.
  const start = async (): Promise<string> => {
    await page.waitForTimeout(1000)
    await page.reload().catch(() => {})
    await page.waitForFunction("document.title === 'second'", null, { timeout: 5000 }).catch(() => {})
    return title()
  }
  await expect.poll(start, { timeout: 60_000 }).toBe('second')

  // Two at once: the user has begun to type in the version from before as the last one takes over.
  await release('third')
  await release('fourth')
  expect(await storedVersions()).toEqual(['first', 'second', 'third', 'fourth'])
  await page.addInitScript("Object.defineProperty(navigator, 'userActivation', { value: { hasBeenActive: true } })")
  await page.waitForTimeout(1000)
  await page.reload()
  await expect.poll(storedVersions).toEqual(['second', 'fourth'])
  await page.waitForTimeout(200)
  expect(await title()).toBe('second')
})

test('a page that starts while the new version takes over starts anew with it', async () => {
  await page.addInitScript("Object.defineProperty(navigator, 'userActivation', { value: { hasBeenActive: false } })")
  await page.reload()
  await release('fifth')
  // This page found nothing waiting: the one before it has asked.
  const ask = async (): Promise<string> => {
    await page.evaluate(async () => (await navigator.serviceWorker.ready).waiting?.postMessage('take over'))
    return page.title()
  }
  await expect.poll(() => ask().catch(String), { interval: 1000 }).toBe('fifth')
})

test('the files of the first versions stay while a page may need them, and those of another folder longer', async () => {
  await page.evaluate(async () => {
    const folders = {
      'app-00000000000a': ['/firm/'],
      'app-00000000000b': ['/other/'],
      'app-00000000000c': ['/firm/', '/other/'],
    }
    for (const [name, sharing] of Object.entries(folders)) {
      const cache = await window.caches.open(name)
      for (const folder of sharing)
        for (const file of ['', 'assets/first.js']) await cache.put(folder + file, new Response(folder))
    }
  })
  const firstVersions = async (): Promise<string[]> => (await storedVersions()).filter(name => name.startsWith('app-'))
  const second = await page.context().newPage()
  await second.goto(address)
  await second.waitForTimeout(1000)
  expect(await page.evaluate(async () => (await fetch('assets/first.js')).text())).toBe('/firm/')
  await page.close()
  page = second
  const start = async (): Promise<string[]> => {
    await page.reload()
    await page.waitForTimeout(500)
    return firstVersions()
  }
  await expect.poll(start, { timeout: 20_000 }).toEqual(['app-00000000000b', 'app-00000000000c'])
})

test('a version that is half copied is stored once it is whole', async () => {
  await page.evaluate(async () => (await navigator.serviceWorker.ready).unregister())
  await page.evaluate(async () => {
    for (const name of await window.caches.keys()) await window.caches.delete(name)
  })
  const registration = () =>
    page.evaluate(async () => {
      const found = await navigator.serviceWorker.getRegistration()
      return found && (found.active ? 'active' : 'under way')
    })
  lacks = /expenses-[^/]*js$/
  await page.reload()
  await expect.poll(() => lacked).toBe(1)
  await expect.poll(registration).toBe(undefined)
  lacks = undefined
  await page.reload()
  await expect.poll(registration).toBe('active')
  const types = await page.evaluate(async () => {
    const [name = ''] = await window.caches.keys()
    const requests = await (await window.caches.open(name)).keys()
    const { url } = requests.find(({ url }) => /expenses-[^/]*js$/.test(url)) ?? {}
    return url && (await fetch(url)).headers.get('content-type')
  })
  expect(types).toBe('text/javascript')
})

test('a phone that was opened for the first time during a release opens after it', async () => {
  page = await (await browser.newContext()).newPage()
  lacks = /index-[^/]*js$/
  await page.goto(address)
  await page.getByText('could not be loaded').waitFor()
  lacks = undefined
  const isOpen = async (): Promise<boolean> => {
    await page.goto(address)
    const shown = page.getByText(/Lost My Password|could not be loaded/)
    await shown.waitFor({ timeout: 10_000 }).catch(() => {})
    return page.getByText('Lost My Password').isVisible()
  }
  await expect.poll(isOpen, { timeout: 30_000 }).toBe(true)
})

test('a setting that the firm changes in its start page reaches the phone, and nothing else takes its place', async () => {
  const start = async (): Promise<string> => {
    await page.waitForTimeout(500)
    await page.reload()
    return page.locator('#tenantId').inputValue()
  }
  expect(await start()).toBe('umbrix')
  otherPage = '<title>Please log in to this network</title><input id="tenantId" value="other">'
  expect([await start(), await start()]).toEqual(['umbrix', 'umbrix'])
  otherPage = undefined
  tenant = 'other'
  await expect.poll(start).toBe('other')
  tenant = 'umbrix'
})

test('rules of the web server that forbid the database are named', async () => {
  // The worker's file must come from the server.
  page = await (await browser.newContext({ serviceWorkers: 'block' })).newPage()
  await page.route('**/sqlite-worker-*.js', async route => {
    const response = await route.fetch()
    await route.fulfill({
      response,
      headers: { ...response.headers(), 'content-security-policy': "script-src 'self'" },
    })
  })
  await page.goto(address)
  await page.getByText("it lacks 'wasm-unsafe-eval' in script-src").waitFor()
})

test('a browser that is too old is told what it needs', async () => {
  await page.addInitScript('delete window.CompressionStream')
  await page.reload({ waitUntil: 'commit' })
  await page.getByText(/too old.*109.*16\.4/).waitFor()
  await page.waitForTimeout(500)
  expect(await page.getByRole('button').count()).toBe(0)
})

test('after its first visit the start page opens without the server', async () => {
  const files = await page.evaluate(() => {
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return loaded.filter(one => one.initiatorType !== 'fetch').map(one => one.name)
  })
  await server.close()

  const failed: string[] = []
  page.on('requestfailed', request => failed.push(request.url()))
  await page.goto(`${address}?again`)
  expect(await page.title()).toBe(version)
  expect(files.length).toBeGreaterThan(1)
  const opened = await page.evaluate(all => Promise.all(all.map(async name => (await fetch(name)).ok)), files)
  expect(opened).not.toContain(false)
  expect(await page.evaluate(async () => (await fetch('icon.svg')).text())).toBe(ownIcon)
  expect(failed).toEqual([])
})
