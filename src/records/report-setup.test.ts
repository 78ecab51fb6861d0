import { expect, test } from 'vitest'
import { LandingScreenDetails, ProcessDataAndEmployeeDetails, ReportDataColumnDetails } from './report-setup.ts'

test.each([
  [
    ProcessDataAndEmployeeDetails,
    'noofholidays=4;secvalue=5;noofmeetingdays=3;createdOn=05/03/2016 14:07:09;',
    'noofmeetingdays=3;secvalue=5;createdOn=05/03/2016 14:07:09;',
  ],
  [
    ReportDataColumnDetails,
    'screenId=S;lastModifiedBy=E2;entityID=T;createdOn=5;ValueTO=9;isrequred=TRUE;',
    'isrequred=true;ValueTO=9;createdOn=5;entityID=T;lastModifiedBy=E2;screenId=S;',
  ],
  [
    LandingScreenDetails,
    'screenId=S;createdOn=05/03/2016 14:07:09;width=50%;',
    'width=50%;createdOn=05/03/2016 14:07:09;screenId=S;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})
