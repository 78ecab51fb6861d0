import { expect, test } from 'vitest'
import { ExpeneMonthlyGridData, ExpenseDailyClaimTADetails, ExpenseTAParameter } from './expenses.ts'

test.each([
  [
    ExpenseDailyClaimTADetails,
    'distanceInKmAlter=3.250;amount=7;id=12345678901234567890;',
    'id=12345678901234567890;amount=7.00;distanceInKmAlter=3.25;',
  ],
  [
    ExpeneMonthlyGridData,
    'CHANGEMODE=M;CLAIMID=C1;versionNo=2;lastModifiedOn=5;hq=H;',
    'changeMode=M;versionNo=2;lastModifiedOn=5;hq=H;',
  ],
  [ExpenseTAParameter, 'effectiveFrom=1;EffectiveFrom=2;', 'EffectiveFrom=2;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('an allowance with three places is refused, not rounded', () => {
  const leg = new ExpenseDailyClaimTADetails()
  expect(() => leg.setKeyValue('fromPlace=A;amount=7.125;toPlace=B;')).toThrow('two places')
  expect([leg.fromPlace, leg.amount, leg.toPlace]).toEqual(['A', undefined, undefined])
})
