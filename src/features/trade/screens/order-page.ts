import './trade.css'
import { OrderFooter } from '../../../business/orders/order-footer.ts'
import { orderTotals } from '../../../business/orders/order-totals.ts'
import type { PurchaseOrderItem } from '../../../records/orders.ts'
import { showAlert } from '../../../shell/alert.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { OrderedItemsScreen } from './ordered-items-screen.ts'
import type { Place, TradeOrder } from './trade-order.ts'

export interface OrderPageOptions {
  pageId: string
  title: string
  /** The part of the range that the page has. */
  place: Place
  /** The question before the order is given up; pages within an order go back without one. */
  cancel?: string | undefined
}

/** A page on which an order is taken: what it comes to so far stands below, beside the way on. */
export class OrderPage extends PageContainer {
  protected readonly order: TradeOrder
  readonly #options: OrderPageOptions
  readonly #footer = new OrderFooter('Summary', () => this.#showSummary())

  constructor(order: TradeOrder, options: OrderPageOptions) {
    super(options.pageId)
    this.order = order
    this.#options = options
    this.el.classList.add('trade-page')
    this.head(options.title, [], () => this.#leave())
    this.setPageFooter(this.#footer)
    this.own(order.watch(() => this.#sum()))
    if (options.cancel) this.own(order)
    this.#sum()
  }

  #items(): PurchaseOrderItem[] {
    return this.order.items(this.#options.place)
  }

  #sum(): void {
    const { totalQuantity, totalOrderValue } = orderTotals(this.#items())
    this.#footer.showAmount(`Tot. Qty- ${totalQuantity} Tot. value- `, String(totalOrderValue.round(2, 'up')))
  }

  #showSummary(): void {
    const { cancel, place } = this.#options
    if (!this.#items().length) return void showAlert('You should take order for atlease one brand')
    pageNavigator.openPage(new OrderedItemsScreen(this.order, cancel ? undefined : place))
  }

  async #leave(): Promise<void> {
    const { cancel } = this.#options
    if (!cancel || !this.order.items().length) return pageNavigator.goBack()
    if (!(await ask(cancel))) return
    this.order.forget()
    pageNavigator.goBackTo(this.order.start.landing)
  }
}
