import { OrderFooter } from '../../../business/orders/order-footer.ts'
import { PartyCardList } from '../../../business/parties/party-card-list.ts'
import type { PurchaseOrderItem } from '../../../records/orders.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { variantText } from '../trade-lines.ts'
import { OrderConfirmationScreen } from './trade-confirmation-screen.ts'
import type { Place, TradeOrder } from './trade-order.ts'

const ownSchemes =
  'Your order is eligible for value base scheme, please check some of the order item have its own scheme. You can also split it into smaller orders.'

function itemLines(item: PurchaseOrderItem): string[] {
  const { quantity, freeQuantity, orderValue, discountRate, discountValue, taxValue } = item
  const facts = [
    ['Quantity : ', quantity],
    ['Free Qty : ', freeQuantity],
    ['Disc % : ', discountRate],
    ['Disc Value : ', discountValue],
    ['Order Value : ', orderValue],
    ['Tax Value : ', taxValue],
    ['Total Value : ', orderValue && taxValue && orderValue.plus(taxValue)],
  ] as const
  return [variantText(item), ...facts.flatMap(([label, value]) => (value === undefined ? [] : `${label}${value}`))]
}

/** What was ordered, all of it or within a place of the range. The whole order goes on to its confirmation. */
export class OrderedItemsScreen extends PageContainer {
  constructor(order: TradeOrder, place?: Place) {
    super('ORDER_ITEMS')
    this.el.classList.add('trade-page')
    this.head('Order Summary')
    const total = order.total(place)
    const { items, header, missed } = total
    const confirm = (): void => {
      if (missed) showToast(ownSchemes, 7000)
      else pageNavigator.openPage(new OrderConfirmationScreen(order, total))
    }
    // Past the brands, to the range.
    const goBack = (): void => {
      pageNavigator.goBack()
      pageNavigator.goBack()
    }
    const footer = place ? new OrderFooter('Done', goBack) : new OrderFooter('Continue', confirm)
    footer.showAmount(`Tot. Qty- ${header.totalQuantity} Tot. value- `, String(header.totalOrderValue.round(2, 'up')))
    const list = new PartyCardList<PurchaseOrderItem>({ lines: itemLines })
    list.el.classList.add('order-items')
    list.setRecordListItems(items)
    this.setPageContent(list)
    this.setPageFooter(footer)
  }
}
