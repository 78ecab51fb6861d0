/*
 * Checks distances and the order of stops against numbers worked out beforehand, and the maps
 * client against a stubbed `fetch`. The maps tests share one client, while clock and globals are
 * put back after each test so that no stub reaches the next.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createMaps } from './maps.ts'
import { metresBetween, shortOrder } from './places.ts'

const at = (latitude: number, longitude: number) => ({ latitude, longitude })

// A thousandth of a degree of latitude is 6,371,000 × π / 180 / 1000 = 111.2 metres. The same step
// of longitude at 60 degrees north is half of that, since cos 60° is 0.5. Texts count as numbers,
// also with spaces around them; a missing, zero or unreadable coordinate leaves no distance.
test.each([
  [at(19, 72), at(19.001, 72), 111.2],
  [at(60, 72), at(60, 72.001), 55.6],
  [{ latitude: '19', longitude: '72' }, { latitude: ' 19.001 ', longitude: '72.0' }, 111.2],
  [at(19, 72), { latitude: '19' }, undefined],
  [at(19, 72), { latitude: '0.0', longitude: '72' }, undefined],
  [at(19, 72), { latitude: 'NA', longitude: '72' }, undefined],
  [undefined, at(19, 72), undefined],
])('from %j to %j it is %s metres', (from, to, metres) => {
  const measured = metresBetween(from, to)
  if (metres === undefined) expect(measured).toBeUndefined()
  else expect(measured).toBeCloseTo(metres, 1)
})

test('the short order passes what lies on the way first, and ends where the last stop is the destination', () => {
  const stops = [at(19.03, 72), at(19.01, 72), at(19.02, 72), at(19.04, 72)]
  // Stop 0 goes in first, stop 1 before it, giving [1, 0], then stop 2 between them, giving [1, 2,
  // 0]. Stop 3 equals the destination, so it costs nothing on the last leg and comes last.
  expect(shortOrder(at(19, 72), stops, at(19.04, 72))).toEqual([1, 2, 0, 3])
  expect(shortOrder(at(19, 72), [], at(19.04, 72))).toEqual([])
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * The "&" in the key shows that values are encoded: it must arrive as %26 and not start another
 * parameter.
 */
const maps = createMaps(() => ({ address: 'https://maps.example/', key: 'K&1' }))

// Null says that the service knows no road, undefined that it gave no usable answer.
test.each([
  ['a road', { status: 'OK', rows: [{ elements: [{ status: 'OK', distance: { value: 12340 } }] }] }, 12340],
  ['no road', { status: 'OK', rows: [{ elements: [{ status: 'ZERO_RESULTS' }] }] }, null],
  ['a refusal', { status: 'REQUEST_DENIED' }, undefined],
  ['another page', '<html>', undefined],
])('the road distance with %s', async (_, answer, metres) => {
  const fetched = vi.fn(
    async (_address: string) => new Response(typeof answer === 'string' ? answer : JSON.stringify(answer)),
  )
  vi.stubGlobal('fetch', fetched)
  expect(await maps.roadMetres({ latitude: 17.61, longitude: 77.5 }, 'Old Market')).toBe(metres)
  expect(fetched.mock.calls[0]?.[0]).toBe(
    'https://maps.example/maps/api/distancematrix/json?mode=driving&language=en-EN&sensor=false&key=K%261' +
      '&origins=17.61%2C77.5&destinations=Old+Market',
  )
})

test('a service that is asked too much is asked again after a while, once', async () => {
  vi.useFakeTimers()
  // The first search uses up 429 and 200, the second both remaining 429s. That makes four
  // requests; a third try of the second search would be a fifth.
  const answers = [429, 200, 429, 429]
  const fetched = vi.fn(async () => new Response('[{"name":"Mill"}]', { status: answers.shift() ?? 500 }))
  vi.stubGlobal('fetch', fetched)
  const found = maps.findPlaces('Mill')
  // One second short of the ten that the client waits, so the repeat must not have gone out yet.
  await vi.advanceTimersByTimeAsync(9_000)
  expect(fetched).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1_000)
  expect(await found).toEqual([{ name: 'Mill' }])
  const missed = maps.findPlaces('Mill')
  await vi.advanceTimersByTimeAsync(60_000)
  expect([await missed, fetched.mock.calls.length]).toEqual([[], 4])
})
