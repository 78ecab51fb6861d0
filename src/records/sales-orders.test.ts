import { expect, test } from 'vitest'
import { InvoiceGenerationData, ProductWiseSalesData, SaleOrderStatus, SalesOrderMaster } from './sales-orders.ts'

test.each([
  [ProductWiseSalesData, 'stockistCode=S1;createdBy=E1;quantity=2;empCode=E2;', 'empCode=E2;quantity=2;'],
  [
    SalesOrderMaster,
    'orderStatusCode=O1;totalQuantity=0;createdOn=5;orderId=7;',
    'orderId=7;createdOn=5;totalQuantity=0;',
  ],
  [
    SaleOrderStatus,
    'createdOn=05/03/2016 14:30:00;processDate=06/03/2016 00:00:00;id=1;',
    'id=1;processDate=06/03/2016 00:00:00;createdOn=05/03/2016 14:30:00;',
  ],
  [InvoiceGenerationData, 'ageingDays=12;checkBox=TRUE;', 'ageingDays=12;checkBox=true;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('keys that are read and never written keep their values', () => {
  const [line, order] = [new ProductWiseSalesData(), new SalesOrderMaster()]
  line.setKeyValue('stockistCode=S1;createdBy=E1;')
  order.setKeyValue('orderStatusCode=O1;')
  expect([line.stockistCode, line.createdBy, order.orderStatusCode]).toEqual(['S1', undefined, 'O1'])
})
