import { expect, test } from 'vitest'
import { FrameworkContext } from '../../framework/context.ts'
import { UserDevice } from '../../framework/records/device.ts'
import { deviceState, registrationOutcome } from './device-registration.ts'

const now = new Date(2024, 4, 15, 12)
const day = (date: number) => new Date(2024, 4, date)

test.each([
  ['approved', 'APPROVED', day(1), day(31)],
  ['approved', 'approved', day(1), day(31)],
  ['unregistered', 'APPROVED', day(1), day(14)],
  ['unregistered', 'APPROVED', day(16), day(31)],
  ['approved', 'APPROVED', new Date(2024, 4, 15, 12, 5), day(31)],
  ['unregistered', 'APPROVED', day(1), undefined],
  ['unregistered', 'REJECTED', day(1), day(31)],
  ['pending', 'Pending', undefined, undefined],
])('%s: %s from %s to %s', (state, approvalStatus, startDate, endDate) => {
  expect(deviceState(new UserDevice().with({ approvalStatus, startDate, endDate }), now)).toBe(state)
})

test('a phone without a record is unregistered', () => {
  expect(deviceState(undefined, now)).toBe('unregistered')
})

test.each([
  ['M40000', false, 'registered'],
  ['M40000', true, 'change password'],
  ['M40001', false, 'registered'],
  ['M40006', false, 'registered'],
  ['M40002', false, 'refused'],
  ['M40003', false, 'refused'],
  ['M40004', false, 'pending elsewhere'],
  ['M40005', false, 'active elsewhere'],
  ['No_Connectivity', false, 'no connection'],
  ['99999', false, 'register again'],
])('answer %s, new password wanted: %s: %s', (code, passwordChangeRequired, outcome) => {
  const answer = new FrameworkContext()
  answer.refuse('', code)
  answer.passwordChangeRequired = passwordChangeRequired
  expect(registrationOutcome(answer)).toBe(outcome)
})
