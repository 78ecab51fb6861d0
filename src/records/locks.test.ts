import { expect, test } from 'vitest'
import { LockApprovalDetailsData, SyncLockApproval } from './locks.ts'

test.each([
  [
    SyncLockApproval,
    'lplusOne=L;dealerName=D;createdOn=9;requesteddate=7;fromdate=5;totaldays=0;reporttostatus=rts001;requestorcode=E1;',
    'totaldays=0;requestorcode=E1;reporttostatus=rts001;fromdate=5;requesteddate=7;createdOn=9;dealerName=D;lplusOne=L;',
  ],
  [
    LockApprovalDetailsData,
    'startDate=1001;lockDesc=x;createdOn=05/03/2016 14:07:09;lockType=Chemist Master;',
    'lockType=Chemist Master;createdOn=05/03/2016 14:07:09;lockDesc=x;startDate=1001;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})
