import { newOrderEventId } from '../../../business/orders/order-visit.ts'
import { changeRow } from '../../../business/rows/stamped-rows.ts'
import {
  insertRows,
  isColleagues,
  saveAttendees,
  saveCallAttendance,
  saveEvent,
} from '../../../business/visits/save-visit.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { Services } from '../../../framework/services.ts'
import { type Sql, sql } from '../../../framework/sql.ts'
import { Event, EventAttendees } from '../../../records/calendar.ts'
import { BrandDetailsData, IntrestedProductData } from '../../../records/call-products.ts'
import { CallAttendance, CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { Product } from '../../../records/products.ts'
import { loadListValues } from '../../../shell/list-values.ts'
import { ownTerritories } from '../../../shell/team.ts'

/** What a call on a trade party can end with. */
function loadOutcomes(context: FrameworkContext, db: Database): Promise<void> {
  context.addInputData('LIST_VALUE', new ListValue().with({ domain: 'FMCG_NORMAL_CALL_TYPE' }))
  return loadListValues(context, db)
}

/** Stores the products that the party wants or, without any, those it has bought; each stands once for a call. */
async function saveProducts(context: FrameworkContext, db: Database, call: CallManagerData): Promise<Sql[]> {
  const { eventId = '', partyCode, partyName, partyType, startDate, remarks, accountManagerCode } = call
  const wanted = context.inputList(Product, 'PRODUCT_LIST')
  const products = wanted.length ? wanted : context.inputList(Product, 'PURCHASE_LIST_DATA')
  const stored = await db.select(
    IntrestedProductData,
    sql`select id, productcode from sfa_intrested_product_list_data
      where eventid = ${eventId} and accountmanagercode is ${accountManagerCode}`,
  )
  return products.flatMap(({ productCode, productName, quantity }) => {
    const bought = wanted.length ? {} : { title: 'PURCHASED PRODUCT', quantity }
    const old = stored.find(row => row.productCode === productCode)
    if (old) return changeRow('sfa_intrested_product_list_data', old.with({ remarks, ...bought }), 'id')
    const row = new IntrestedProductData().with({
      title: call.title,
      productCode,
      productName,
      accountManagercode: accountManagerCode,
      partyType,
      partyCode,
      partyName,
      remarks,
      startDate,
      createdBy: call.employeeCode,
      ...bought,
    })
    return insertRows('sfa_intrested_product_list_data', [row], eventId, 'ID')
  })
}

/** Stores the brands that the employee has shown, each once for a call. */
async function savePromotions(context: FrameworkContext, db: Database, call: CallManagerData): Promise<Sql[]> {
  const { eventId = '', partyCode, partyType, employeeCode, startDate } = call
  const stored = await db.rows(sql`select detailcode from sfa_detailing_calllog
    where eventid = ${eventId} and employeecode is ${employeeCode}`)
  const logged = new Set(stored.map(row => row.detailcode))
  const rows = context
    .inputList(BrandDetailsData, 'BRAND_DETAILS')
    .filter(({ brandCode = null }) => !logged.has(brandCode))
    .map(({ brandCode }) =>
      new DetailingCalllog().with({
        partyCode,
        detailCode: brandCode,
        employeeCode,
        partyType,
        callDate: startDate,
        status: 'Success',
        detailType: 'E-Detailing',
        createdBy: employeeCode,
      }),
    )
  return insertRows('sfa_detailing_calllog', rows, eventId, '')
}

/** The visit of a call that the user makes: the planned one, or a new one. */
function visitOf(call: CallManagerData): Event {
  const { eventId, title, remarks, startDate, partyCode, partyName, partyType, accountManagerCode, location } = call
  const event = new Event().with({ title, remarks, ...placeOf(call) })
  if (eventId) return event.with({ eventID: eventId })
  return event.with({
    eventID: newOrderEventId(call),
    startDate,
    partyCode,
    partyName,
    partyType,
    accountManagerCode,
    location,
    createdBy: call.employeeCode,
  })
}

const placeOf = ({ latitude, longitude }: CallManagerData) => (latitude && longitude ? { latitude, longitude } : {})

/** Stores what came of a call, by which its reporter has met the party. Who joins a colleague's visit writes the own part. */
async function saveOutcome(context: FrameworkContext, db: Database): Promise<void> {
  const call = context.input(CallManagerData, 'CALL_MANAGER_DATA')
  if (!call) return context.refuse('The call could not be saved: its party is missing.')
  const { accountManagerCode, partyCode, partyType, remarks, title } = call
  const { employeeCode } = context.session
  const joins = await isColleagues(db, call.eventId, ownTerritories(context))
  const event = visitOf(call)
  const statements = joins ? [] : saveEvent(event, { eventType: 'ORDER' })
  const { eventID: eventId = '' } = event
  if (joins) {
    const met = { employeeCode, partyCode, partyType, callDate: call.startDate, status: 'met', reason: title, remarks }
    statements.push(...(await saveCallAttendance(db, eventId, [new CallAttendance().with(met)])))
  }

  const { employeeName: attendeeName, typeOfEvent = 'UnPlanned Event' } = call
  const own = new EventAttendees().with({
    attendeeCode: employeeCode,
    attendeeName,
    accountManagerCode,
    typeOfEvent,
    eventStatus: 'met',
    ...placeOf(call),
  })
  const colleagues = context
    .inputList(EventAttendees, 'JCC_SELECTION_LIST')
    .map(({ accountManagerCode, attendeeName }) =>
      new EventAttendees().with({ accountManagerCode, attendeeName, typeOfEvent: 'UnPlanned Event' }),
    )
  const attendees = [own, ...colleagues].map(one => one.with({ attendeeType: 'Employee', attendeeStatus: 'Active' }))
  statements.push(...(await saveAttendees(db, eventId, attendees)))
  call.eventId = eventId
  statements.push(...(await saveProducts(context, db, call)), ...(await savePromotions(context, db, call)))
  await db.write(statements)
}

/** Module "DCR_ORDER": calls on trade parties that end without an order. */
export const callOutcomes: Services = {
  'GET_CALL_TYPE_LIST_VALUES*': loadOutcomes,
  'SAVE_CALL_TYPE_DETAILS*': saveOutcome,
}

/** Module "FMCG": those of trade representatives, too. */
export const promotionalCalls: Services = {
  ...callOutcomes,

  /** The outcomes, and the brands that the employee hasn't shown to the party yet. */
  async 'GET_PROMOTIONAL_CALL_DETAILS*'(context, db) {
    await loadOutcomes(context, db)
    const { employeeCode = context.session.employeeCode, partyCode } =
      context.input(CallManagerData, 'CALL_MANAGER_DATA') ?? {}
    const brands = await db.select(
      BrandDetailsData,
      sql`select bundlecode as brandcode, bundlename as brandname from sfa_product_bundle
        where bundlecode not in (select log.detailcode from sfa_detailing_calllog log
          where log.employeecode = ${employeeCode} and log.partycode = ${partyCode} and log.detailcode is not null)`,
    )
    context.addOutputListData('QUERY_DATA_LIST', brands)
  },
}
