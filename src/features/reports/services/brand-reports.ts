import { placeOf, priceOn } from '../../../business/orders/order-terms.ts'
import { divisionBrands } from '../../../business/products/division-brands.ts'
import { addDays, getToday, within } from '../../../framework/days.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { inForce, join, type Sql, sql } from '../../../framework/sql.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { reportedEmployee } from '../../../shell/team.ts'

/** All lists are of the same days, today included. */
const period = 30

const inPeriod = (column: string): Sql => {
  const today = getToday()
  return within(column, addDays(today, 1 - period), today)
}

/** The brands that the employee showed to customers, a row for each time. */
const shownBy = (employee: string): Sql => sql`(
  select detailcode, partycode from sfa_detailing_calllog where employeecode = ${employee} and partytype = 'Customer'
    and createdon is not null and ${inPeriod('calldate')})`

/** What was ordered through the employee on the day, at the price that it had then, and by which customer, if it was one. */
const ordersOf = (employee: string, day: Date): Sql => sql`
  select product.bundlecode, customer.customercode, pob.quantity * price.pricetoretailer as value
  from sfa_pob_details pob join sfa_product product on product.productcode = pob.productcode
  left join sfa_customer customer on customer.customercode = pob.requestorid
  left join ${placeOf(employee, 'Employee')} on true left join ${priceOn(day)}
  where pob.employeecode = ${employee} and pob.createdon is not null and ${within('pob.date', day)}`

/** A list of brands of whom "EMPLOYEE_DETAIL" names, or of the user. */
const listOf =
  (key: string, statement: (employee: string) => Sql): Service =>
  async (context, db) => {
    const asked = context.input(EmployeeDetail, 'EMPLOYEE_DETAIL')
    const employee = await reportedEmployee(context, db, asked?.employeeCode)
    context.addOutputListData(key, await db.select(BrandDetailsData, statement(employee)))
  }

export const brandReports: Services = {
  /** How often each brand was shown, and to how many; also those of the employee's divisions that weren't. */
  BRAND_DETAILING_REPORT: listOf('BRAND_DETAILING_LIST', employee => {
    const today = getToday()
    const divisions = sql`select divisionid from hr_employee_division
      where employeeid = ${employee} and ${inForce('effectivefrom', 'effectiveto', today)}`
    return sql`
      select brand.bundlename as brandname, count(shown.detailcode) as quantity,
        count(distinct shown.partycode) as comptotalqty
      from sfa_product_bundle brand left join ${shownBy(employee)} shown on shown.detailcode = brand.bundlecode
      where shown.detailcode is not null or brand.bundlecode in (${divisionBrands(divisions, today)})
      group by brand.bundlecode order by quantity desc, brand.bundlename`
  }),

  /** For how many minutes the contents of each brand were on show. */
  TIME_SPENT_BRANDWISE: listOf(
    'TIME_SPENT_LIST',
    employee => sql`
      select brand.bundlename as brandname, cast(round(sum(shown.timespent) / 60.0) as integer) as brandcode
      from sfa_content_trp shown join sfa_product_bundle brand on brand.bundlecode = shown.detailingcode
      where shown.employeecode = ${employee} and ${inPeriod('shown.date')}
      group by brand.bundlecode order by sum(shown.timespent) desc`,
  ),

  /** What was ordered of each brand and by how many customers, beside how many saw it. */
  POB_VS_DETAILING: listOf(
    'POB_VS_DETAILING_LIST',
    employee => sql`
      select brand.bundlename as brandname, cast(round(ordered.value) as integer) as brandcode,
        ordered.customers as productcode, (select count(distinct shown.partycode) from ${shownBy(employee)} shown
          where shown.detailcode = brand.bundlecode) as divisioncode
      from (select bundlecode, count(distinct customercode) as customers, sum(value) as value
        from (${join(
          Array.from({ length: period }, (_, ago) => ordersOf(employee, addDays(getToday(), -ago))),
          ' union all ',
        )}) group by bundlecode) ordered
      join sfa_product_bundle brand on brand.bundlecode = ordered.bundlecode order by ordered.value desc`,
  ),
}
