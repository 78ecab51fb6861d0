import { expect, test } from 'vitest'
import {
  ApprovalDetails,
  ApprovalType,
  CityClassMap,
  DivisionBasedProductBucketDetails,
  RoleBasedApprovalDetails,
} from './firm-settings.ts'

test.each([
  [ApprovalDetails, 'startdate=1;Startdate=2;lastModifiedBy=E1;roleid=R1;', 'roleid=R1;lastModifiedBy=E1;Startdate=2;'],
  [ApprovalType, 'approvalstartdate=2;createdBy=E1;startdate=1;', 'startdate=1;createdBy=E1;approvalstartdate=2;'],
  [RoleBasedApprovalDetails, 'createdBy=E1;id=7;AcmCode=T1;', 'AcmCode=T1;id=7;'],
  [CityClassMap, 'createdOn=1000;areeCode=A1;', 'areeCode=A1;createdOn=1000;'],
  [
    DivisionBasedProductBucketDetails,
    'selected=no;createdOn=05/03/2016 14:07:09;endDate=06/03/2016 00:00:00;',
    'endDate=06/03/2016 00:00:00;createdOn=05/03/2016 14:07:09;selected=false;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('the approval of a customer neither writes nor reads who created the row', () => {
  const approval = new RoleBasedApprovalDetails().with({ createdBy: 'E1', id: '7' })
  approval.setKeyValue('createdBy=E2;')
  expect([approval.createdBy, approval.getKeyValue()]).toEqual(['E1', 'id=7;'])
})
