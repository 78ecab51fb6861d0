import { expect, test } from 'vitest'
import { PurchaseOrderConfirmationFileDetails, PurchaseOrderItem, PurchaseOrderMaster } from './orders.ts'

test('an order line reads its own free quantity in any letter case, every other key exactly', () => {
  const line = new PurchaseOrderItem()
  line.setKeyValue('remarks=x;OWNFREECOUNT=3;startdate=1;Enddate=2;availableQuantity=12345678901;')
  expect(line.getKeyValue()).toBe('Enddate=2;availableQuantity=12345678901;ownFreeCount=3;remarks=x;')
})

test('an order reads its approver under the capital key alone', () => {
  const order = new PurchaseOrderMaster()
  order.setKeyValue('approverId=1;')
  expect(order.ApproverId).toBeUndefined()
  order.setKeyValue('ApproverId=2;')
  expect([order.ApproverId, order.getPropertyValue('ApproverId')]).toEqual(['2', '2'])
})

test('a confirmation keeps its order date to the millisecond and writes base dates as text', () => {
  const written = 'fileId=FILE-1;orderDate=1457149622345;createdOn=05/03/2016 09:07:02;'
  const read = new PurchaseOrderConfirmationFileDetails()
  read.setKeyValue(written)
  expect(read.createdOn).toEqual(new Date(2016, 2, 5, 9, 7, 2))
  expect(read.getKeyValue()).toBe(written)
})
