import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { newRecordIdText } from '../../framework/ids.ts'
import { User } from '../../framework/records/security.ts'
import type { Services } from '../../framework/services.ts'
import { type Sql, sql } from '../../framework/sql.ts'
import { Event, EventAttendees } from '../../records/calendar.ts'
import { CallManagerData, DealerContactPersonDetailsData } from '../../records/calls.ts'
import { CustomerImageMap } from '../../records/customers.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { PurchaseOrderConfirmationFileDetails, PurchaseOrderItem, PurchaseOrderMaster } from '../../records/orders.ts'
import { ProductCustomerModificationPrice } from '../../records/prices.ts'
import { parametersOf } from '../../shell/parameters.ts'
import { employeeOf } from '../../shell/team.ts'
import { callWrites } from '../calls/index.ts'
import { orderTotals } from './order-totals.ts'

/** The lines, the header and the prices agreed with the party; nothing for an order without lines. */
async function saveOrderLines(
  context: FrameworkContext,
  db: Database,
  eventId: string,
  orderDate: Date | undefined,
): Promise<Sql[] | undefined> {
  const items = context.inputList(PurchaseOrderItem, 'PURCHASE_ORDER_ITEM_LIST')
  const [first] = items
  const dealer = context.input(DealerDetail, 'DEALER_DETAIL')
  if (!first || !dealer) return void context.refuse('Please Enter Valid Quantity.')
  const { insertRow } = await callWrites()
  const { userId, employeeCode: createdBy } = context.session
  const { dealerCode = '' } = dealer
  const booksForOther = dealerCode && userId && dealerCode.toLowerCase() !== userId.toLowerCase()
  const people = context.inputList(DealerContactPersonDetailsData, 'CONTACT_PERSON_DETAILS_SAVE')
  const header = new PurchaseOrderMaster().with({
    orderId: first.orderId,
    eventId,
    orderDate,
    partyType: dealer.dealerType,
    partyCode: dealerCode,
    dealerCode: dealer.distributorCode,
    contactpersoncode: people.flatMap(person => person.contactpersoncode ?? []).join() || undefined,
    locationRemarks: context.input(User, 'SEC_USER')?.middleName,
    accountManagerCode: booksForOther ? (await employeeOf(context, db))?.accountManagerCode : undefined,
    createdBy,
    ...orderTotals(items),
  })
  return [
    ...items.map(item => insertRow('sfa_purchase_order_item', item.with({ createdBy }))),
    insertRow('sfa_purchase_order_master', header),
    ...context
      .inputList(ProductCustomerModificationPrice, 'CHANGED_PRICE_LIST')
      .map(price => insertRow('sfa_customer_modification_price', price.with({ createdBy }))),
  ]
}

/** One order visit a day for each party and territory, whichever card the order was taken from. */
async function findOrderEvent(db: Database, event: Event): Promise<string | undefined> {
  const found = await db.value(sql`select eventid from cm_event where eventtype = 'ORDER'
    and accountmanagercode = ${event.accountManagerCode} and startdate = ${event.startDate}
    and partycode = ${event.partyCode}`)
  return found === null ? undefined : String(found)
}

/** The visit at which something was ordered or shown, and who took part. The event then has its id. */
export async function saveOrderVisit(context: FrameworkContext, db: Database, event: Event): Promise<Sql[]> {
  const { saveAttendees, saveEvent } = await callWrites()
  const { employeeCode } = context.session
  event.eventID ||= await findOrderEvent(db, event)
  if (!event.eventID) event.createdBy = employeeCode
  const statements = saveEvent(event, { prefix: 'OD-', eventType: 'ORDER' })
  const { eventID: eventId = '' } = event

  const own = context.input(EventAttendees, 'ATTENDEE_DETAILS') ?? new EventAttendees()
  own.with({ attendeeCode: employeeCode, eventID: eventId })
  const attendees = [own, ...context.inputList(EventAttendees, 'JCC_ATTENDEE_LIST')]
  for (const id of new Set(attendees.map(attendee => attendee.eventID || eventId))) {
    const ofEvent = attendees.filter(attendee => (attendee.eventID || eventId) === id)
    statements.push(...(await saveAttendees(db, id, ofEvent)))
  }
  return statements
}

/** How the party has confirmed the order, where the firm wants to know. */
export async function saveProofs(context: FrameworkContext, db: Database, eventId: string): Promise<Sql[]> {
  if (!(await parametersOf(db)).isOn('PURCHASE_ORDER', 'PURCHASE_ORDER_CONFIRMATION', 'REQUIRED')) return []
  const { insertRow } = await callWrites()
  return [
    ...context
      .inputList(PurchaseOrderConfirmationFileDetails, 'PURCHASE_ORDER_CONFIRMATION_SAVE')
      .map(file => insertRow('sfa_purchase_order_confirmation_file_details', file.with({ eventId }))),
    ...context
      .inputList(CustomerImageMap, 'CATURED_IMAGE_FILE_PATH')
      .map(picture => insertRow('sfa_customer_image_map', picture)),
  ]
}

async function saveOrderCall(context: FrameworkContext, db: Database): Promise<void> {
  const event = context.input(Event, 'EVENT_DETAILS')
  if (!event) return context.refuse('The order could not be saved: its event is missing.')
  const statements = await saveOrderVisit(context, db, event)
  const { eventID: eventId = '' } = event
  const { startDate } = context.input(CallManagerData, 'CALL_MANAGER_DATA') ?? event
  const order = await saveOrderLines(context, db, eventId, startDate)
  if (!order) return
  await db.write([...statements, ...order, ...(await saveProofs(context, db, eventId))])
}

/** Module "DCR_ORDER": an order taken at a visit. */
export const orderCallSaves: Services = { 'DEALER_ORDER_SAVE*': saveOrderCall }

/** Module "DEALER_ORDER": an order without a visit. */
export const orderSaves: Services = {
  async 'DEALER_ORDER_SAVE*'(context, db) {
    const order = await saveOrderLines(context, db, newRecordIdText(), new Date())
    if (order) await db.write(order)
  },
}
