import { Decimal } from '../../framework/decimal.ts'
import type { PurchaseOrderItem } from '../../records/orders.ts'

/** The sums of an order, under the names that its header has for them. */
export function orderTotals(items: readonly PurchaseOrderItem[]) {
  const sum = (of: 'orderValue' | 'netValue' | 'taxValue'): Decimal =>
    items.reduce((total, item) => total.plus(item[of] ?? 0), Decimal.zero)
  return {
    orderValue: sum('orderValue'),
    totalTaxValue: sum('taxValue'),
    totalOrderValue: sum('netValue'),
    totalQuantity: items.reduce((total, { quantity = 0 }) => total + quantity, 0),
  }
}
