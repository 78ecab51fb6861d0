import { expect, test } from 'vitest'
import { ExpenseDailyClaimTADetails } from './expenses.ts'

test('an allowance with three places is refused, not rounded', () => {
  const leg = new ExpenseDailyClaimTADetails()
  expect(() => leg.setKeyValue('fromPlace=A;amount=7.125;toPlace=B;')).toThrow('two places')
  expect([leg.fromPlace, leg.amount, leg.toPlace]).toEqual(['A', undefined, undefined])
})
