import { expect, test } from 'vitest'
import { Customer, CustomerMasterUploadData } from './customers.ts'

test("an uploaded customer's phone number is stored and sent, yet never stands in the text", () => {
  const row = new CustomerMasterUploadData().with({ phoneNo: '5' })
  expect(row.getKeyValue()).toBe('')
  expect(row.columnList).toContain('phoneNo')
  expect(CustomerMasterUploadData.shape.rpcOrder.map(p => p.name)).toContain('phoneNo')
})

test("a customer's programme id travels between association and check box", () => {
  const order = Customer.shape.rpcOrder.map(p => p.name)
  expect(order.slice(5, 8)).toEqual(['association', 'olviId', 'checkboxDoctor'])
})
