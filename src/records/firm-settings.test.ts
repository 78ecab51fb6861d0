import { expect, test } from 'vitest'
import { RoleBasedApprovalDetails } from './firm-settings.ts'

test('the approval of a customer neither writes nor reads who created the row', () => {
  const approval = new RoleBasedApprovalDetails().with({ createdBy: 'E1', id: '7' })
  approval.setKeyValue('createdBy=E2;')
  expect([approval.createdBy, approval.getKeyValue()]).toEqual(['E1', 'id=7;'])
})
