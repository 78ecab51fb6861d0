import { expect, test } from 'vitest'
import { Client } from './client.ts'

test('an iPhone on the road posts at once where it is, keeps what didn’t go, and records nothing after a logout', async () => {
  const client = await Client.open()
  const { page, phone } = client
  try {
    await phone.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'iPhone' }))
    await phone.grantPermissions(['geolocation'])
    const moveTo = (latitude: number) => phone.setGeolocation({ latitude, longitude: 77.5 })
    /** The latitudes on the phone, after one more from a while ago. */
    const stored = (earlier?: number) =>
      page.evaluate(async latitude => {
        const open = indexedDB.open('phone')
        await new Promise(resolve => open.addEventListener('success', resolve))
        const store = open.result.transaction('positions', 'readwrite').objectStore('positions')
        const time = Date.now() - 60_000
        if (latitude) store.put({ position: { latitude, time }, identity: {} }, time)
        const all = store.getAll()
        await new Promise(resolve => all.addEventListener('success', resolve))
        return all.result.map(({ position }) => position.latitude)
      }, earlier)
    const posts: unknown[] = []
    let tries = 0
    let hasNetwork = false
    await page.route('**/QuelmarWebservices/tovrin/Integration/sendGeo', async route => {
      tries++
      if (!hasNetwork) return route.abort()
      posts.push(route.request().postDataJSON())
      if (posts.length === 1) await stored(17.5)
      await route.continue()
    })
    await moveTo(17.6)
    await client.prepare()
    await client.login()
    await client.tap('Menu')
    await client.tap('My Day')
    await client.tap('Call Manager')
    await expect.poll(() => tries).toBe(1)
    expect(await stored()).toEqual([17.6])
    await moveTo(17.61)
    await expect.poll(() => stored()).toEqual([17.6, 17.61])

    await expect.poll(() => tries).toBe(2)
    hasNetwork = true
    await page.evaluate(() => history.back())
    await client.tap('Back')
    await page.getByPlaceholder('Password').waitFor()
    await expect.poll(() => posts.length).toBe(2)
    expect(posts).toMatchObject([
      { userid: 'asha', employeeid: expect.any(String), locations: [{ latitude: 17.6 }, { latitude: 17.61 }] },
      { locations: [{ latitude: 17.5 }] },
    ])
    await expect.poll(() => stored()).toEqual([])
    await moveTo(17.7)
    await page.waitForTimeout(300)
    expect(await stored()).toEqual([])
  } finally {
    await client.close()
  }
})
