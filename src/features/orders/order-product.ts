import type { Decimal } from '../../framework/decimal.ts'
import { is } from '../../framework/text.ts'
import type { InvoiceGenerationData } from '../../records/sales-orders.ts'

/** A product that a party can order, with all that its price is worked out from. */
export interface OrderProduct {
  productCode: string | undefined
  productName: string | undefined
  brandCode: string | undefined
  brandName: string | undefined
  moleculeName: string | undefined
  therapyName: string | undefined
  mrp: Decimal | undefined
  /** Agreed with the party, without tax. */
  agreedPrice: Decimal | undefined
  /** What parties of its category earn on the MRP, in per cent, and what this one alone does. */
  margin: Decimal | undefined
  preferredMargin: Decimal | undefined
  taxRate: Decimal | undefined
  taxDetails: string | undefined
  /** The schemes that the product has in the party's state. */
  schemeCodes: readonly string[]
  /** The party has bought it in the last days. */
  isFrequent: boolean
  isFavourite: boolean
  /** As it was answered, for requests that send it back. */
  row: InvoiceGenerationData
}

/** The product list is answered in rows of an invoice, whose names mostly say something else. */
export const readProduct = (row: InvoiceGenerationData): OrderProduct => ({
  productCode: row.productCode,
  productName: row.productName,
  brandCode: row.invoiceStatus,
  brandName: row.deliveryStatus,
  moleculeName: row.partyName,
  therapyName: row.orderId,
  mrp: row.mrp,
  agreedPrice: row.changedOrderValue,
  margin: row.target,
  preferredMargin: row.achievement,
  taxRate: row.taxValue,
  taxDetails: row.taxDetails,
  schemeCodes: row.sacCode?.split(',') ?? [],
  isFrequent: is(row.size, 'true'),
  isFavourite: is(row.color, 'true'),
  row,
})
