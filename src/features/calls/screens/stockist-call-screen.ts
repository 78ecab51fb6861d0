import { getTenantId } from '../../../framework/client-manager.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { getOpenEndDate } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { newBigIntegerRecordId, newPrefixedRecordId } from '../../../framework/ids.ts'
import { Event } from '../../../records/calendar.ts'
import { PersonalOrderBookingData } from '../../../records/call-products.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import type { InvoicePayment } from '../../../records/invoices.ts'
import type { StockistStockReview } from '../../../records/stockist-sales.ts'
import { showAlert } from '../../../shell/alert.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { request } from '../../../shell/request.ts'
import type { CallRequest } from '../call-request.ts'
import { type CallOpener, CallPage } from './call-page.ts'
import type { CallTab } from './call-tab.ts'
import { PaymentTab, StockistDetailsTab, StockistOrderTab } from './tabs/stockist-tabs.ts'

/** Asks for the stockist's details and all products once for both tabs, and again only when that failed. */
function askForDetails(call: CallManagerData): () => Promise<FrameworkContext> {
  let asked: Promise<FrameworkContext> | undefined
  return async () => {
    asked ??= request('CALL_MANAGER', 'GET_STOCKIST_DETAILS', { CALL_MANAGER_DATA: call }, { quiet: true })
    const answer = await asked
    if (!answer.ok) asked = undefined
    return answer
  }
}

/** Reports a call on a stockist: the stock, a payment and what is ordered. */
export class StockistCallScreen extends CallPage {
  // The page keeps these, so that a further save replaces what the first one may have stored.
  readonly #eventId: string
  readonly #reviewId = newPrefixedRecordId('STOCK-')
  readonly #paymentId = newPrefixedRecordId('PAY-')
  readonly #details: StockistDetailsTab
  readonly #payment: PaymentTab
  readonly #orders: StockistOrderTab

  constructor(call: CallManagerData, opener: CallOpener) {
    const ask = askForDetails(call)
    const details = new StockistDetailsTab(call, ask)
    const payment = new PaymentTab()
    const orders = new StockistOrderTab(ask)
    const offer = (icon: string, tab: CallTab) => ({ icon: `resources/images/icon/${icon}.png`, create: () => tab })
    const list: CallOpener = {
      selectedEmployee: opener.selectedEmployee,
      onCallSaved: () => {
        if (payment.payment.filePath) sendPictures()
        opener.onCallSaved()
      },
    }
    // No call on a stockist is a draft.
    super(call.setPropertyValue('DISABLE_DRAFT_CALL_SYS', 'true'), list, {
      pageId: 'STOCKIST',
      module: 'STOCKIST_CALL_MANAGER',
      group: 'STOCKIST_SCREEN',
      offered: {
        'Stockist Details': offer('stock1', details),
        'Payment Details': offer('brandPromotion', payment),
        'Order Details': offer('POB', orders),
      },
    })
    this.#eventId = call.eventId || newPrefixedRecordId('')
    this.#details = details
    this.#payment = payment
    this.#orders = orders
  }

  /** What is missing for a payment, or was entered without one. */
  validatePayment(): string[] {
    const { paymentStatus, chequeNumber, bankName, paidAmount } = this.#payment.payment
    const fields = [
      ['cheque number', chequeNumber, ' '],
      ['bank name', bankName, ''],
      ['amount', paidAmount, ''],
    ] as const
    return fields.flatMap(([name, value, end]) => {
      if (paymentStatus) return value === undefined ? `Please enter ${name}` : []
      return value === undefined ? [] : `Please clear ${name} because the payment is not receive${end}`
    })
  }

