import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { formatDate } from '../../../framework/dates.ts'
import { InvoiceMaster } from '../../../records/invoices.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { InvoiceKind } from '../payment-rules.ts'
import { PaymentScreen } from './payment-screen.ts'

/** The invoices of one kind; a tap opens the payment of one. */
export class InvoiceListScreen extends PartyListScreen<InvoiceMaster> {
  constructor(kind: InvoiceKind) {
    const isPrimary = kind === 'Primary'
    super({
      pageId: 'INVOICE_LIST',
      title: isPrimary ? 'Primary Invoices' : 'Secondary Invoices',
      record: InvoiceMaster,
      load: () =>
        request('PAYMENT_TRACKING', isPrimary ? 'PRIMARY_ONLOAD_DATA' : 'STOCKIST_ONLOAD_DATA', {}, { remote: true }),
      list: 'INVOICE_DETAILS',
      empty: 'No invoices to pay.',
      card: {
        lines: ({ partyName = '', saleOrderId, invoiceNumber = '', invoiceDate }) => [
          `Party Name :${partyName}`,
          saleOrderId && `Order ID :${saleOrderId}`,
          `Invoice No : ${invoiceNumber}`,
          `Invoice Date : ${invoiceDate ? formatDate(invoiceDate, 'EEE MMM dd yyyy') : ''}`,
        ],
        taps: { details: invoice => pageNavigator.openPage(new PaymentScreen([invoice], kind)) },
      },
    })
  }
}
