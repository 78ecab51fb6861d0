import { Decimal } from '../../framework/decimal.ts'
import type { PurchaseOrderItem } from '../../records/orders.ts'
import { ProductSubSchemes } from '../../records/schemes.ts'
import { type Entry, figures, is, isTotalOrderScheme } from './order-lines.ts'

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

/**
 * Gives each line the slab that its brand has reached with this line; the lines before it keep their terms. Quantities
 * ("schemeCategory6") and values ("schemeCategory3") are added up apart, each line once.
 */
export function applyBrandSlabs(entries: readonly Entry[], slabs: readonly ProductSubSchemes[]): Entry[] {
  const reached = new Map<string, { quantity: number; value: Decimal }>()
  return entries.map(given => {
    const entry = { ...given, orderSchemes: [] }
    const brand = entry.row.invoiceStatus?.toLowerCase()
    if (!(entry.quantity > 0) || !brand) return entry
    const before = reached.get(brand) ?? { quantity: 0, value: Decimal.zero }
    const sum = { quantity: before.quantity + entry.quantity, value: before.value.plus(figures(entry).net) }
    reached.set(brand, sum)
    const slab = slabs.findLast(
      ({ freeItemType, subSchemeCategory, productRangeFrom: from = Number.POSITIVE_INFINITY, amountFrom }) =>
        is(freeItemType, brand) &&
        ((is(subSchemeCategory, 'schemeCategory6') && sum.quantity > from) ||
          (is(subSchemeCategory, 'schemeCategory3') && amountFrom && sum.value.compare(amountFrom) > 0)),
    )
    return slab ? { ...entry, orderSchemes: [slab] } : entry
  })
}

/** The first slab that begins at or below the order's total; where it ends plays no part. */
export const findTotalOrderSlab = (
  slabs: readonly ProductSubSchemes[],
  total: Decimal,
): ProductSubSchemes | undefined => slabs.find(({ amountFrom }) => amountFrom && total.compare(amountFrom) >= 0)

/** Gives every line the percentage on the whole order, in place of an earlier one and on top of its other terms. */
export function applyTotalOrderDiscount(
  entries: readonly Entry[],
  { id, schemeId, amountFrom, schemeName }: ProductSubSchemes,
  discountRate: Decimal | undefined,
): Entry[] {
  const subSchemeCategory = 'schemeCategory4'
  const scheme = new ProductSubSchemes().with({ id, schemeId, amountFrom, schemeName, subSchemeCategory, discountRate })
  return entries.map(entry => ({
    ...entry,
    orderSchemes: [...(entry.orderSchemes ?? []).filter(s => !isTotalOrderScheme(s)), scheme],
  }))
}
