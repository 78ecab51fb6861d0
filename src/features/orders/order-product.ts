import { is } from '../../framework/text.ts'
import type { InvoiceGenerationData } from '../../records/sales-orders.ts'

/**
 * A product that a party can order, with all that its price is worked out from. The list of products is answered in rows of
 * an invoice, whose names mostly say something else.
 */
export const readProduct = (row: InvoiceGenerationData) => ({
  productCode: row.productCode,
  productName: row.productName,
  brandCode: row.invoiceStatus,
  brandName: row.deliveryStatus,
  moleculeName: row.partyName,
  therapyName: row.orderId,
  mrp: row.mrp,
  /** Agreed with the party, without tax. */
  agreedPrice: row.changedOrderValue,
  /** What parties of its category earn on the MRP, in per cent, and what this one alone does. */
  margin: row.target,
  preferredMargin: row.achievement,
  taxRate: row.taxValue,
  taxDetails: row.taxDetails,
  /** The schemes that the product has in the party's state. */
  schemeCodes: row.sacCode?.split(',') ?? [],
  /** The party has bought it in the last days. */
  isFrequent: is(row.size, 'true'),
  isFavourite: is(row.color, 'true'),
  /** As it was answered, for requests that send it back. */
  row,
})

export type OrderProduct = ReturnType<typeof readProduct>
