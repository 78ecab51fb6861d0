/*
 * Runs single requests, watches and the tracker against a stubbed `navigator.geolocation`. The
 * stubs play the awkward devices: one that never answers, one that reports 0 / 0, and one whose
 * user refuses.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createTracker, positions } from './positions.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('whoever asks for the position hears of it in the end, also where the phone never answers', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition() {} } })
  // The expectation is attached before the clock moves, so that the rejection finds a handler. The
  // stub ignores the 5 seconds; the code's own timer of 30 ends the wait.
  const asked = expect(positions.current({ timeout: 5000 })).rejects.toMatchObject({ code: 'TIMEOUT' })
  await vi.advanceTimersByTimeAsync(60_000)
  await asked
})

test('0 / 0 is no position', async () => {
  const found = (done: (position: unknown) => void) => done({ coords: { latitude: 0, longitude: 0 } })
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: found, watchPosition: found } })
  await expect(positions.current()).rejects.toMatchObject({ code: 'UNAVAILABLE' })
  const heard = vi.fn()
  positions.watch(heard)
  expect(heard).not.toHaveBeenCalled()
})

test('whoever allows positions after all is tracked from the next start on', async () => {
  const watchPosition = vi.fn((_found, failed) => {
    // The refusal comes in a later task. Called at once, it would clear the tracker's state before
    // `start` has set it.
    setTimeout(failed, 0, { code: 1, message: 'User denied Geolocation' })
    return 1
  })
  vi.stubGlobal('navigator', { geolocation: { watchPosition } })
  const tracker = createTracker()
  const failed = vi.fn()
  // The second round counts two failures only if the refusal has ended the first watch; otherwise
  // `start` would return early.
  for (const times of [1, 2]) {
    expect(await tracker.configure({ url: '/' }, { failed })).toEqual({ enabled: false })
    tracker.start()
    await vi.waitFor(() => expect(failed).toHaveBeenCalledTimes(times))
  }
  expect(watchPosition).toHaveBeenCalledTimes(2)
})
