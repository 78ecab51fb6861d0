import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { formatDate } from '../../framework/dates.ts'
import { getToday, within } from '../../framework/days.ts'
import { sharedRecordId } from '../../framework/ids.ts'
import { Sql, sql } from '../../framework/sql.ts'
import { deleteRows } from '../../framework/sync.ts'
import { type Event, EventAttendees } from '../../records/calendar.ts'
import { CustomerImageMap } from '../../records/customers.ts'
import {
  PurchaseOrderConfirmationFileDetails,
  type PurchaseOrderItem,
  type PurchaseOrderMaster,
} from '../../records/orders.ts'
import { parametersOf } from '../../shell/parameters.ts'
import { employeeOf, ownTerritories } from '../../shell/team.ts'
import { insertRow } from '../rows/stamped-rows.ts'
import { isColleagues, saveAttendees, saveEvent } from '../visits/save-visit.ts'

type Visit = Pick<Event, 'accountManagerCode' | 'partyCode' | 'startDate'>

/** The id of an order visit that begins. There is one a day for each party and territory, also when two phones begin it. */
export const newOrderEventId = ({ accountManagerCode, partyCode, startDate = getToday() }: Visit): string =>
  sharedRecordId('OD-', accountManagerCode, partyCode, formatDate(startDate, 'yyyyMMdd'))

/**
 * The territory's order visit of the day, if there is one. A planned one has an id of its own, which a card from a
 * colleague's list doesn't know.
 */
async function findOrderEvent(db: Database, event: Event): Promise<string | undefined> {
  const found = await db.value(sql`select eventid from cm_event where eventtype = 'ORDER'
    and accountmanagercode = ${event.accountManagerCode} and ${within('startdate', event.startDate ?? getToday())}
    and partycode = ${event.partyCode}`)
  return found === null ? undefined : String(found)
}

/**
 * To which of the asking employee's territories an order belongs: that of its visit, whose other holders see it there, or else
 * the one held longest.
 */
export async function territoryOfOrder(
  context: FrameworkContext,
  db: Database,
  eventId: string | undefined,
): Promise<string | undefined> {
  const territory = await db.value(sql`select accountmanagercode from cm_event
    where eventid = ${eventId} and accountmanagercode in (${ownTerritories(context)})`)
  return territory === null ? (await employeeOf(context, db))?.accountManagerCode : String(territory)
}

/** Stores the visit at which something was ordered or shown, and who took part. The event then has its id. */
export async function saveOrderVisit(context: FrameworkContext, db: Database, event: Event): Promise<Sql[]> {
  const { employeeCode } = context.session
  event.eventID ||= await findOrderEvent(db, event)
  if (!event.eventID) event.with({ eventID: newOrderEventId(event), createdBy: employeeCode })
  const joins = await isColleagues(db, event.eventID, ownTerritories(context))
  const statements = joins ? [] : saveEvent(event, { eventType: 'ORDER' })
  const { eventID: eventId = '' } = event

  const own = context.input(EventAttendees, 'ATTENDEE_DETAILS') ?? new EventAttendees()
  own.with({ attendeeCode: employeeCode, eventID: eventId })
  if (own.accountManagerCode) own.accountManagerCode = await territoryOfOrder(context, db, eventId)
  const attendees = [own, ...context.inputList(EventAttendees, 'JCC_ATTENDEE_LIST')]
  for (const id of new Set(attendees.map(attendee => attendee.eventID || eventId))) {
    const ofEvent = attendees.filter(attendee => (attendee.eventID || eventId) === id)
    statements.push(...(await saveAttendees(db, id, ofEvent)))
  }
  return statements
}

/** Takes away, here and at the firm, what an earlier save of the order has stored and this one doesn't. */
async function deleteEarlier(
  { session }: FrameworkContext,
  db: Database,
  table: string,
  key: string,
  which: Sql,
): Promise<Sql[]> {
  const gone = await db.rows(sql`select ${new Sql(key)} as id from ${new Sql(table)} where ${which}`)
  return gone.flatMap(({ id }) => deleteRows(session.employeeCode, table, key, String(id)))
}

/** Stores an order's header and lines. Saved again it is still one order, and loses the lines that were taken out. */
export async function saveOrderRows(
  context: FrameworkContext,
  db: Database,
  header: PurchaseOrderMaster,
  items: readonly PurchaseOrderItem[],
): Promise<Sql[]> {
  const { orderId } = header
  const lines = items.map((item, i) => item.with({ itemId: `${orderId}-${i + 1}`, orderId }))
  const others = sql`orderid = ${orderId} and itemid not in (${lines.map(({ itemId }) => itemId)})`
  return [
    ...(await deleteEarlier(context, db, 'sfa_purchase_order_item', 'itemid', others)),
    ...lines.map(line => insertRow('sfa_purchase_order_item', line, context)),
    insertRow('sfa_purchase_order_master', header, context),
  ]
}

/** Stores how the party has confirmed the order, where the firm wants to know. */
export async function saveProofs(context: FrameworkContext, db: Database, eventId: string): Promise<Sql[]> {
  if (!(await parametersOf(db)).isOn('PURCHASE_ORDER', 'PURCHASE_ORDER_CONFIRMATION', 'REQUIRED')) return []
  const files = context.inputList(PurchaseOrderConfirmationFileDetails, 'PURCHASE_ORDER_CONFIRMATION_SAVE')
  const pictures = context.inputList(CustomerImageMap, 'CATURED_IMAGE_FILE_PATH')
  const ofOrder = sql`orderid in (${files.map(file => file.orderId)})`
  const owned = sql`ownerid in (${pictures.map(picture => picture.ownerid)})`
  return [
    ...(await deleteEarlier(context, db, 'sfa_purchase_order_confirmation_file_details', 'fileid', ofOrder)),
    ...(await deleteEarlier(context, db, 'sfa_customer_image_map', 'id', owned)),
    ...files.map(file => insertRow('sfa_purchase_order_confirmation_file_details', file.with({ eventId }))),
    ...pictures.map(picture => insertRow('sfa_customer_image_map', picture)),
  ]
}
