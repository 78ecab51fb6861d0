import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startClient } from '../../framework/execute.ts'
import { ServiceRegistry } from '../../framework/services.ts'
import type { Platform, Position } from '../../platform/index.ts'
import { setPhone } from '../../shell/phone.ts'
import { PartyPosition } from './party-position.ts'

const at = (latitude: number): Position => ({ latitude, longitude: 77.5, accuracy: 5, time: 0 })
const nowhere = () => Promise.reject(new Error('no position'))
const noAnswer = () => new Promise<Position>(() => {})

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  ['the phone is elsewhere by then', async () => at(2), 2, 2],
  ['the phone finds no place then', nowhere, 1, undefined],
  ['the phone never answers then', noAnswer, 1, undefined],
])('a party is where it was saved: %s', async (_, current, first, next) => {
  startClient({
    database: () => Promise.reject(new Error('not here')),
    services: new ServiceRegistry(),
    records: async () => () => null,
    connectionType: () => 'wifi',
    busy: { show() {}, hide() {} },
  })
  const find = vi.fn(current).mockResolvedValueOnce(at(1))
  setPhone({ position: { current: find } } as unknown as Platform)
  const position = new PartyPosition()
  const save = async (): Promise<number | undefined> => {
    const found = position.findAtSave()
    await vi.advanceTimersByTimeAsync(10_000)
    return (await found)?.latitude
  }
  expect(await save()).toBe(first)
  position.forgetOpening()
  expect(await save()).toBe(next)
})
