import { expect, test } from 'vitest'
import { Decimal } from '../framework/decimal.ts'
import { IncentiveMasterDetails, IncentiveUnitConfig, ManagerIncentiveDetails } from './incentives.ts'

test('four keys of a manager incentive end in a blank', () => {
  const written =
    'roleCode=R1;divisionCode =D1;isPercentage =false;startDate =1000;createdBy=E1;achievePercentage=97.50;'
  const read = new ManagerIncentiveDetails()
  read.setKeyValue(`${written}divisionCode=other;`)
  expect(read.divisionCode).toBe('D1')
  expect(read.achievePercentage).toEqual(Decimal.from('97.50'))
  expect(read.getKeyValue()).toBe(written)
})

test('the percentage flag has another key in the incentive than in its slabs', () => {
  const incentive = new IncentiveMasterDetails()
  const slab = new IncentiveUnitConfig()
  for (const read of [incentive, slab]) read.setKeyValue('ispercentage=TRUE;isPercentage=no;')
  expect([incentive.getKeyValue(), slab.getKeyValue()]).toEqual(['ispercentage=true;', 'isPercentage=false;'])
})
