import { afterEach, expect, test, vi } from 'vitest'
import { positions } from './positions.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('whoever asks for the position hears of it in the end, also where the phone never answers', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition() {} } })
  const asked = expect(positions.current({ timeout: 5000 })).rejects.toMatchObject({ code: 'TIMEOUT' })
  await vi.advanceTimersByTimeAsync(60_000)
  await asked
})
