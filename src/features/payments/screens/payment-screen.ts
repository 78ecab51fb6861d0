import './payments.css'
import { sendPicture } from '../../../business/pictures/send-picture.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { InvoiceMaster, InvoicePayment } from '../../../records/invoices.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { UnsavedRecord } from '../../../shell/unsaved-entries.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { Form, type FormField } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { moneyText } from '../../../toolkit/currency.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { amountFault, type InvoiceKind, paidInvoices } from '../payment-rules.ts'

const chequeFields: FormField<InvoicePayment>[] = [
  {
    kind: 'text',
    key: 'chequeNumber',
    hint: 'Cheque No.',
    upper: true,
    missing: 'ChequeNo not be Null or Empty. Please Enter Cheque No',
  },
  {
    kind: 'date',
    key: 'chequeDate',
    hint: 'CHEQUE DATE',
    missing: 'Cheque Date should not be Null or Empty. Please Enter Cheque Date',
  },
  {
    kind: 'text',
    key: 'bankName',
    hint: 'Bank Name',
    upper: true,
    missing: 'Bank Name should not be Null or Empty. Please Enter Bank Name',
  },
  {
    kind: 'text',
    key: 'branch',
    hint: 'Branch',
    upper: true,
    missing: 'Branch should not be Null or Empty. Please Enter Branch',
  },
]

/** A payment on invoices, by cheque with a photo of it. What is entered outlives the client until it is saved. */
export class PaymentScreen extends PageContainer {
  readonly #kind: InvoiceKind
  readonly #unsaved: UnsavedRecord<InvoicePayment>
  readonly #mode = new Form<InvoicePayment>([
    {
      kind: 'choice',
      key: 'paymentMethod',
      hint: 'Payment Mode*',
      shows: 'description',
      keeps: 'code',
      missing: 'Please select payment mode',
    },
  ])
  readonly #fields = new Panel()
  #details = new Form<InvoicePayment>([])
  #invoices: InvoiceMaster[] = []
  #modes: ListValue[] = []
  #paymentId = newPrefixedRecordId('PAY-')

  constructor(invoices: readonly InvoiceMaster[], kind: InvoiceKind) {
    super('PAYMENT_SCREEN')
    this.#kind = kind
    const numbers = invoices.map(({ invoiceNumber }) => invoiceNumber).join()
    this.#unsaved = this.own(new UnsavedRecord(`PAYMENT_${kind}_${numbers}`, InvoicePayment, () => this.#entered))
    this.head('Payment Screen')
    this.#mode.on('value', () => {
      this.#showFields()
      this.#unsaved.changed()
    })
    this.on('input', () => this.#unsaved.changed())
    this.#load(invoices)
  }

  save(): Promise<void> {
    return this.once(async () => {
      const fault = this.#mode.fault() || this.#details.fault()
      if (fault) return void showAlert(fault)
      const isSaved = await this.#send()
      if (!isSaved) return
      this.#unsaved.forget()
      showToast('Payment saved successfully.', 3000)
      this.goBackIfShown()
    })
  }

  get #byCheque(): boolean {
    const { paymentMethod } = this.#entered
    return is(this.#modes.find(({ code }) => code === paymentMethod)?.description, 'cheque')
  }

  get #due(): Decimal {
    return Decimal.sum(this.#invoices.map(({ saleOrderValue }) => saleOrderValue))
  }

  get #entered(): InvoicePayment {
    const payment = new InvoicePayment().with({ paymentId: this.#paymentId, dueAmount: this.#due })
    return this.#details.read(this.#mode.read(payment))
  }

  async #load(invoices: readonly InvoiceMaster[]): Promise<void> {
    const service =
      this.#kind === 'Primary' ? 'PAYMENT_TRACKING_PRIMARY_DATA' : 'STOCKIST_PAYMENT_TRACKING_PRIMARY_DATA'
    const lists = { BALANCE_AMOUNT_DATA: invoices }
    const answer = await request('PAYMENT_TRACKING', service, {}, { lists, remote: true })
    if (!answer.ok) return
    this.#invoices = answer.list(InvoiceMaster, 'PRIMARY_BALANCE_AMOUNT_DATA')
    this.#modes = answer.list(ListValue, 'PAYMENT_MODE_DETAILS')
    if (!this.#invoices.length) return this.setPageContent(new WidgetLabel('Nothing is left to pay.', 'empty-list'))
    this.#mode.offer('paymentMethod', this.#modes)
    const unsaved = await this.#unsaved.findRecord()
    // Where less is due than when it was entered, the firm has it, though the phone hasn't heard the answer.
    const isPaid = unsaved?.dueAmount && unsaved.dueAmount.compare(this.#due) > 0
    if (unsaved && !isPaid) this.#fill(unsaved)
    else this.#showFields()
    this.showTools([
      ['resources/images/icon/tick.png', 'Save', () => this.save()],
      ['resources/images/icon/clear.png', 'Clear', () => this.#fill(new InvoicePayment())],
    ])
    const totals = this.#invoices.map(({ invoiceNumber, orderValue, amountPaid, saleOrderValue }) =>
      new Panel('invoice-total').add(
        new WidgetLabel(invoiceNumber, 'row-title'),
        facts({
          'Total Amount :': moneyText(orderValue),
          'Total Amt Paid :': moneyText(amountPaid),
          'Balance Amt : ': moneyText(saleOrderValue),
        }),
      ),
    )
    this.setPageContent(new ColumnPanel('payment').add(...totals, this.#mode, this.#fields))
  }

  /** One without an id is a new payment: under the id of one that was sent it would take its place at the firm. */
  #fill(payment: InvoicePayment): void {
    this.#paymentId = payment.paymentId ?? newPrefixedRecordId('PAY-')
    this.#mode.fill(payment)
    this.#showFields()
    this.#details.fill(payment)
    this.#unsaved.changed()
  }

  /** The fields of the chosen mode, empty. */
  #showFields(): void {
    const byCheque = this.#byCheque
    this.#details = new Form([
      ...(byCheque ? chequeFields : []),
      {
        kind: 'rupees',
        key: 'paidAmount',
        hint: 'Amount',
        missing: 'Please enter amount paid',
        check: amount => amountFault(amount, this.#invoices),
      },
      ...(byCheque
        ? [{ kind: 'picture', key: 'filePath', label: 'Cheque', missing: 'Please Provide Cheque Image' } as const]
        : []),
    ])
    this.#details.on('value', () => this.#unsaved.changed())
    this.#fields.showOnly(this.#details)
  }

  async #send(): Promise<boolean> {
    const payment = this.#entered
    if (payment.filePath) {
      payment.filePath = await sendPicture(payment.filePath, `Cheque${payment.paymentId}`)
      if (!payment.filePath) return false
    }
    const lists = { SAVE_DATA: paidInvoices(this.#invoices, payment, this.#byCheque) }
    const data = { PAYMENT_TRACK: new ListValue().with({ code: this.#kind }) }
    const options = { lists, remote: true }
    return (await request('PAYMENT_TRACKING', 'PAYMENT_TRACKING_SAVE_SERVICE', data, options)).ok
  }
}
