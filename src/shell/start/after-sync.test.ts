import { expect, test } from 'vitest'
import { afterSync } from './after-sync.ts'

const usual = { code: '00000', installed: 16, latest: 16, databaseAvailable: true, returnToLogin: false }

test.each([
  ['back', {}],
  ['back', { latest: undefined }],
  ['login', { returnToLogin: true }],
  ['login', { databaseAvailable: false }],
  ['upgrade', { latest: 17 }],
  ['upgrade', { code: '99999', latest: 17 }],
  ['message', { code: '99999' }],
  ['message', { code: '99999', databaseAvailable: false }],
  ['message', { code: 'SQLITE_FULL' }],
  ['message and login', { code: 'M40008' }],
  ['message and login', { code: 'SESSION_ENDED' }],
  ['message and login', { code: 'LOGIN_REFUSED' }],
  ['no connection', { code: 'no_connectivity', latest: 17 }],
])('%s after %j', (step, outcome) => {
  expect(afterSync({ ...usual, ...outcome })).toBe(step)
})
