import { changeRow, insertRow } from '../../../business/rows/stamped-rows.ts'
import { moveStock, stockOf } from '../../../business/stock/stock-moves.ts'
import { hasReported } from '../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { getToday, within } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { sql, validOn } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { Event } from '../../../records/calendar.ts'
import { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { ItemMaster, ItemMasterDispatchExt, ItemTransactionExt } from '../../../records/inventory.ts'
import { Product } from '../../../records/products.ts'
import { listValues } from '../../../shell/list-values.ts'
import { parametersOf } from '../../../shell/parameters.ts'
import { namesOf } from './plan-writes.ts'

const askedDay = (context: FrameworkContext): Date =>
  toStartOfDay(context.input(ItemMaster, 'ITEM_DATE_CRITERIA')?.startDate ?? getToday())

/**
 * What the employee has in hand of the items that were sent for the day's month, and what is planned for the visits already.
 * Who receives parcels by their LR numbers uses up earlier ones, too.
 */
const queryItems = (
  db: Database,
  { employeeId, divsionCode, itemTypeCode }: ItemMasterDispatchExt,
  day: Date,
  visits: (string | undefined)[],
  byReceipt: boolean,
): Promise<ItemMasterDispatchExt[]> => {
  const year = day.getFullYear()
  const covers = byReceipt
    ? sql`parcel.year <= ${year}`
    : sql`parcel.year = ${year}
        and ${day.getMonth() + 1} between cast(parcel.frommonth as integer) and cast(parcel.tomonth as integer)`
  return db.select(
    ItemMasterDispatchExt,
    sql`
    select item.itemcode, item.itemname, item.itemtypecode, item.productcode, item.divisioncode as divsioncode,
      ${employeeId} as employeeid, stock.pieces as availablequantity
    from (${stockOf(employeeId, visits)}) stock join sfa_mm_item_master item on item.itemcode = stock.itemcode
    where item.divisioncode = ${divsionCode} and item.itemtypecode = ${itemTypeCode} and ${validOn('item', day)}
      and exists (select 1 from sfa_mm_item_master_dispatch parcel where parcel.itemcode = item.itemcode
        and parcel.employeeid = ${employeeId} and parcel.status = 'Received' and ${covers})
    order by item.itemname`,
  )
}

/**
 * For each doctor 1 when the product is on the market and meant for them, and else 0: they are mapped to it, or prefer its
 * brand while nobody is mapped to that.
 */
const queryMeantFor = (db: Database, productCode: string | undefined, doctors: readonly string[], day: Date) =>
  db.select(
    Product,
    sql`
    with known as (select product.* from sfa_product product
        where product.productcode = ${productCode} and ${validOn('product', day)}),
      mapped as (select map.* from sfa_customer_brand_mapping_data map where ${validOn('map', day)})
    select customer.customercode,
      exists (select 1 from mapped join known on known.productcode = mapped.productcode
        where mapped.customercode = customer.customercode)
      or exists (select 1 from sfa_customer_brand_pref pref join known on known.bundlecode = pref.brandcode
        where pref.customercode = customer.customercode and ${validOn('pref', day)}
          and not exists (select 1 from mapped where brandcode = known.bundlecode)) as versionno
    from sfa_customer customer where customer.customercode in (${doctors}) and ${validOn('customer', day)}`,
    'customerCode',
  )

const listItems: Service = async (context, db) => {
  const day = askedDay(context)
  const asked = context.input(ItemMasterDispatchExt, 'ITEM_MASTER_DISPATCH_INPUT') ?? new ItemMasterDispatchExt()
  const [setting] = await listValues(db, 'LR_EDITIABLE')
  context.addOutputListData('LR_EDITIABLE_LIST', setting ? [setting] : [])
  const mapping = (await parametersOf(db)).getSystemParameter('CALL_PLANNER', 'SAMPLE_INPUT', 'PRODUCT_MAPPING')
  if (mapping) context.addOutputData('SYSTEM_PARAMETER_INPUT_DATA', mapping)
  const visits = context.inputList(CallPlanningMappingData, 'PLANNED_DOC_LIST')
  const key = 'SAMPLE_INPUT_LIST'
  const chosen = context.list(ItemMasterDispatchExt, key)
  const events = visits.map(({ eventID }) => eventID)
  const items = chosen.length ? chosen : await queryItems(db, asked, day, events, is(setting?.dataType, 'true'))
  context.addOutputListData(key, items)
  const doctors = visits.flatMap(({ partyType, partyCode }) => (is(partyType, 'CHEMIST') ? [] : (partyCode ?? [])))
  const meant = doctors.length && items[0] ? await queryMeantFor(db, items[0].productCode, doctors, day) : []
  context.addOutputListData('CUSTOMER_BRAND_PRODUCT_MAPPED_DETAILS_LIST', meant)
}

/** Plans one item for the doctors of a day: the stock gives what is new, and gets back what is less than before. */
async function saveItems(context: FrameworkContext, db: Database): Promise<void> {
  const rows = context.inputList(ItemTransactionExt, 'ITEM_TRANSACTON_SAVE_LIST')
  const [first] = rows
  if (!first) return context.refuse(' Please enter quantity before Save!!! ')
  const { itemcode, employeecode } = first
  const reported = await db.select(
    Event,
    sql`select event.partyname from cm_event event join cm_event_attendees attendee on attendee.eventid = event.eventid
      where event.eventid in (${rows.map(({ eventid }) => eventid)}) and attendee.attendeecode = ${employeecode}
        and ${hasReported}`,
  )
  if (reported.length)
    return context.refuse(`Nothing can be planned for visits that have been reported: ${namesOf(reported)}`)
  const items = sql`item.itemcode = ${itemcode} and item.employeecode = ${employeecode}
    and item.eventid in (${rows.map(({ eventid }) => eventid)})`
  const planned = await db.select(ItemTransactionExt, sql`select * from sfa_mm_item_transaction item where ${items}`)
  let more = 0
  const writes = rows.map(row => {
    const before = planned.find(old => old.eventid === row.eventid && old.customercode === row.customercode)
    more += (row.plannedquantity ?? 0) - (before?.plannedquantity ?? 0)
    return before
      ? changeRow('sfa_mm_item_transaction', row.with({ id: before.id }), 'id')
      : insertRow('sfa_mm_item_transaction', row.with({ id: newPrefixedRecordId('ITM') }))
  })
  const left = await db.value(sql`select pieces from (${stockOf(employeecode, [])}) where itemcode = ${itemcode}`)
  if (more > 0 && more > Number(left)) {
    const item = context.input(ItemMasterDispatchExt, 'ITEM_MASTER_DISPATCH_UPDATE_INPUT')
    return context.refuse(` You cannot plan items more than available quantity!!! [${item?.itemName ?? itemcode}]`)
  }
  await db.write(moveStock(items, writes))
}

export const itemPlanServices: Services = {
  'RETRIEVE_SAMPLE_INPUT_SERVICE*': listItems,
  'RETRIEVE_SAMPLE_INPUT_COMBO_VALUE_CHANGE_SERVICE*': listItems,
  'ITEM_TRANSACTION_INSERT_SERVICE*': saveItems,

  async 'RETRIEVE_PLANNED_ITEM_QNTY*'(context, db) {
    const visits = context.inputList(CallPlanningMappingData, 'PLANNED_ITEM_QUANTITY_INPUT')
    const { itemCode, employeeId } = context.input(ItemMasterDispatchExt, 'SELECTED_ITEM') ?? {}
    const planned = await db.select(
      ItemTransactionExt,
      sql`select item.* from sfa_mm_item_transaction item join cm_event event on event.eventid = item.eventid
        where item.itemcode = ${itemCode} and item.employeecode = ${employeeId}
          and item.eventid in (${visits.map(({ eventID }) => eventID)})
          and item.customercode in (${visits.map(({ partyCode }) => partyCode)})
          and ${within('event.startdate', askedDay(context))} group by item.eventid`,
    )
    context.addOutputListData('PLANNED_QUANTITY_DETAILS', planned)
  },
}
