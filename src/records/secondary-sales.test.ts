import { expect, test } from 'vitest'
import {
  SecondarySales,
  SecondarySalesChangedDetails,
  SecondarySalesInvoiceData,
  SecondarySalesMaster,
  SecondarySalesWeekly,
  SecondarySalesWeeklyMaster,
} from './secondary-sales.ts'

test.each([
  [SecondarySales, 'createdBy=E1;closingQuantity=4;salesQty=1;week=3;freeQty=2;', 'closingQuantity=4;freeQty=2;'],
  [SecondarySalesWeekly, 'freeQty=2;week=3;scannedNamePercentage=87.5;', 'scannedNamePercentage=87.5;week=3;'],
  [
    SecondarySalesMaster,
    'endDate=9;approvedOn=8;createdBy=E1;mgrApprovalReq=no;',
    'createdBy=E1;approvedOn=8;endDate=9;mgrApprovalReq=false;',
  ],
  [
    SecondarySalesWeeklyMaster,
    'week=3;mgrApprovalReq=true;accountManagerCode=A1;month=May;',
    'month=May;accountManagerCode=A1;week=3;',
  ],
  [
    SecondarySalesChangedDetails,
    'createdOn=05/03/2016 14:30:00;versionNo=1;salesQuantity=1;salesQty=2;',
    'salesQty=2;versionNo=1;createdOn=05/03/2016 14:30:00;',
  ],
  [SecondarySalesInvoiceData, 'createdBy=E1;select=TRUE;billDoc=B1;', 'billDoc=B1;select=true;'],
])('%o reads its own keys only', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('a bill line writes no base property', () => {
  expect(new SecondarySalesInvoiceData().with({ createdBy: 'E1', id: '1' }).getKeyValue()).toBe('id=1;')
})
