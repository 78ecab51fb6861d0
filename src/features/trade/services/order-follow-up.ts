import { partyColumns, partyMasters } from '../../../business/parties/party-columns.ts'
import { shopsOf } from '../../../business/parties/territory-parties.ts'
import { changeRow } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { addMonths, getFirstDateOfMonth, getToday, within } from '../../../framework/days.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { Sql, since, sql } from '../../../framework/sql.ts'
import { placeText, positionOf, positionTexts } from '../../../platform/places.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { PurchaseOrderItem, PurchaseOrderMaster, PurchaseOrderMasterExt } from '../../../records/orders.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { InvoiceGenerationData } from '../../../records/sales-orders.ts'
import { StockistMasterData } from '../../../records/stockists.ts'
import { ownTerritories, teamTerritories } from '../../../shell/team.ts'

/** Orders with how far they have come, the latest first. Statuses that are codes of a list stand there in words. */
export const ordersWith = (columns: Sql, which: Sql): Sql => sql`
  select party.orderid, party.orderdate, party.partycode, party.totalordervalue, party.invoicenumber,
    party.invoicestatus, party.deliverystatus, ifnull((select value.description from fw_list_value value
      where value.domain = 'ORDER_STATUS' and value.code = party.orderstatus), party.orderstatus) as orderstatus,
    ${partyColumns}, ${columns}
  from (select *, null as partyname, null as location from sfa_purchase_order_master) party ${partyMasters}
  left join sfa_stockist_master_data supplier on supplier.stockistcode = party.dealercode
  where ${which} order by party.orderdate desc, party.orderid desc`

/** The user's orders that have an invoice and haven't reached the party yet. */
const onTheWay = (context: FrameworkContext): Sql => sql`party.invoicenumber is not null
  and ifnull(party.deliverystatus, '') <> 'Delivered' and party.accountmanagercode in (${ownTerritories(context)})`

/**
 * The lines of orders, with what the user gave in columns of its own. Orders of the trade have that among what schemes
 * give, and only mark it.
 */
const orderLines = `(select number, orderid, productcode, productname, color, size, quantity, ordervalue, netvalue,
    iif(isown, null, freeproductcode) as freeproductcode, iif(isown, null, freequantity) as freequantity,
    iif(isown, freeproductcode, ownfreeproductcode) as ownfreeproductcode,
    iif(isown, freequantity, ownfreecount) as ownfreecount, iif(isown, null, discountrate) as discountrate,
    iif(isown, discountrate, owndiscountpercentage) as owndiscountpercentage
  from (select rowid as number, *, ownscheme is 'true' and not ifnull(cast(ownfreecount as real), 0)
    and not ifnull(cast(owndiscountpercentage as real), 0) as isown from sfa_purchase_order_item))`

/** Joins the line of a placed order on which most was given, by the column. */
const mostOf = (alias: string, column: string): Sql =>
  new Sql(`left join ${orderLines} ${alias} on ${alias}.number = (select own.number
    from ${orderLines} own where own.orderid = placed.orderid and cast(own.${column} as real) > 0
    order by cast(own.${column} as real) desc limit 1)`)

/** What is given free is a product, or one of the items that are handed out. */
const nameOf = (code: string): Sql =>
  new Sql(`coalesce((select product.productname from sfa_product product where product.productcode = ${code}),
    (select item.itemname from sfa_mm_item_master item where item.itemcode = ${code}))`)

/** The territory whose orders are asked for, if it is one of the team's; or else all that the user has. */
async function territoriesOf(context: FrameworkContext, db: Database, asked: string | undefined): Promise<Sql> {
  if (!asked) return ownTerritories(context)
  return sql`${(await teamTerritories(context, db)).filter(code => code === asked)}`
}

