import { insertNew, insertRow } from '../../../business/rows/stamped-rows.ts'
import { getOpenEndDate, getToday } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { integer, record, text } from '../../../framework/record.ts'
import type { Services } from '../../../framework/services.ts'
import { PersonalOrderBookingData } from '../../../records/call-products.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import { type FieldCheck, missing } from '../../../shell/widgets/field-checks.ts'

/** An order that a chemist has given in passing. */
export class PobEntry extends record('pob-entry', { chemistName: text, units: integer, photo: text }) {}

export const pobChecks: FieldCheck<PobEntry>[] = [
  missing('chemistName', 'Please enter Chemist Name'),
  missing('units', 'Please enter Number Of Units'),
  ['units', ({ units = 0 }) => units <= 0, 'Please enter Number Of Units'],
]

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
