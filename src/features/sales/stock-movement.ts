import { Decimal } from '../../framework/decimal.ts'
import type { SecondarySales } from '../../records/secondary-sales.ts'

/** The quantity that the user enters for each product; the other one follows from it. */
export type EnteredQuantity = 'closingQuantity' | 'salesQuantity'

const value = ({ price = Decimal.zero }: SecondarySales, quantity: number): Decimal => price.times(quantity)

const received = ({ openingQuantity = 0, receipts = 0 }: SecondarySales): number => openingQuantity + receipts

/**
 * The stock that was there for sale, where the user enters the receipts. While they are missing it counts what other
 * stockists have brought and taken, unless the sales are what is entered.
 */
export function countAvailable(line: SecondarySales, entered: EnteredQuantity): void {
  const { receipts, receiptsFromSuperStockist = Decimal.zero, extraValueA: delivered = Decimal.zero } = line
  const available = Decimal.from(received(line))
  const countsOthers = receipts === undefined && entered === 'closingQuantity'
  line.actualAvailableQty = countsOthers ? available.plus(receiptsFromSuperStockist).minus(delivered) : available
}

/** The sales that follow from the closing stock. */
export function recalculateFromClosing(line: SecondarySales, entersReceipts: boolean): void {
  const closingQuantity = Math.max(line.closingQuantity ?? 0, 0)
  const salesQuantity = received(line) - closingQuantity
  line.with({
    closingQuantity,
    closingValue: value(line, closingQuantity),
    salesQuantity,
    oldSalesQuantity: salesQuantity,
    salesValue: value(line, salesQuantity),
  })
  if (entersReceipts) countAvailable(line, 'closingQuantity')
}

/** The closing stock that follows from the sales. */
export function recalculateFromSales(line: SecondarySales, entersReceipts: boolean): void {
  const salesQuantity = Math.max(line.salesQuantity ?? 0, 0)
  const closingQuantity = received(line) - salesQuantity
  line.with({
    salesQuantity,
    salesValue: value(line, salesQuantity),
    closingQuantity,
    oldClosingQuantity: closingQuantity,
    closingValue: value(line, closingQuantity),
  })
  if (entersReceipts) countAvailable(line, 'salesQuantity')
}

/** The same in statements that tell what came back. */
export function recalculateFromSalesAndReturn(line: SecondarySales, entersReceipts: boolean): void {
  recalculateFromSales(line, entersReceipts)
  if (line.price && line.returnQuantity !== undefined) line.returnValue = value(line, line.returnQuantity)
}
