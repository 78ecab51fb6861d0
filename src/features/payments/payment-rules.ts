import type { Decimal } from '../../framework/decimal.ts'
import { cloneBusinessData } from '../../framework/record.ts'
import type { InvoiceMaster, InvoicePayment } from '../../records/invoices.ts'

/** Invoices of the firm to its stockists, or of these to the shops. */
export type InvoiceKind = 'Primary' | 'secondary'

/** What is wrong with an amount that is to be paid on each of the invoices, or nothing. Less than one only settles a rest. */
export function amountFault(amount: Decimal, invoices: readonly InvoiceMaster[]): string | undefined {
  const isRest = invoices.some(({ saleOrderValue }) => saleOrderValue?.compare(amount) === 0)
  if (amount.compare(1) < 0 && !isRest) return 'The Amount paid should not give less than or equal to zero'
  const isTooMuch = invoices.some(({ saleOrderValue }) => saleOrderValue && amount.compare(saleOrderValue) > 0)
  return isTooMuch ? ' Paid amount should not greater than balance amount.' : undefined
}

/** The invoices with what was paid on each. A cheque's details and the payment's own number travel beside the fields. */
export function paidInvoices(
  invoices: readonly InvoiceMaster[],
  payment: InvoicePayment,
  byCheque: boolean,
): InvoiceMaster[] {
  const { paidAmount, paymentMethod, paymentId, chequeNumber, chequeDate, bankName, branch, filePath } = payment
  const cheque = { chequeNumber, chequeDate, bankName, branch, filePath }
  return invoices.map(invoice => {
    const paid = cloneBusinessData(invoice).with({
      select: byCheque,
      discountValue: paidAmount?.round(2),
      generatedBy: paymentMethod,
    })
    const more = Object.entries({ paymentId, ...(byCheque && cheque) })
    for (const [key, value] of more) paid.setPropertyValue(key, value)
    return paid
  })
}
