import type { IncomingMessage } from 'node:http'
import { type Browser, chromium, type Page } from 'playwright-core'
import { createServer, type Plugin, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Platform } from '../src/platform/index.ts'
import type { SqlEngine } from '../src/platform/sql.ts'
import { chromiumPath } from './chromium.ts'

declare const phone: Platform
declare const servePages: typeof import('../src/platform/stored-pages.ts').servePages
declare const db: SqlEngine

const blank = `<!doctype html><title>phone</title><script type="module">
  import { startPhone } from '/src/platform/index.ts'
  import { servePages } from '/src/platform/stored-pages.ts'
  window.servePages = servePages
  window.phone = await startPhone()
</script>`

const text = async (request: IncomingMessage): Promise<string> => (await request.setEncoding('utf8').toArray()).join('')
const posted: string[] = []
let refusals = 0

const firm: Plugin = {
  name: 'firm',
  configureServer({ middlewares }) {
    middlewares.use('/blank', (_, response) => void response.setHeader('Content-Type', 'text/html').end(blank))
    middlewares.use('/content', (_, response) => void response.end('x'.repeat(100_000)))
    middlewares.use('/large', (_, response) => void response.end('x'.repeat(3_000_000)))
    middlewares.use('/broken', (_, response) => {
      response.setHeader('Content-Length', 100)
      response.write('half', () => response.destroy())
    })
    middlewares.use('/post', async (request, response) => {
      const body = await text(request)
      response.statusCode = refusals-- > 0 ? 503 : 200
      if (response.statusCode === 200) posted.push(body)
      response.end('kept')
    })
  },
}

let server: ViteDevServer
let browser: Browser
let page: Page
beforeAll(async () => {
  server = await createServer({
    plugins: [firm],
    logLevel: 'error',
    optimizeDeps: { noDiscovery: true },
    server: { port: 0, ws: false },
  })
  await server.listen()
  browser = await chromium.launch({ executablePath: chromiumPath() })
  const context = await browser.newContext({
    baseURL: server.resolvedUrls?.local[0] ?? '',
    permissions: ['geolocation'],
    geolocation: { latitude: 19, longitude: 72 },
  })
  page = await context.newPage()
  await open()
})
afterAll(async () => {
  await browser.close()
  await server.close()
})

async function open(): Promise<void> {
  await page.goto('/blank')
  await page.waitForFunction(() => 'phone' in window && navigator.serviceWorker.controller)
}

test('what the phone keeps is there after a restart', async () => {
  const before = await page.evaluate(async () => {
    const secret = await phone.secrets.encrypt('pässword')
    await phone.store.set('REGISTRATION', secret)
    await phone.files.write('a/b.txt', 'text')
    const db = await phone.openDatabase('SFA')
    await db.run([{ text: 'create table t as select 7 as id', values: [] }])
    return { id: phone.device.id, secret }
  })
  expect(atob(before.secret)).not.toContain('ssword')
  await open()
  const after = await page.evaluate(async () => {
    const db = await phone.openDatabase('SFA')
    return {
      id: phone.device.id,
      secret: await phone.secrets.decrypt((await phone.store.get('REGISTRATION')) ?? ''),
      text: await (await phone.files.read('a/b.txt'))?.text(),
      rows: (await db.query({ text: 'select id from t', values: [] })).rows,
    }
  })
  expect(after).toEqual({ id: before.id, secret: 'pässword', text: 'text', rows: [[7]] })
})

test('a full disk is named and costs nothing that was stored', async () => {
  const session = await page.context().newCDPSession(page)
  const limit = (quota: object) =>
    session.send('Storage.overrideQuotaForOrigin', { origin: new URL(page.url()).origin, ...quota })
  const usage = await page.evaluate(async () => {
    const db = await phone.openDatabase('full')
    Object.assign(window, { db })
    const numbers = 'with recursive n(i) as (select 1 union all select i + 1 from n where i < 20000)'
    const texts = [
      `create table t as ${numbers} select i, hex(zeroblob(100)) as text from n`,
      'create index ti on t(i)',
    ]
    await db.run(texts.map(text => ({ text, values: [] })))
    return (await navigator.storage.estimate()).usage ?? 0
  })
  for (const left of [0, 50_000, 1_000_000]) {
    await limit({ quotaSize: usage + left })
    const found = await page.evaluate(async () => {
      const statement = (text: string) => ({ text, values: [] })
      const refused = await db
        .run([statement('update t set i = i + 1, text = text || text')])
        .catch(error => error.code)
      const sum = statement('select sum(i), count(*) from t')
      const check = statement('pragma integrity_check')
      return [refused, (await db.query(sum)).rows, (await db.query(check)).rows]
    })
    expect(found).toEqual(['SQLITE_FULL', [[200_010_000, 20_000]], [['ok']]])
  }
  await limit({ quotaSize: usage })
  const file = await page.evaluate(async () => {
    const unopened = await phone.openDatabase('late').catch(error => error.code)
    const refused = await phone.files.write('a/b.txt', 'x'.repeat(3_000_000)).catch(error => error.name)
    const large = await phone.transfer.download('/large', 'a/b.txt')
    return [unopened, refused, large, await (await phone.files.read('a/b.txt'))?.text()]
  })
  expect(file).toEqual(['SQLITE_FULL', 'QuotaExceededError', { ok: false, error: 'QuotaExceededError' }, 'text'])
  await limit({})
})

