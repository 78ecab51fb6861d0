import { Decimal } from '../../framework/decimal.ts'
import type { PurchaseOrderItem } from '../../records/orders.ts'

/** The sums of an order, under the names that its header has for them. */
export function orderTotals(items: readonly PurchaseOrderItem[]) {
  return {
    orderValue: Decimal.sum(items.map(({ orderValue }) => orderValue)),
    totalTaxValue: Decimal.sum(items.map(({ taxValue }) => taxValue)),
    totalOrderValue: Decimal.sum(items.map(({ netValue }) => netValue)),
    totalQuantity: items.reduce((total, { quantity = 0 }) => total + quantity, 0),
  }
}
