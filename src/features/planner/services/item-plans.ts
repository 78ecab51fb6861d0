import { insertRow } from '../../../business/rows/new-rows.ts'
import { moveStock } from '../../../business/stock/stock-moves.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { getToday, within } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { changed, type Sql, sql, update, validOn } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { CallPlanningMappingData } from '../../../records/call-planning.ts'
import { ItemMaster, ItemMasterDispatchExt, ItemTransactionExt } from '../../../records/inventory.ts'
import { Product } from '../../../records/products.ts'
import { listValues, parametersOf } from '../../../shell/parameters.ts'

const dayOf = (context: FrameworkContext): Date =>
  toStartOfDay(context.input(ItemMaster, 'ITEM_DATE_CRITERIA')?.startDate ?? getToday())

/** What the employee has received; joined over all parcels where the firm lets them be planned together. */
function queryItems(
  db: Database,
  { employeeId, divsionCode, itemTypeCode }: ItemMasterDispatchExt,
  day: Date,
  joined: boolean,
): Promise<ItemMasterDispatchExt[]> {
  const [month, year] = [day.getMonth() + 1, day.getFullYear()]
  const stock = sql`from sfa_mm_item_master_dispatch dispatch
    join sfa_mm_item_master item on item.itemcode = dispatch.itemcode and item.itemtypecode = dispatch.itemtypecode
      and item.divisioncode = dispatch.divsioncode and ${validOn('item', day)}
    where dispatch.employeeid = ${employeeId} and dispatch.divsioncode = ${divsionCode}
      and dispatch.itemtypecode = ${itemTypeCode}`
  return db.select(
    ItemMasterDispatchExt,
    joined
      ? sql`select dispatch.divsioncode, item.itemname, dispatch.itemcode, dispatch.itemtypecode, dispatch.employeeid,
          item.productcode, sum(dispatch.availablequantity) as availablequantity ${stock}
          and dispatch.year <= ${year} and dispatch.availablequantity > 0 and dispatch.status = 'Received'
          group by dispatch.itemcode order by item.itemname`
      : sql`select dispatch.*, item.itemname, item.productcode ${stock}
          and ${month} between dispatch.frommonth and dispatch.tomonth and dispatch.year = ${year}
          order by item.itemname, dispatch.itemdispatchid`,
  )
}

/**
 * For each doctor 1 when the product is meant for them and else 0: they are mapped to it, or prefer its brand while nobody
 * is mapped to that. An item without a product is for everybody.
 */
const queryMeantFor = (db: Database, productCode: string | undefined, doctors: readonly string[], day: Date) =>
  db.select(
    Product,
    sql`
    with brand as (select bundlecode as code from sfa_product where productcode = ${productCode}),
      mapped as (select map.* from sfa_customer_brand_mapping_data map where ${validOn('map', day)})
    select customer.customercode, ${productCode} is null
      or exists (select 1 from mapped where customercode = customer.customercode and productcode = ${productCode})
      or exists (select 1 from sfa_customer_brand_pref pref join brand on brand.code = pref.brandcode
        where pref.customercode = customer.customercode and ${validOn('pref', day)}
          and not exists (select 1 from mapped where brandcode = brand.code)) as versionno
    from sfa_customer customer where customer.customercode in (${doctors}) and ${validOn('customer', day)}`,
    'customerCode',
  )

const listItems: Service = async (context, db) => {
  const day = dayOf(context)
  const asked = context.input(ItemMasterDispatchExt, 'ITEM_MASTER_DISPATCH_INPUT') ?? new ItemMasterDispatchExt()
  const [joined] = await listValues(db, 'LR_EDITIABLE')
  context.addOutputListData('LR_EDITIABLE_LIST', joined ? [joined] : [])
  const mapping = (await parametersOf(db)).getSystemParameter('CALL_PLANNER', 'SAMPLE_INPUT', 'PRODUCT_MAPPING')
  if (mapping) context.addOutputData('SYSTEM_PARAMETER_INPUT_DATA', mapping)
  const key = 'SAMPLE_INPUT_LIST'
  const chosen = [...context.inputList(ItemMasterDispatchExt, key), ...context.list(ItemMasterDispatchExt, key)]
  const items = chosen.length ? chosen : await queryItems(db, asked, day, isJoined(joined))
  context.addOutputListData(key, items)
  const doctors = context
    .inputList(CallPlanningMappingData, 'PLANNED_DOC_LIST')
    .flatMap(({ partyType, partyCode }) => (is(partyType, 'CHEMIST') ? [] : (partyCode ?? [])))
  const meant = doctors.length && items[0] ? await queryMeantFor(db, items[0].productCode, doctors, day) : []
  context.addOutputListData('CUSTOMER_BRAND_PRODUCT_MAPPED_DETAILS_LIST', meant)
}

