import { expect, test } from 'vitest'
import { landingPage, versionStep } from './first-screen.ts'

const all = { 'MOBILE-HOME-PAGE': 'home', 'MOBILE-SYNC-PAGE': 'sync', 'OFFLINE-HOME-PAGE': 'offline' }

test.each([
  ['ONLINE', false, all, 'home'],
  ['ONLINE', false, { ...all, 'MOBILE-HOME-PAGE': undefined }, 'offline'],
  ['OFFLINE-ONLINE', true, all, 'offline'],
  ['OFFLINE-ONLINE', false, all, 'sync'],
  ['OFFLINE-ONLINE', false, { ...all, 'MOBILE-SYNC-PAGE': undefined }, undefined],
])('in %s, with data on the phone: %s, of %j the first page is %s', (mode, databaseAvailable, pages, page) => {
  expect(landingPage(mode, databaseAvailable, pages)).toBe(page)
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
