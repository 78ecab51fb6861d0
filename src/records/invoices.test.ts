import { expect, test } from 'vitest'
import { InvoiceItem, InvoiceMaster, InvoiceSequence, InvoiceStatus } from './invoices.ts'

test('an invoice keeps a sale order date that it read out of its property map', () => {
  const invoice = new InvoiceMaster()
  invoice.setKeyValue('saleOrderDate=1000;invoiceDate=2000;createdOn=05/03/2016 09:07:02;')
  expect([invoice.saleOrderDate, invoice.invoiceDate]).toEqual([new Date(1000), new Date(2000)])
  expect(invoice.createdOn).toEqual(new Date(2016, 2, 5, 9, 7, 2))
  expect(invoice.getPropertyValue('saleOrderDate')).toBeUndefined()
})

test('an invoice line reads and writes two properties under other keys', () => {
  const line = new InvoiceItem()
  line.setKeyValue('draftQuantity=5;invoiceSchemeCode=S0;')
  expect(line.getKeyValue()).toBe('')
  line.setKeyValue('draftquantity=5;invoiceSchemeId=S1;')
  expect([line.draftQuantity, line.getPropertyValue('invoiceSchemeCode')]).toEqual([5n, 'S1'])
  expect(line.getKeyValue()).toBe('draftquantity=5;invoiceSchemeId=S1;')
})

test('an invoice sequence writes some base properties and reads none', () => {
  const sequence = new InvoiceSequence().with({ createdBy: 'E1', entityID: 'X', createdOn: new Date(2016, 2, 5) })
  sequence.setKeyValue('logStatus=L;yearSequence=2016;entityID=Y;')
  expect(sequence.getKeyValue()).toBe('logStatus=L;entityID=X;createdOn=05/03/2016 00:00:00;yearSequence=2016;')
})

test('an invoice status keeps its two amounts apart and writes every date as text', () => {
  const written = 'balanceAmt=120.50;totalPaidAmt=79.50;dueDate=05/03/2016 09:07:02;createdOn=06/03/2016 00:00:00;'
  const status = new InvoiceStatus()
  status.setKeyValue(written)
  expect(status.getKeyValue()).toBe(written)
})
