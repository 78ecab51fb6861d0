import { expect, test } from 'vitest'
import { isSyncLocked } from './sync-lock.ts'

const at = (day: number, hour = 0) => new Date(2026, 4, day, hour)

test.each([
  ['the last day', at(10, 15), 3, at(13, 23), false],
  ['the first day too many', at(10, 15), 3, at(14), true],
  ['synchronised at midnight', at(10), 3, at(13), true],
  ['never synchronised', undefined, 3, at(13), false],
  ['the firm sets no limit', at(1), Number.NaN, at(30), false],
])('%s', (_, last, days, now, locked) => expect(isSyncLocked(last, days, now)).toBe(locked))
