import { expect, test } from 'vitest'
import { ProductWiseSalesData, SalesOrderMaster } from './sales-orders.ts'

test('keys that are read and never written keep their values', () => {
  const line = new ProductWiseSalesData()
  const order = new SalesOrderMaster()
  line.setKeyValue('stockistCode=S1;createdBy=E1;')
  order.setKeyValue('orderStatusCode=O1;')
  expect([line.stockistCode, line.createdBy, order.orderStatusCode]).toEqual(['S1', undefined, 'O1'])
})