  buildStockistEvent(): Event {
    const { partyCode, partyName, accountManagerCode, startDate, attendeeCode: createdBy } = this.call
    return new Event().with({
      eventID: this.#eventId,
      eventFlag: this.#details.isReceived,
      remarks: [this.#payment.payment.remarks, this.#details.remarks].filter(Boolean).join('\n') || undefined,
      partyType: 'Stockist',
      partyCode,
      partyName,
      accountManagerCode,
      startDate,
      endDate: startDate,
      createdOn: new Date(),
      createdBy,
    })
  }

  /** The stock as it was entered; without an id when nothing was. */
  buildStockReview(): StockistStockReview {
    const { review } = this.#details
    const { openingStock, currentSales, closeStock, totalStock } = review
    const isEmpty = [openingStock, currentSales, closeStock, totalStock].every(value => value === undefined)
    review.totalStock = totalStock ?? Decimal.zero
    if (isEmpty) return review
    const { partyCode: stockistCode, startDate: orderDate, attendeeCode: createdBy } = this.call
    return review.with({ id: this.#reviewId, stockistCode, orderDate, createdOn: new Date(), createdBy })
  }

  /** The payment as it was entered; without an id when nothing was paid. */
  buildInvoicePayment(): InvoicePayment {
    const { payment } = this.#payment
    if (!this.#isPaid) return payment.with({ paymentStatus: false, filePath: undefined })
    const { partyCode: stockistCode, startDate: paymentDate, attendeeCode: createdBy } = this.call
    return payment.with({
      paymentId: this.#paymentId,
      stockistCode,
      paymentDate,
      paidAmount: payment.paidAmount ?? Decimal.zero,
      createdOn: new Date(),
      createdBy,
    })
  }

  protected override request(): CallRequest {
    const { call } = this
    const payment = this.buildInvoicePayment()
    const photo = payment.filePath ? this.#photoOf(payment, payment.filePath) : undefined
    return {
      service: 'SAVE_STOCKIST_ORDER_DETAILS',
      data: {
        SAVE_CALL_MANAGER_DATA: call,
        CALL_MANAGER_DATA: call,
        EVENT_INPUT_DATA: this.buildStockistEvent(),
        STOCKIST_STOCK_REVIEW_INPUT_DATA: this.buildStockReview(),
        INVOICE_PAYMENT_INPUT_DATA: payment,
        UPLOAD_FILE_DETAILS: photo,
      },
      lists: { PERSONAL_ORDER_BOOKING_DATA_INPUT_LIST: this.#bookings() },
    }
  }

  /** In a firm without the payment's tab nothing is paid. */
  get #isPaid(): boolean {
    return !!this.tabs.find('Payment Details') && !!this.#payment.payment.paymentStatus
  }

  protected override async maySave(): Promise<boolean> {
    if (this.#details.fault()) {
      this.tabs.showTab(this.#details)
      return false
    }
    const [fault] = this.tabs.find('Payment Details') ? this.validatePayment() : []
    if (!fault) return true
    this.tabs.showTab(this.#payment)
    showAlert(fault)
    return false
  }

  /**
   * The photo stays on the phone until it can be sent; the payment names it as it will stand on the server. A visit can
   * have several payments.
   */
  #photoOf(payment: InvoicePayment, localFilePath: string): CustomerImageMap {
    const fileName = `${this.#paymentId}${this.#eventId}.jpg`
    payment.with({ fileName, filePath: `${getTenantId()}/CustomerImages/${fileName}` })
    return new CustomerImageMap().with({
      id: newBigIntegerRecordId(),
      ownerid: this.#eventId,
      ownerType: 'Purchase Order',
      imageTo: fileName,
      localFilePath,
      createdOn: new Date(),
      startDate: new Date(),
      endDate: getOpenEndDate(),
      createdBy: this.call.attendeeCode,
    })
  }

  #bookings(): PersonalOrderBookingData[] {
    const { attendeeCode: employeeCode, partyCode: requestorId, startDate: date } = this.call
    return this.#orders.orders.map(([{ productCode }, quantity]) =>
      new PersonalOrderBookingData().with({
        id: newPrefixedRecordId('ORDER-'),
        requestorType: 'STOCKIST',
        requestorId,
        eventId: this.#eventId,
        employeeCode,
        productCode,
        quantity,
        date,
        status: 'Pending',
        createdOn: new Date(),
        createdBy: employeeCode,
      }),
    )
  }
}