test('a phone that refuses to move files replaces them as a whole', async () => {
  const refuse = (): void => {
    const files = FileSystemFileHandle.prototype as unknown as { move: () => Promise<void> }
    files.move = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  }
  const found = (): Promise<unknown> =>
    page.evaluate(async () => [await phone.files.list('copied'), await (await phone.files.read('copied/a'))?.text()])
  await page.evaluate(refuse)
  const left = await page.evaluate(async () => {
    for (const text of ['a longer text', 'text']) await phone.files.write('copied/a', text)
    return (await navigator.storage.estimate()).usage ?? 0
  })
  const whole = [[{ path: 'copied/a', size: 4 }], 'text']
  expect(await found()).toEqual(whole)

  // Room for the file, but not for its copy.
  const session = await page.context().newCDPSession(page)
  const { origin } = new URL(page.url())
  await session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: left + 4_000_000 })
  const write = (path: string) => phone.files.write(path, 'x'.repeat(3_000_000)).catch(error => error.name)
  for (const path of ['copied/a', 'copied/b']) expect(await page.evaluate(write, path)).toBe('QuotaExceededError')
  expect(await found()).toEqual(whole)
  await session.send('Storage.overrideQuotaForOrigin', { origin })

  // Closed in the middle of a copy; the browser itself was ended in one before.
  await page.evaluate(async () => {
    const { createWritable } = FileSystemFileHandle.prototype
    const halfway = new Promise<void>(resolve => {
      FileSystemFileHandle.prototype.createWritable = async function () {
        const writer = (await createWritable.call(this)).getWriter()
        const write = (part: Uint8Array) => writer.write(part as never).then(() => new Promise<void>(() => resolve()))
        return new WritableStream({ write }) as FileSystemWritableFileStream
      }
    })
    phone.files.write('copied/a', 'another text')
    await halfway
    let folder = await navigator.storage.getDirectory()
    for (const name of ['files', 'copied']) folder = await folder.getDirectoryHandle(name)
    await folder.getFileHandle('b.crswap', { create: true })
  })
  await open()
  await page.evaluate(() => phone.files.write('c', ''))
  expect(await found()).toEqual(whole)
})

const pixel = '<svg xmlns="http://www.w3.org/2000/svg" width="3" height="2"/>'

/** What packages do: all of it has to work on a phone without a network, and nothing may reach the client. */
const deck = {
  'assets/a b.svg': pixel,
  'assets/late.svg': pixel.replace('"3"', '"5"'),
  'html/look/page.css': `@import "more.css"; body { background: url('../../assets/a b.svg') }`,
  'html/look/more.css': 'body { color: rgb(1, 2, 3) }',
  'html/parts.js': 'var parts = 4',
  'html/data.json': '{"dose":5}',
  'html/index.html': `<!DOCTYPE html><html><head><meta charset="utf-8"><link rel="stylesheet" href="look/page.css">
    <script src="parts.js"></script></head><body><img src="../assets/a b.svg"><img id="sharp" srcset="../assets/late.svg 1x"><a href="next.html">Next</a><script>
    const leading = 1
    onload = async () => {
      localStorage.seen = document.images[0].naturalWidth
      const late = new Image()
      late.src = '../assets/late.svg'
      await late.decode()
      document.body.insertAdjacentHTML('beforeend', '<img id="added" src="../assets/late.svg">')
      await added.decode()
      const request = new XMLHttpRequest()
      request.open('GET', 'data.json')
      request.onload = () => {
        const { color, backgroundImage } = getComputedStyle(document.body)
        const { dose } = JSON.parse(request.response)
        const found = [parts, dose, late.width, added.width, sharp.width, color, backgroundImage.slice(0, 9), late.src.slice(-8)]
        localStorage.setItem('found', JSON.stringify(found))
        document.querySelector('a').click()
      }
      request.send()
    }</script></body></html>`,
  'html/next.html': `<script>
    const tried = work => { try { return String(work()) } catch (error) { return error.name } }
    const reached = [tried(() => parent.document.title), tried(() => indexedDB.open('phone'))]
    const refused = address => fetch(address).then(() => address, () => 'refused')
    Promise.all(['https://example.com', '/sfa/rest/execute'].map(refused)).then(answers => {
      parent.postMessage([localStorage.seen, JSON.parse(localStorage.getItem('found')), reached, answers], '*')
      const finger = new Touch({ identifier: 1, target: document.body, clientX: 7, clientY: 8 })
      dispatchEvent(new TouchEvent('touchstart', { touches: [finger] }))
      location = '/content?' + localStorage.seen
    })
  </script>`,
}

