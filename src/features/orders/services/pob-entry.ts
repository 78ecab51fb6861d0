import { pictureOf } from '../../../business/parties/new-party.ts'
import { insertAll, insertRow } from '../../../business/rows/stamped-rows.ts'
import { getToday } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Services } from '../../../framework/services.ts'
import { PersonalOrderBookingData } from '../../../records/call-products.ts'
import { CustomerImageMap } from '../../../records/customers.ts'

export const pobEntryServices: Services = {
  /** Stores the order, and its photo for the next upload of pictures. */
  async POB_ENTRY_SAVE_SERVICE(context, db) {
    const order = context.input(PersonalOrderBookingData, 'POB_DATA')
    if (!order?.remarks || !order.quantity) return context.refuse('The order is not complete.')
    const id = newPrefixedRecordId('POB_')
    order.with({
      id,
      requestorType: 'Chemist',
      status: 'Pending',
      employeeCode: context.session.employeeCode,
      date: getToday(),
    })
    const photo = pictureOf(context.input(CustomerImageMap, 'DEALER_IMAGE_DETAILS'), 'POB', id)
    await db.write([
      insertRow('sfa_pob_details', order, context),
      ...insertAll(context, { sfa_customer_image_map: [photo] }),
    ])
  },
}
