import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { copyBusinessData } from '../../../framework/record.ts'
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
  readonly clearButton = new MobileButton('Clear', () => this.form.fill(new WholeSalerInvoiceDetails()))
  /** The invoice before the user changes it. */
  readonly #invoice: WholeSalerInvoiceDetails
  readonly #isNew: boolean

  constructor(
    type: PartyType,
    distributors: readonly WholeSalerInvoiceDetails[],
    stored: WholeSalerInvoiceDetails | undefined,
  ) {
    super('invoice-entry')
    this.#isNew = !stored
    this.form = new Form(fieldsOf(type))
    // Who has issued the invoice and left the firm since isn't among the others.
    const hasLeft =
      stored?.stockistName && !distributors.some(({ stockistCode }) => stockistCode === stored.stockistCode)
    if (type === 'Wholesaler') this.form.offer('stockistCode', hasLeft ? [...distributors, stored] : distributors)
    if (stored) this.form.fill(stored)
    this.#invoice = stored ?? new WholeSalerInvoiceDetails().with({ id: newPrefixedRecordId('INV-') })
    // Of what is stored, a field may show less, such as the day of a moment.
    if (stored) this.#invoice = this.#read()
    this.add(this.form, new RowPanel('invoice-buttons').add(this.cancelButton, this.clearButton))
  }

  get entry(): InvoiceEntry {
    return { entered: this.#read(), stored: this.#isNew ? undefined : this.#invoice }
  }

  /** Goes on with a new invoice that was entered before and isn't saved. */
  resume(unsaved: WholeSalerInvoiceDetails): void {
    this.#invoice.id = unsaved.id ?? this.#invoice.id
    this.form.fill(unsaved)
  }

  #read(): WholeSalerInvoiceDetails {
    return this.form.read(copyBusinessData(this.#invoice, new WholeSalerInvoiceDetails()))
  }
}
