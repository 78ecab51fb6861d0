import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { InvoiceGenerationData } from '../../../records/sales-orders.ts'
import { request } from '../../../shell/request.ts'
import { uploadGroups } from '../../../shell/upload.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { openOrder } from './order-status-screen.ts'

/** The orders that have left with an invoice; whoever brings one says so. */
export class RetailerOrderDeliveryStatusScreen extends PartyListScreen<InvoiceGenerationData> {
  constructor() {
    super({
      pageId: 'RETAILER_ORDER_DELIVERY_STATUS',
      title: 'Delivery Status',
      record: InvoiceGenerationData,
      load: () => request('FMCG', 'RETAILER_ORDER_DELIVERY_STATUS_ONLOAD'),
      list: 'RETAILER_ORDER_DELIVERY_STATUS_ONLOAD_OUTPUT_LIST',
      heading: count => `${count} on the way`,
      empty: 'No Data Retrived !!!',
      card: {
        lines: ({ partyName, dealerName, invoiceNumber, totalOrderValue, orderDate }) => [
          partyName,
          dealerName,
          invoiceNumber,
          formatWidgetDate(orderDate),
          `Rs.  ${totalOrderValue ?? ''}`,
        ],
        more: (card, order) => {
          const delivered = new MobileButton('Delivered', () => this.#deliver(order))
          card.add(delivered)
        },
      },
    })
  }

  async #deliver(order: InvoiceGenerationData): Promise<void> {
    const { invoiceNumber, partyName } = order
    if (!(await ask(`Has ${partyName} received the goods of ${invoiceNumber}?`))) return
    const answer = await request('FMCG', 'RETAILER_ORDER_DELIVERED', { DELIVERED_ORDER: order })
    if (!answer.ok) return
    uploadGroups()
    showToast(`${invoiceNumber} is delivered.`, 2000)
    this.reload()
  }
}

/** The territory's latest orders, each with the stockist who delivers it. */
export class StockistSalesOrderScreen extends PartyListScreen<DealerDetail> {
  constructor() {
    super({
      pageId: 'STOCKIST_SALES_ORDER',
      title: 'Stockist Sales Orders',
      record: DealerDetail,
      load: () => request('FMCG', 'SALES_ORDER_STOKCIST_ONLOAD'),
      list: 'SALES_ORDER_STOKCIST_ONLOAD',
      heading: count => `${count} in this month and the two before`,
      empty: 'No orders in this month and the two before',
      card: {
        lines: ({ dealerName, startDate: orderDate, id: orderId = '', distributorName: stockistName }) => [
          dealerName,
          formatWidgetDate(orderDate),
          String(orderId),
          stockistName,
        ],
        taps: { details: ({ id: orderId = '', dealerName }) => openOrder(String(orderId), dealerName) },
      },
    })
  }
}
