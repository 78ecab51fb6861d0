import { expect, test } from 'vitest'
import { operations } from '../../../demo-server/operations/payments.ts'
import { ask, openFirm } from '../../../demo-server/test-firm.ts'
import { Decimal } from '../../framework/decimal.ts'
import { ListValue } from '../../framework/records/foundation.ts'
import { sql } from '../../framework/sql.ts'
import { InvoiceMaster, InvoicePayment } from '../../records/invoices.ts'
import { paidInvoices } from './payment-rules.ts'

test('the firm keeps all that a cheque says, and a payment as it was sent last', async () => {
  const order = { orderId: 'PO1', partyCode: 'C1', accountManagerCode: 'AM1', totalOrderValue: Decimal.from('500.50') }
  const db = await openFirm({ sfa_purchase_order_master: [order] })
  const services = await operations.PAYMENT_TRACKING?.()
  const day = new Date(2026, 2, 1)
  const cheque = {
    chequeNumber: 'X1',
    chequeDate: day,
    bankName: 'BANK',
    branch: 'LAKE',
    filePath: 'umbrix/Cheque1.jpg',
  }
  const pay = async (paidAmount: string) => {
    const payment = new InvoicePayment().with({ paymentId: 'PAY-1', paymentMethod: 'CHQ', ...cheque })
    const invoice = new InvoiceMaster().with({ invoiceNumber: 'SI-PO1' })
    const SAVE_DATA = paidInvoices([invoice], payment.with({ paidAmount: Decimal.from(paidAmount) }), true)
    const PAYMENT_TRACK = new ListValue().with({ code: 'secondary' })
    return (await ask(db, services?.PAYMENT_TRACKING_SAVE_SERVICE, { SAVE_DATA, PAYMENT_TRACK })).message
  }
  expect([await pay('300'), await pay('500.50'), await pay('500.51')]).toEqual([
    '',
    '',
    "SI-PO1 can't take this amount.",
  ])
  const kept = await db.select(InvoicePayment, sql`select * from server_payment`)
  expect(kept).toHaveLength(1)
  expect(kept[0]).toMatchObject({ ...cheque, paymentId: 'PAY-1', invoiceNumber: 'SI-PO1', paymentMethod: 'CHQ' })
  expect(String(kept[0]?.paidAmount)).toBe('500.50')
})
