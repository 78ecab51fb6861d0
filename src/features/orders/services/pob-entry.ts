import { insertNew, insertRow } from '../../../business/rows/stamped-rows.ts'
import { getOpenEndDate, getToday } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Services } from '../../../framework/services.ts'
import { PersonalOrderBookingData } from '../../../records/call-products.ts'
import { CustomerImageMap } from '../../../records/customers.ts'

export const pobEntryServices: Services = {
  /** Stores the order, and its photo for the next upload of pictures. */
  async POB_ENTRY_SAVE_SERVICE(context, db) {
    const order = context.input(PersonalOrderBookingData, 'POB_DATA')
    const photo = context.input(CustomerImageMap, 'DEALER_IMAGE_DETAILS')
    if (!order?.remarks || !order.quantity) return context.refuse('The order is not complete.')
    const id = newPrefixedRecordId('POB_')
    order.with({
      id,
      requestorType: 'Chemist',
      status: 'Pending',
      employeeCode: context.session.employeeCode,
      date: getToday(),
      clientCreatedOn: new Date(),
    })
    photo?.with({ ownerid: id, ownerType: 'POB', imageTo: 'POB', startDate: new Date(), endDate: getOpenEndDate() })
    await db.write([
      insertRow('sfa_pob_details', order, context),
      ...(photo ? [insertNew('sfa_customer_image_map', photo, context)] : []),
    ])
  },
}
