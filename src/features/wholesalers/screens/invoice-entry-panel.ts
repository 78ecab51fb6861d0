import { WholeSalerInvoiceDetails } from '../../../records/wholesalers.ts'
import { Form, type FormField } from '../../../shell/widgets/form.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { ColumnPanel, RowPanel } from '../../../toolkit/panel.ts'
import { amountFault, type InvoiceEntry, missingAmount } from '../invoice-request.ts'
import type { PartyType } from '../party-photos.ts'

function fieldsOf(type: PartyType): FormField<WholeSalerInvoiceDetails>[] {
  const isWholesaler = type === 'Wholesaler'
  const word = isWholesaler ? 'Invoice' : 'Bill'
  const small = word.toLowerCase()
  return [
    { kind: 'text', key: 'invoiceNumber', hint: `${word} No.`, missing: `Please enter ${small} number ` },
    {
      kind: 'date',
      key: 'invoiceDate',
      hint: `${word} Date`,
      missing: `Please select ${small} date `,
      check: date => (date > new Date() ? `${word} date should not greaterthan today date` : undefined),
    },
    {
      kind: 'rupees',
      key: 'totalAmount',
      hint: `${word} Amount`,
      missing: missingAmount(word),
      check: amount => amountFault(amount, word),
    },
    ...(isWholesaler
      ? [
          {
            kind: 'choice',
            key: 'stockistCode',
            hint: 'Select Distributor',
            shows: 'stockistName',
            missing: 'Please select stockist',
          } as const,
        ]
      : []),
    { kind: 'picture', key: 'filePath', missing: `Please capture your ${isWholesaler ? small : word}` },
  ]
}

/** One invoice of a wholesaler, or one bill of a retailer, with its photo. */
export class InvoiceEntryPanel extends ColumnPanel {
  readonly form: Form<WholeSalerInvoiceDetails>
  readonly cancelButton = new MobileButton('Cancel')
  readonly stored: WholeSalerInvoiceDetails | undefined

  constructor(
    type: PartyType,
    distributors: readonly WholeSalerInvoiceDetails[],
    stored: WholeSalerInvoiceDetails | undefined,
  ) {
    super('invoice-entry')
    this.stored = stored
    this.form = new Form(fieldsOf(type))
    // Who has issued the invoice and left the firm since isn't among the others.
    const hasLeft =
      stored?.stockistName && !distributors.some(({ stockistCode }) => stockistCode === stored.stockistCode)
    if (type === 'Wholesaler') this.form.offer('stockistCode', hasLeft ? [...distributors, stored] : distributors)
    if (stored) this.form.fill(stored)
    const clear = new MobileButton('Clear', () => this.form.fill(new WholeSalerInvoiceDetails()))
    this.add(this.form, new RowPanel('invoice-buttons').add(this.cancelButton, clear))
  }

  get entry(): InvoiceEntry {
    return { entered: this.form.read(new WholeSalerInvoiceDetails()), stored: this.stored }
  }
}
