import { expect, test } from 'vitest'
import { timerEntries } from './timer-field.ts'

test.each([
  [undefined, undefined, undefined, 96, '23:45'],
  ['FIVE', 'HOURS_MINUTES', 24, 288, '23:55'],
  ['THIRTY', 'HOURS_MINUTES', 0, 48, '23:30'],
  ['FIFTEEN', 'HOURS_MINUTES_SECONDS', 24, 384, '23:45:45'],
  ['TWENTY', 'HOURS_MINUTES', 10, 30, '09:40'],
] as const)('steps of %s, %s, %s hours', (interval, format, hours, count, last) => {
  const entries = timerEntries(interval, format, hours)
  expect([entries.length, new Set(entries).size, entries.at(-1)]).toEqual([count, count, last])
  expect(entries[0]).toMatch(/^00:00/)
})
