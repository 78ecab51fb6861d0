import { gzipSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { Client } from '../test/client.ts'

test('start', async () => {
  const client = await Client.open()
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
  const times: number[] = []
  for (let i = 0; i < 9; i++) {
    const start = performance.now()
    await page.goto('/')
    await page.getByPlaceholder('Password').waitFor()
    times.push(performance.now() - start)
  }
  const time = times.sort((a, b) => a - b)[4] ?? 0
  console.log(`From opening the start page to a usable login, without a network: ${time.toFixed()} ms, limit 1000`)
  await client.close()
  expect([size < 150, time < 1000]).toEqual([true, true])
})
