import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { User } from '../../../framework/records/security.ts'
import { StockistMasterData } from '../../../records/stockists.ts'
import { request } from '../../../shell/request.ts'
import { choose } from '../../../shell/widgets/questions.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { OrderParty } from '../order-request.ts'
import type { OpenOrder } from './open-order.ts'
import { OrderProductListScreen } from './order-product-list.ts'

export interface OrderStart {
  visit?: OpenOrder['visit']
  /** Why the order is taken away from the party. */
  remark?: string | undefined
  /** The products take the place of the page. */
  replaces?: boolean
}

/** Asks who delivers, where there is a choice, and opens the products. */
export async function startOrder(
  { dealer, stockist }: OrderParty,
  { visit, remark, replaces = false }: OrderStart = {},
): Promise<void> {
  const page = pageNavigator.currentPage
  const [module, service] = visit
    ? ['DCR_ORDER', 'SUPER_STOCKIST_LIST']
    : ['DEALER_ORDER', 'DEALER_ORDER_SUPER_STOCKIST_LIST']
  const data = { CALL_DETAILS: visit?.call, DEALER_DETAIL: dealer, STOCKIST_DETAIL: stockist }
  const answer = await request(module, service, data)
  const user = answer.output(User, 'SEC_USER_DETAIL')
  if (!answer.ok || !user) return
  let [supplier, ...others] = answer.list(StockistMasterData, 'QUERY_DATA_LIST')
  if (supplier && others.length) {
    const all = [supplier, ...others]
    const chosen = await choose('Stockist List', all, s => s.stockistName, { search: 'Stockist Name' })
    if (!chosen) return
    supplier = chosen[0]
  }
  if (pageNavigator.currentPage !== page) return
  const party = { dealer, stockist, supplier }
  const orderId = newPrefixedRecordId('')
  const order: OpenOrder = { orderId, party, user, visit, remark, colleagues: [], people: [] }
  pageNavigator.showPage(new OrderProductListScreen(order), !replaces)
}
