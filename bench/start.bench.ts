import { gzipSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { sql } from '../src/framework/sql.ts'
import { Client } from '../test/client.ts'

const median = (times: number[]): number => times.sort((a, b) => a - b)[times.length >> 1] ?? 0

test('start', async () => {
  const client = await Client.open([
    sql`update fw_system_parameter set value = 'OF001' where key = 'OFFLINE-HOME-PAGE'`,
  ])
  const { page, phone } = client
  const sizes: Promise<number>[] = []
  page.on('response', response => {
    const isCode = /\.(js|css)$/.test(response.url()) && !/sqlite|sw\.js/.test(response.url())
    if (isCode) sizes.push(response.body().then(body => gzipSync(body).length))
  })
  await page.goto('/')
  await page.getByPlaceholder('Password').waitFor()
  page.removeAllListeners('response')
  const size = (await Promise.all(sizes)).reduce((sum, bytes) => sum + bytes, 0) / 1000
  console.log(`Code of the start, compressed: ${size.toFixed()} kB, limit 150`)

  await client.prepare()
  await phone.setOffline(true)
  await page.addInitScript(watchLogin)
  const opened: number[] = []
  const listed: number[] = []
  let files = 0
  const slow = await phone.newCDPSession(page)
  for (let i = 0; i < 7; i++) {
    await page.goto('/')
    opened.push(await page.evaluate(usableLogin))
    // As slow as a cheap phone.
    await slow.send('Emulation.setCPUThrottlingRate', { rate: 6 })
    await client.type('Password', 'demo123')
    await page.waitForTimeout(2000)
    listed.push(await page.evaluate(firstList))
    files = await page.evaluate(() => performance.getEntriesByType('resource').length)
    await slow.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  }
  const limits = [
    ['From opening the start page to a usable login, without a network', median(opened), 600],
    ["From the login to the day's list, on a processor slowed down six times", median(listed), 1500],
    ["Files until the day's list", files, 40],
  ] as const
  for (const [what, figure, limit] of limits) console.log(`${what}: ${figure.toFixed()}, limit ${limit}`)
  await client.close()
  expect([size < 150, ...limits.map(([, figure, limit]) => figure < limit)]).toEqual([true, true, true, true])
})

/** Notes when the page that opens lets its user type the password, as the page itself sees it: a test runner looks too seldom. */
function watchLogin(): void {
  const look = (): unknown =>
    document.querySelector<HTMLInputElement>('[placeholder=Password]')?.checkVisibility()
      ? performance.mark('usable login')
      : requestAnimationFrame(look)
  look()
}

async function usableLogin(): Promise<number> {
  for (;;) {
    const [login] = performance.getEntriesByName('usable login')
    if (login) return login.startTime
    await new Promise(requestAnimationFrame)
  }
}

/** Taps "Login" and answers when the list stands, as the page itself sees it. */
async function firstList(): Promise<number> {
  const start = performance.now()
  const login = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === 'Login')
  login?.click()
  while (!document.querySelector('.day-list :is(.party-card, .empty-list:not([hidden]))'))
    await new Promise(requestAnimationFrame)
  return performance.now() - start
}
