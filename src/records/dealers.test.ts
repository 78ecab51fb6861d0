import { expect, test } from 'vitest'
import { ApprovalData, ApprovalRequiredDetails, DealerSubDealerMap } from './dealers.ts'

test.each([
  [ApprovalData, 'id=5;endDate=9;createdBy=E1;approvarName=Rao;divisionCode=D1;divisionName=North;'],
  [DealerSubDealerMap, 'id=5;createdBy=E1;versionNo=2;verifiedBy=E2;lastModifiedBy=E3;'],
])('%o keeps its own order', (Class, written) => {
  const read = new Class()
  read.setKeyValue(written.split(';').reverse().join(';'))
  expect(read.getKeyValue()).toBe(written)
})

test('approval limits have no base properties in their text', () => {
  const limits = new ApprovalRequiredDetails().with({ limit: 3, createdBy: 'E1' })
  expect(limits.getKeyValue()).toBe('limit=3;')
  limits.setKeyValue('isAdmin=True;isLPlusOneAdmin=1;createdBy=E2;')
  expect([limits.isAdmin, limits.isLPlusOneAdmin, limits.createdBy]).toEqual([true, false, 'E1'])
})
