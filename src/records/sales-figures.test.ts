import { expect, test } from 'vitest'
import {
  CustomerWiseSales,
  EmployeeWiseSales,
  EmployeeWiseSalesFileDetails,
  IncentiveDetails,
  PcpmData,
  SAPPrimarySalesData,
} from './sales-figures.ts'

test.each([
  [
    CustomerWiseSales,
    'status=s;createdOn=05/03/2016 14:07:09;startDate=06/03/2016 00:00:00;',
    'startDate=06/03/2016 00:00:00;createdOn=05/03/2016 14:07:09;status=s;',
  ],
  [
    EmployeeWiseSales,
    'remarks=r;status=s;createdOn=05/03/2016 14:07:09;startDate=1001;',
    'startDate=1001;createdOn=05/03/2016 14:07:09;status=s;remarks=r;',
  ],
  [
    EmployeeWiseSalesFileDetails,
    'startDate=5;lastModifiedBy=E2;entityID=T;',
    'entityID=T;lastModifiedBy=E2;startDate=5;',
  ],
  [SAPPrimarySalesData, 'priQty=12.50;custCode=007;InvNo=no;', 'custCode=7;priQty=12.50;'],
  [IncentiveDetails, 'id=no;ispercentage=yes;formonth=5;', 'ispercentage=false;formonth=5;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('quarters are written from their fields, other figures from the map first', () => {
  const read = new PcpmData().with({ q1: 'field', id: 'field' })
  read.setPropertyValue('q1', 'map').setPropertyValue('id', 'map')
  expect(read.getKeyValue()).toBe('id=map;q1=field;')
})