/** Orders between two days, each with the first that applies: goods given free, or a discount. */
export const listOrderSummary: Service = async (context, db) => {
  const asked = context.input(PurchaseOrderMaster, 'SELECTED_DATE') ?? new PurchaseOrderMaster()
  const { fromDate = getToday(), toDate = fromDate, partyCode, accountManagerCode } = asked
  const which = sql`party.accountmanagercode in (${await territoriesOf(context, db, accountManagerCode)})
    and party.partycode = ifnull(${partyCode}, party.partycode) and ${within('party.orderdate', fromDate, toDate)}`
  const orders = await db.select(
    PurchaseOrderMaster,
    sql`
    select placed.orderid, placed.partycode, placed.orderdate, placed.totalordervalue, placed.partyname as partytype,
      free.freequantity as saleorderhandquantity, ${nameOf('free.freeproductcode')} as declinereason,
      own.ownfreecount as totalquantity, ${nameOf('own.ownfreeproductcode')} as approvarname,
      max(1, cast(round(scheme.discountrate) as integer)) as invoicequantity,
      max(1, cast(round(offer.owndiscountpercentage) as integer)) as orderquantity,
      ifnull(scheme.discountrate, offer.owndiscountpercentage) as discountrate
    from (${ordersWith(sql`party.dealercode`, which)}) placed
    ${mostOf('free', 'freequantity')} ${mostOf('own', 'ownfreecount')}
    ${mostOf('scheme', 'discountrate')} ${mostOf('offer', 'owndiscountpercentage')}`,
  )
  context.addOutputListData('QUERY_DATA_LIST', orders)
}

