import { answerLists, isDrafted, isOffered, type List } from '../../../business/visits/answer-lists.ts'
import { isDoctor } from '../../../business/visits/call-state.ts'
import { addMonths, getFirstDateOfMonth, getToday, within } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { dayText, type Sql, sql, validOn } from '../../../framework/sql.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'
import { CallManagerData, RcpaCompetitorDetails } from '../../../records/calls.ts'

/** The answer has the pieces of the firm's own brand as the total, and the prescriber as the customer. */
const auditedBrands: List = asked =>
  asked.db.select(
    BrandDetailsData,
    sql`
    select brand.bundlecode as brandcode, brand.bundlename as brandname, line.soldquantity as comptotalqty,
      line.compquantity, line.prescribedby as customercode
    from sfa_product_bundle brand
    ${asked.join} sfa_rcpa_detail line on line.productcode = brand.bundlecode
      and line.rcpaid in (select line.rcpaid from sfa_rcpa line where ${asked.isEntry})
    where ${isDrafted(asked)} or ${isOffered(asked, sql`brand.bundlecode`, asked.day)}
    order by cast(brand.orderby as integer)`,
  )

/** Brands of the firm's list are stored without their names, and may have left the list since. */
const competitorLines: List = async ({ db, isEntry }) => {
  const lines = (table: Sql) =>
    db.select(
      RcpaCompetitorDetails,
      sql`
      select line.*, (select rival.competitorbrandname from sfa_competitor_brand rival
        where rival.competitorbrandcode = line.competitorbrandcode limit 1) as competitorbrandname
      from ${table} line where ${isEntry} order by line.id`,
    )
  const [others, own] = await Promise.all([
    lines(sql`sfa_rcpa_competitor_details`),
    lines(sql`sfa_rcpa_own_competitor_details`),
  ])
  return [...others, ...own]
}

/** The chemists who serve a doctor, or the doctors a chemist serves: all of the territory when he is mapped to none. */
export const linkedParties: List = async ({ db, call, day }) => {
  if (isDoctor(call))
    return db.select(
      CallManagerData,
      sql`
      select distinct dealer.dealercode as partycode, dealer.dealername as partyname, 'Chemist' as partytype
      from sfa_dealer_customer_map map join sfa_dealer_detail dealer on dealer.dealercode = map.dealercode
      where map.customercode = ${call.partyCode} and ${validOn('map', day)} order by dealer.dealername collate nocase`,
    )
  const doctors = (map: Sql) =>
    db.select(
      CallManagerData,
      sql`
      select distinct customer.customercode as partycode, customer.customername as partyname, 'Customer' as partytype
      from sfa_customer customer join ${map} and ${validOn('map', day)} and map.customercode = customer.customercode
      order by customer.customername collate nocase`,
    )
  const served = await doctors(sql`sfa_dealer_customer_map map on map.dealercode = ${call.partyCode}`)
  if (served.length) return served
  return doctors(sql`sfa_cust_acctmgr_map map on map.accountmanagercode = ${call.accountManagerCode}`)
}

/**
 * What chemists sold, month by month: of each month its latest audit counts. Years travel as a further entry, months as
 * the molecule. "SELECTED_DETAILS" may name one brand, as `brandName`, and one of the chemists who serve the doctor or of
 * the doctors whom the chemist serves.
 */
export const auditTrend: List = ({ context, db, call, employee }) => {
  const { brandName, partyCode } = context.input(CallManagerData, 'SELECTED_DETAILS') ?? {}
  const begin = getFirstDateOfMonth(addMonths(-4, getToday()))
  const prescriber = sql`line.prescribedby`
  const provider = sql`head.providercode`
  const own = isDoctor(call) ? prescriber : provider
  const other = isDoctor(call) ? provider : prescriber
  const series = (name: string, quantity: Sql) => sql`
    select month as molecule, year, ${name} as divisionname, sum(${quantity}) as compquantity
    from audit join sfa_product_bundle brand on brand.bundlecode = audit.productcode
    where audit.rcpadate in (select max(rcpadate) from audit group by year, month)
      and ${brandName ? sql`audit.productcode = ${brandName}` : sql`true`}
      and ${partyCode ? sql`audit.otherparty = ${partyCode}` : sql`true`}
    group by year, month`
  return db.select(
    BrandDetailsData,
    sql`
    with audit as (
      select head.rcpadate, ${other} as otherparty, line.productcode, line.soldquantity, line.compquantity,
        strftime('%m', ${dayText('head.rcpadate')}) as month,
        strftime('%Y', ${dayText('head.rcpadate')}) as year
      from sfa_rcpa head join sfa_rcpa_detail line on line.rcpaid = head.rcpaid
      where head.employeecode = ${employee} and ${within('head.rcpadate', begin, getToday())}
        and ${own} = ${call.partyCode}
    ) ${series('Our brand', sql`soldquantity`)} union all ${series('comp brand', sql`compquantity`)}
    order by year, molecule`,
    'year',
  )
}

export const auditServices: Services = {
  RCPA_DETAIL_SERVICE: answerLists('BRAND_PROMOTION_DATA', {
    BRAND_DETAIL_LIST: auditedBrands,
    RCPA_COMPETITOR_DETAILS_LIST: competitorLines,
    CUST_DEALER_MAP: linkedParties,
  }),
  'RCPA_REPORT_SERVICE*': answerLists('CALL_MANAGER_DATA', { QUERY_DATA_LIST: auditTrend }),
  /** Answers the brands that compete with the one in "RCPA_COMP_DATA". */
  async RCPA_COMP_SERVICE(context, db) {
    const brand = context.input(BrandDetailsData, 'RCPA_COMP_DATA') ?? new BrandDetailsData()
    const rivals = await db.select(
      BrandDetailsData,
      sql`
      select rival.ourbrandcode as brandcode, rival.competitorcode, rival.competitorbrandcode, rival.competitorbrandname
      from sfa_competitor_brand rival where rival.ourbrandcode = ${brand.brandCode} and ${validOn('rival', getToday())}
      order by rival.competitorbrandname`,
    )
    context.addOutputListData('COMP_BRAND_LIST', rivals).addOutputData('RCPA_COMP_DATA', brand)
  },
}