/** Whether all parcels of an item are planned together, whatever months they came for. */
const isJoined = (value: ListValue | undefined): boolean => is(value?.dataType, 'true')

/** How much each parcel gives; what comes back goes into the first. Undefined when they hold too little. */
export function takeFrom(parcels: readonly number[], quantity: number): number[] | undefined {
  let wanted = quantity
  const taken = parcels.map(left => {
    const part = Math.min(Math.max(left, 0), wanted)
    wanted -= part
    return part
  })
  return wanted > 0 ? undefined : taken
}

/** Plans one item for the doctors of a day: the stock gives what is new, and gets back what is less than before. */
async function saveItems(context: FrameworkContext, db: Database): Promise<void> {
  const rows = context.inputList(ItemTransactionExt, 'ITEM_TRANSACTON_SAVE_LIST')
  const [first] = rows
  if (!first) return context.refuse(' Please enter quantity before Save!!! ')
  const { itemcode, employeecode } = first
  const [joined] = await listValues(db, 'LR_EDITIABLE')
  const parcel = context.input(ItemMasterDispatchExt, 'ITEM_MASTER_DISPATCH_UPDATE_INPUT')
  const together = isJoined(joined)
  const parcels = await db.rows(sql`
    select itemdispatchid as id, ifnull(availablequantity, 0) as available from sfa_mm_item_master_dispatch
    where ${
      together
        ? sql`itemcode = ${itemcode} and employeeid = ${employeecode} and status = 'Received'`
        : sql`itemdispatchid = ${parcel?.itemDispatchId}`
    } order by year, frommonth`)
  const items = sql`item.itemcode = ${itemcode} and item.eventid in (${rows.map(({ eventid }) => eventid)})`
  const planned = await db.select(ItemTransactionExt, sql`select * from sfa_mm_item_transaction item where ${items}`)
  const itemDispatchId = parcels[0] && String(parcels[0].id)
  let quantity = 0
  const writes: Sql[] = rows.map(row => {
    const before = planned.find(old => old.eventid === row.eventid && old.customercode === row.customercode)
    quantity += row.plannedquantity ?? 0
    // What another parcel gave goes back there.
    if (together || before?.itemDispatchId === itemDispatchId) quantity -= before?.plannedquantity ?? 0
    if (!together) row.with({ itemDispatchId })
    if (before) return update('sfa_mm_item_transaction', row.with({ id: before.id }), 'id')
    return insertRow('sfa_mm_item_transaction', row.with({ id: newPrefixedRecordId('ITM'), itemDispatchId }))
  })
  const taken = takeFrom(
    parcels.map(({ available }) => Number(available)),
    quantity,
  )
  if (!taken) return context.refuse(' You cannot plan items more than available quantity!!! ')
  if (!together) return void (await db.write(await moveStock(db, items, writes)))
  const now = new Date()
  const moves = parcels.flatMap(({ id }, i) =>
    taken[i]
      ? sql`update sfa_mm_item_master_dispatch set availablequantity = ifnull(availablequantity, 0) - ${taken[i]},
          clientlastmodifiedon = ${now}, ${changed(now)} where itemdispatchid = ${String(id)}`
      : [],
  )
  await db.write([...writes, ...moves])
}

export const itemPlanServices: Services = {
  'RETRIEVE_SAMPLE_INPUT_SERVICE*': listItems,
  'RETRIEVE_SAMPLE_INPUT_COMBO_VALUE_CHANGE_SERVICE*': listItems,
  'ITEM_TRANSACTION_INSERT_SERVICE*': saveItems,

  async 'RETRIEVE_PLANNED_ITEM_QNTY*'(context, db) {
    const visits = context.inputList(CallPlanningMappingData, 'PLANNED_ITEM_QUANTITY_INPUT')
    const { itemCode } = context.input(ItemMasterDispatchExt, 'SELECTED_ITEM') ?? {}
    const planned = await db.select(
      ItemTransactionExt,
      sql`select item.* from sfa_mm_item_transaction item join cm_event event on event.eventid = item.eventid
        where item.itemcode = ${itemCode} and item.eventid in (${visits.map(({ eventID }) => eventID)})
          and item.customercode in (${visits.map(({ partyCode }) => partyCode)})
          and ${within('event.startdate', dayOf(context))} group by item.customercode`,
    )
    context.addOutputListData('PLANNED_QUANTITY_DETAILS', planned)
  },
}