/** Module "FMCG": what becomes of the orders. */
export const orderFollowUp: Services = {
  'GET_ORDER_SUMMARY_DETAILS*': listOrderSummary,

  /** The retailers of a team member, or of who asks. */
  async 'EMPLOYEE_RETAILER_NAME_LIST*'(context, db) {
    const { accountManagerCode } = context.input(EmployeeDetail, 'SELECTED_EMPLOYEE') ?? {}
    const retailers = await db.select(
      DealerDetail,
      sql`select dealer.dealercode, dealer.dealername from sfa_dealer_detail dealer
        where dealer.dealercode in (${shopsOf(await territoriesOf(context, db, accountManagerCode))})
        order by dealer.dealername collate nocase`,
    )
    context.addOutputListData('QUERY_DATA_LIST', retailers)
  },

  /** What a party has ordered so far. */
  async 'GET_ORDER_DETAILS*'(context, db) {
    const { partyCode } = context.input(CallManagerData, 'ORDER_DETAILS_INPUT_DATA') ?? {}
    const orders = await db.select(
      PurchaseOrderMasterExt,
      sql`select orderdate, totalordervalue, orderid from sfa_purchase_order_master where partycode = ${partyCode}`,
    )
    context.addOutputListData('QUERY_DATA_LIST', orders)
  },

  /** One party's orders of some days. */
  async 'ORDER_STATUS_SEARCH*'(context, db) {
    const asked = context.input(PurchaseOrderMaster, 'Dealer_Details') ?? new PurchaseOrderMaster()
    const { partyCode, fromDate = getToday(), toDate = fromDate } = asked
    const which = sql`party.partycode = ${partyCode} and party.accountmanagercode in (${await teamTerritories(context, db)})
      and ${within('party.orderdate', fromDate, toDate)}`
    const orders = await db.select(PurchaseOrderMaster, ordersWith(sql`supplier.stockistname`, which))
    context.addOutputListData('QUERY_DATA_LIST', orders)
  },

  /** An order with its lines, and what is given free in words. */
  async 'ORDER_STATUS_DETAILS*'(context, db) {
    const { orderId } = context.input(PurchaseOrderMaster, 'PURCHASE_ORDER_MASTER') ?? {}
    const items = await db.select(
      PurchaseOrderItem,
      sql`select item.productcode, item.productname, item.color, item.size, item.quantity, item.freequantity,
          item.ownfreecount, item.discountrate, item.owndiscountpercentage, item.ordervalue, item.netvalue,
          ifnull(${nameOf('item.freeproductcode')}, item.freeproductcode) as freeproductcode,
          ifnull(${nameOf('item.ownfreeproductcode')}, item.ownfreeproductcode) as itemid
        from ${new Sql(orderLines)} item where item.orderid = ${orderId} order by item.productname`,
    )
    const order = ordersWith(sql`supplier.stockistname`, sql`party.orderid = ${orderId}`)
    context.addOutputData('PURCHASE_ORDER_MASTER', await db.first(PurchaseOrderMaster, order))
    context.addOutputListData('GET_PRODUCT_DETAILS_IN_CLIENT_SIDE_IMPL', items)
  },

  async 'RETAILER_ORDER_DELIVERY_STATUS_ONLOAD*'(context, db) {
    const waiting = await db.select(
      InvoiceGenerationData,
      ordersWith(sql`supplier.stockistname as dealername`, onTheWay(context)),
      'invoiceNumber',
    )
    context.addOutputListData('RETAILER_ORDER_DELIVERY_STATUS_ONLOAD_OUTPUT_LIST', waiting)
  },

  /** Notes that the party has its goods; the firm hears of it with the next upload. */
  async 'RETAILER_ORDER_DELIVERED*'(context, db) {
    const { orderId } = context.input(InvoiceGenerationData, 'DELIVERED_ORDER') ?? {}
    if (!orderId) return context.refuse('The request names no order.')
    const order = new PurchaseOrderMaster().with({ orderId, deliveryStatus: 'Delivered' })
    order.columnList = [...order.columnList, 'deliveryStatus']
    const [changed] = await db.write([changeRow('sfa_purchase_order_master', order, 'orderId')])
    if (!changed) context.refuse('This order is not known any more.')
  },

  /** The territory's orders of this month and the two before, with who delivers them. */
  async 'SALES_ORDER_STOKCIST_ONLOAD*'(context, db) {
    const columns = sql`dealer.dealername, party.orderdate as startdate, party.orderid as id,
      supplier.stockistname as distributorname`
    const own = sql`party.accountmanagercode in (${ownTerritories(context)}) and party.dealercode is not null
      and ${since('party.orderdate', getFirstDateOfMonth(addMonths(-2, getToday())))}`
    context.addOutputListData('SALES_ORDER_STOKCIST_ONLOAD', await db.select(DealerDetail, ordersWith(columns, own)))
  },

  /**
   * The retailers whose goods wait at one stockist, the most valuable first, and where they and the stockist are. It is the
   * busiest one whose place is known.
   */
  async 'SHORTEST_DELIVERY_ROUTE_ONLOAD*'(context, db) {
    const waiting = onTheWay(context)
    const stockists = await db.select(
      StockistMasterData,
      sql`select stockist.stockistcode, stockist.stockistname, stockist.latitude, stockist.longitude
        from sfa_purchase_order_master party
        join sfa_stockist_master_data stockist on stockist.stockistcode = party.dealercode
        where ${waiting} group by party.dealercode order by count(*) desc, party.dealercode`,
    )
    const stockist = stockists.find(positionOf) ?? stockists[0]
    const retailers = await db.select(
      DealerDetail,
      sql`select partycode as dealercode, partyname as dealername, locationname, address1 as address, latitude, longitude
        from (${ordersWith(sql`party.dealercode as stockistcode`, waiting)})
        where stockistcode = ${stockist?.stockistCode}
        group by partycode order by sum(cast(totalordervalue as real)) desc`,
    )
    const places = retailers.flatMap(retailer => positionOf(retailer) ?? [])
    const place = places.map(placeText).join('|')
    const at = positionOf(stockist)
    context.addOutputListData('RETAILER_LIST', retailers)
    if (place) context.addOutputData('DEALER_PLACE_LIST', new DealerDetail().with({ place }))
    if (stockist) context.addOutputData('STOCKIST_DETAILS', stockist)
    if (at) context.addOutputData('STOCKIST_ADDRESS_DETAILS', new DealerDetail().with(positionTexts(at)))
  },
}
