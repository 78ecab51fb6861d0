import { figureList } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { PurchaseOrderMasterExt } from '../../../records/orders.ts'
import { request } from '../../../shell/request.ts'
import { rowTexts } from '../../../shell/widgets/rows.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { openOrder } from './order-status-screen.ts'

/** Where a party is to be found, and what it has ordered so far. */
export class PartyOrdersScreen extends ReportPage {
  constructor(party: CallManagerData) {
    const { partyName, address1, locationName, city, postalCode, phoneNumber } = party
    super({
      pageId: 'PARTY_ORDERS',
      title: partyName ?? '',
      load: () => request('FMCG', 'GET_ORDER_DETAILS', { ORDER_DETAILS_INPUT_DATA: party }),
      show(answer) {
        const town = [city, postalCode].filter(Boolean).join('-')
        const address = rowTexts('Address', address1, locationName && `${locationName},`, town)
        const orders = answer
          .list(PurchaseOrderMasterExt, 'QUERY_DATA_LIST')
          .toSorted((a, b) => Number(b.orderDate) - Number(a.orderDate))
        return [
          new Panel('order-card').add(address, rowTexts(undefined, phoneNumber)),
          figureList(orders, {
            head: 'Order Id',
            lines: ({ orderId }) => [orderId],
            figures: [
              { head: 'Date', of: ({ orderDate }) => formatWidgetDate(orderDate), width: 9.5 },
              { head: 'Amount', of: ({ totalOrderValue }) => totalOrderValue, width: 8 },
            ],
            tap: ({ orderId }) => openOrder(orderId, partyName),
          }),
        ]
      },
      empty: '',
    })
  }
}