test('a stored package works as it was made, and reaches neither the client nor a server', async () => {
  const shown = await page.evaluate(async deck => {
    for (const [path, content] of Object.entries(deck)) await phone.files.write(`deck/${path}`, content)
    const frame = document.createElement('iframe')
    document.body.append(frame)
    const told: unknown[] = []
    servePages(frame, phone.files, 'deck', data => told.push(data))
    frame.src = phone.files.address('deck/html/index.html')
    const refused = await new Promise<SecurityPolicyViolationEvent>(resolve =>
      document.addEventListener('securitypolicyviolation', resolve),
    )
    // What the package tells comes on a way of its own.
    while (told.length < 2) await new Promise(requestAnimationFrame)
    return [...told, new URL(refused.blockedURI).pathname]
  }, deck)
  const found = [4, 5, 5, 5, 5, 'rgb(1, 2, 3)', 'url("blob', 'late.svg']
  expect(shown).toEqual([
    ['3', found, ['SecurityError', 'SecurityError'], ['refused', 'refused']],
    { type: 'touchstart', touches: [{ clientX: 7, clientY: 8 }], changedTouches: [] },
    '/content',
  ])
})

test('parts of stored files are answered', async () => {
  const answers = await page.evaluate(async () => {
    const part = await fetch(phone.files.address('a/b.txt'), { headers: { range: 'bytes=1-2' } })
    const absent = await fetch(phone.files.address('a/c.txt'))
    return [part.status, await part.text(), absent.status]
  })
  expect(answers).toEqual([206, 'ex', 404])
})

test('files travel both ways, and a broken line leaves the old file', async () => {
  const answers = await page.evaluate(async () => {
    const { download, upload } = phone.transfer
    const all = [
      await download('/content', 'docs/a.pdf'),
      await download('/broken', 'docs/a.pdf'),
      await download('/broken', 'docs/b.pdf'),
      await download('/content', '../a.pdf'),
      await upload('a/b.txt', '/post', { name: 'Customer1.jpg', fields: { kind: 'photo' } }),
      await upload('a/c.txt', '/post', { name: 'none.jpg' }),
    ]
    return { all, files: await phone.files.list('docs') }
  })
  expect(answers).toEqual({
    all: [
      { ok: true, path: 'docs/a.pdf' },
      { ok: false, error: 'NO_CONNECTIVITY' },
      { ok: false, error: 'NO_CONNECTIVITY' },
      { ok: false, error: 'RangeError' },
      { ok: true, path: 'a/b.txt', answer: 'kept' },
      { ok: false, error: 'NotFoundError' },
    ],
    files: [{ path: 'docs/a.pdf', size: 100_000 }],
  })
  expect(posted.splice(0)).toEqual([
    expect.stringMatching(/name="kind"\r\n\r\nphoto[\s\S]*filename="Customer1.jpg"[\s\S]*text/),
  ])
})

test('a picture that was taken is a local file', async () => {
  const chooser = page.waitForEvent('filechooser')
  const path = page.evaluate(() => phone.camera.takePicture())
  await (await chooser).setFiles({ name: 'IMG 1.png', mimeType: 'image/png', buffer: Buffer.from('png') })
  expect(await path).toMatch(/^pictures\/[\w-]+\.png$/)
  expect(await page.evaluate(async at => (await phone.files.find(at ?? ''))?.size, await path)).toBe(3)
})

test('tracked positions reach the server once, also after it was away', async () => {
  refusals = 1
  await page.evaluate(async () => {
    await phone.tracker.configure({ url: '/post', params: { userid: 'U1' }, distanceFilter: 30 })
    phone.tracker.start()
  })
  await expect.poll(() => refusals).toBe(0)
  for (const latitude of [19.0001, 19.001]) await page.context().setGeolocation({ latitude, longitude: 72 })
  await expect.poll(() => posted).toHaveLength(1)
  await page.evaluate(() => phone.tracker.stop())
  const batches = posted.map(body => JSON.parse(body))
  expect(batches).toMatchObject([{ userid: 'U1', locations: [{ latitude: 19 }, { latitude: 19.001 }] }])
})

test('a lost network is told', async () => {
  const change = page.evaluate(() => new Promise(resolve => phone.connection.onChange(resolve)))
  await page.context().setOffline(true)
  expect(await change).toBe('none')
  await page.context().setOffline(false)
})
