import { expect, test } from 'vitest'
import { CallPlanningLockConfig, CustomerGroupingData, SampleInputData, WeeklyPlanner } from './call-planning.ts'

test.each([
  [
    WeeklyPlanner,
    'planDate=soon;startdate=5;Startdate=6;day=a;Day=b;createdBy=E1;accountManagerCode=c;',
    'Day=b;Startdate=6;createdBy=E1;planDate=soon;',
  ],
  [
    SampleInputData,
    'flagValue=1;createdBy=E1;customerCode=a;customerCode =b;visitCount =3;itemDetail=c;',
    'customerCode =b;visitCount =3;createdBy=E1;flagValue=1;',
  ],
  [
    CallPlanningLockConfig,
    'createdOn=04/03/2016 09:05:00;endDate=31/03/2016 00:00:00;configDate=25;',
    'configDate=25;endDate=31/03/2016 00:00:00;createdOn=04/03/2016 09:05:00;',
  ],
  [
    CustomerGroupingData,
    'location=L;approvalStatusId=12345678901234567890;verifiedBy=E1;',
    'approvalStatusId=12345678901234567890;verifiedBy=E1;location=L;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})
