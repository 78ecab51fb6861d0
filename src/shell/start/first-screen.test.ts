import { expect, test } from 'vitest'
import { landingKeys, versionStep } from './first-screen.ts'

test.each([
  ['ONLINE', false, ['MOBILE-HOME-PAGE', 'OFFLINE-HOME-PAGE']],
  ['OFFLINE-ONLINE', true, ['OFFLINE-HOME-PAGE']],
  ['OFFLINE-ONLINE', false, ['MOBILE-SYNC-PAGE']],
])('in %s, with data on the phone: %s, the first page is that of %j', (mode, databaseAvailable, keys) => {
  expect(landingKeys(mode, databaseAvailable)).toEqual(keys)
})

test.each([
  ['OFFLINE-ONLINE', 16, 17, 'upgrade'],
  ['ONLINE', 16, 17, 'upgrade'],
  ['OFFLINE-ONLINE', 17, 16, 'synchronise'],
  ['ONLINE', 17, 16, 'go on'],
  ['OFFLINE-ONLINE', 16, 16, 'go on'],
  ['OFFLINE-ONLINE', 16, undefined, 'go on'],
])('in %s version %i against the latest %s: %s', (mode, installed, latest, step) => {
  expect(versionStep(mode, installed, latest)).toBe(step)
})
