import { saveOrderRows, saveOrderVisit, saveProofs, territoryOfOrder } from '../../../business/orders/order-visit.ts'
import type { Services } from '../../../framework/services.ts'
import { Event } from '../../../records/calendar.ts'
import { PurchaseOrderItem, PurchaseOrderMaster } from '../../../records/orders.ts'
import { ProductSubSchemes } from '../../../records/schemes.ts'
import { applyInvoiceScheme } from '../trade-lines.ts'

/** Module "FMCG". */
export const orderSave: Services = {
  /** The order, its visit and how the party confirmed it, together or not at all. */
  async 'SAVE_ORDER_DETAILS*'(context, db) {
    const event = context.input(Event, 'EVENT_DETAILS')
    const header = context.input(PurchaseOrderMaster, 'SALES_MASTER_DATA')
    const items = context.inputList(PurchaseOrderItem, 'SALES_ORDER_ITEM_LIST')
    if (!event || !header?.orderId || !items.length)
      return context.refuse('The order could not be saved: it is not complete.')
    const visit = await saveOrderVisit(context, db, event)
    const { eventID: eventId = '' } = event
    const scheme = context.input(ProductSubSchemes, 'INVOICE_SCHEME')
    if (scheme) header.with(applyInvoiceScheme(items, scheme))
    const accountManagerCode = await territoryOfOrder(context, db, eventId)
    await db.write([
      ...visit,
      ...(await saveOrderRows(context, db, header.with({ eventId, accountManagerCode }), items)),
      ...(await saveProofs(context, db, eventId)),
    ])
  },
}
