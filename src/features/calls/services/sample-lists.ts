import { callMode } from '../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import type { Services } from '../../../framework/services.ts'
import { sql, validOn } from '../../../framework/sql.ts'
import { is } from '../../../framework/text.ts'
import { CustomerBrandMappingData } from '../../../records/brands.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { ItemTransaction } from '../../../records/inventory.ts'
import { listValues } from '../../../shell/parameters.ts'

/** What a joint call's visit gave. */
const givenItems = (db: Database, call: CallManagerData): Promise<ItemTransaction[]> =>
  db.select(
    ItemTransaction,
    sql`
    select item.itemcode, item.itemname, item.itemtypecode, given.issuequantity, given.issuequantity as plannedquantity
    from sfa_mm_item_transaction given join sfa_mm_item_master item on item.itemcode = given.itemcode
    where given.eventid = ${call.eventId} and given.issuequantity > 0 order by item.itemname`,
  )

/**
 * The employee's received samples and inputs, each once: from the dispatch that has most of it left. What the visit has
 * planned or, as a draft, given already is available to it, and stands as entered.
 */
const stockedItems = (
  db: Database,
  call: CallManagerData,
  employee: string,
  day: Date,
  allMonths: boolean,
): Promise<ItemTransaction[]> => {
  const entered = callMode(call) === 'draft' ? sql`given` : sql`planned`
  return db.select(
    ItemTransaction,
    sql`
    with own as (
      select itemcode, nullif(itemdispatchid, '') as dispatchid, nullif(plannedquantity, 0) as planned,
        iif(status = 'draft', issuequantity, null) as given,
        case ifnull(nullif(status, ''), 'Pending')
          when 'Pending' then plannedquantity when 'draft' then issuequantity end as reserved
      from sfa_mm_item_transaction where eventid = ${call.eventId} and employeecode = ${employee}
    )
    select item.itemcode, item.itemname, item.itemtypecode, item.productcode, stock.divsioncode as divisioncode,
      stock.itemdispatchid, max(ifnull(stock.availablequantity, 0) + ifnull((select sum(reserved) from own
        where itemcode = stock.itemcode and ifnull(dispatchid, stock.itemdispatchid) = stock.itemdispatchid), 0)
      ) as availablequantity,
      (select sum(${entered}) from own where itemcode = item.itemcode) as plannedquantity,
      (select sum(planned) from own where itemcode = item.itemcode) as oldplannedquantity,
      (select sum(given) from own where itemcode = item.itemcode) as issuequantity
    from sfa_mm_item_master_dispatch stock join sfa_mm_item_master item on item.itemcode = stock.itemcode
    where stock.employeeid = ${employee} and stock.status = 'Received' and ${validOn('item', day)}
      and ${
        allMonths
          ? sql`stock.year <= ${day.getFullYear()}`
          : sql`stock.year = ${day.getFullYear()} and ${day.getMonth() + 1} between stock.frommonth and stock.tomonth`
      }
    group by item.itemcode order by item.itemname`,
  )
}

/**
 * Answers the samples and inputs to be given. Where products are meant for certain doctors, the others' can be added only
 * one by one.
 */
async function loadItems(context: FrameworkContext, db: Database): Promise<void> {
  const call = context.input(CallManagerData, 'BRAND_PROMOTION_DATA') ?? new CallManagerData()
  const day = toStartOfDay(call.startDate ?? new Date())
  const [byReceipt, mapped] = await Promise.all([
    listValues(db, 'LR_EDITIABLE'),
    db.select(
      CustomerBrandMappingData,
      sql`select * from sfa_customer_brand_mapping_data map
        where map.customercode = ${call.partyCode} and ${validOn('map', day)}`,
    ),
  ])
  const allMonths = is(byReceipt[0]?.dataType, 'true')
  const items =
    callMode(call) === 'joint'
      ? await givenItems(db, call)
      : await stockedItems(db, call, context.session.employeeCode, day, allMonths)
  const products = new Set(mapped.map(map => map.productCode))
  const isMeant = ({ productCode, plannedquantity, issuequantity }: ItemTransaction): boolean =>
    !products.size || !productCode || products.has(productCode) || !!plannedquantity || !!issuequantity
  context
    .addOutputListData('SAMPLE_INPUT_ITEMS_1', items.filter(isMeant))
    .addOutputListData(
      'SAMPLE_INPUT_ITEMS_2',
      items.filter(item => !isMeant(item)),
    )
    .addOutputListData('CUSTOMER_BRAND_PRODUCT_MAPPED_DETAILS_LIST', mapped)
    .addOutputListData('LR_EDITIABLE_LIST', byReceipt)
}

export const sampleServices: Services = { SAMPLES_AND_INPUT_SERVICE: loadItems }
