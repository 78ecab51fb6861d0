import { expect, test } from 'vitest'
import { UserSyncLog } from '../../framework/records/sync.ts'
import { isSyncLocked, lastSynchronised } from './sync-lock.ts'

const at = (day: number, hour = 0) => new Date(2026, 4, day, hour)

test.each([
  ['the last day', at(10, 15), 3, at(13, 23), false],
  ['the first day too many', at(10, 15), 3, at(14), true],
  ['synchronised at midnight', at(10), 3, at(13), true],
  ['never synchronised', undefined, 3, at(13), false],
  ['the firm sets no limit', at(1), Number.NaN, at(30), false],
])('%s', (_, last, days, now, locked) => expect(isSyncLocked(last, days, now)).toBe(locked))

test.each([
  ['nothing has changed at the firm since', at(1), at(20), at(20)],
  ["the phone's clock was behind", at(20), at(1), at(20)],
  ["the phone's clock was ahead", at(20), at(30), at(20)],
  ['a server that names no time', undefined, at(20), at(20)],
  ["the phone's clock is behind now", at(24), at(23), undefined],
])('the last synchronisation: %s', (_, lastServerSyncTime, lastSyncTime, last) => {
  expect(lastSynchronised(new UserSyncLog().with({ lastServerSyncTime, lastSyncTime }), at(22))).toEqual(last)
})
