import { expect, test } from 'vitest'
import { ApprovalRequiredDetails } from './dealers.ts'

test('approval limits have no base properties in their text', () => {
  const limits = new ApprovalRequiredDetails().with({ limit: 3, createdBy: 'E1' })
  expect(limits.getKeyValue()).toBe('limit=3;')
  limits.setKeyValue('isAdmin=True;isLPlusOneAdmin=1;createdBy=E2;')
  expect([limits.isAdmin, limits.isLPlusOneAdmin, limits.createdBy]).toEqual([true, false, 'E1'])
})
