import './pre-call-orders-screen.css'
import { PartyCardList } from '../../../business/parties/party-card-list.ts'
import { PurchaseOrderMaster } from '../../../records/orders.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { openedSection } from '../../../shell/widgets/collapsible-panel.ts'
import { moneyText } from '../../../toolkit/currency.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

/** What the party ordered before, the latest first. */
export class PreCallOrderDetailsScreen extends PageContainer {
  readonly #orders = new PartyCardList<PurchaseOrderMaster>({
    lines: ({ productName, totalOrderValue, orderDate, orderValue }) => [
      productName,
      moneyText(totalOrderValue),
      formatWidgetDate(orderDate),
      moneyText(orderValue),
    ],
  })

  constructor(dealerCode: string | undefined) {
    super('PRE_CALL_ORDER_DETAILS')
    this.#orders.el.classList.add('earlier-orders')
    this.head(' Pre Call Order Details')
    this.setPageContent(openedSection('Product Details', this.#orders))
    this.#load(new PurchaseOrderMaster().with({ dealerCode }))
  }

  async #load(wanted: PurchaseOrderMaster): Promise<void> {
    const service = 'CALL_MANAGER_ONLOAD_PRE_ORDER_DETAILS'
    const answer = await request('CALL_MANAGER', service, { PURCHASE_ORDER_MASTER: wanted })
    if (!answer.ok) return
    const orders = answer.list(PurchaseOrderMaster, 'PRE_PRODUCT_ORDER_LIST')
    if (!orders.length) showAlert('No data retreived.')
    this.#orders.setRecordListItems(orders)
  }
}
