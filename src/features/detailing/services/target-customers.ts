import { getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { sql, validOn } from '../../../framework/sql.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { Customer } from '../../../records/customers.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { employeeOf } from '../../../shell/team.ts'

/** Nothing in this client asks for it. */
export const customersForOtherCallers: Services = {
  /** Answers the territory's doctors who are to be visited; of "SELECTED_CUST_LIST", when it is sent, only those. */
  async 'LOAD_CUSTOMERS*'(context, db) {
    const employee = context.input(EmployeeDetail, 'CURRENT_EMPLOYEE_DETAILS') ?? (await employeeOf(context, db))
    const chosen = context.inputList(Customer, 'SELECTED_CUST_LIST').map(({ customerCode }) => customerCode)
    const today = getToday()
    const customers = await db.select(
      CallManagerData,
      sql`
      select customer.customercode, customer.customername, customer.speciality,
        target.noofvisitspermonth as noofvisitpermonth
      from sfa_cust_acctmgr_map map join sfa_customer customer on customer.customercode = map.customercode
      join sfa_call_target target
        on target.customercode = map.customercode and target.accountmanagercode = map.accountmanagercode
      where map.accountmanagercode = ${employee?.accountManagerCode} and ${validOn('map', today)}
        and ${validOn('target', today)}
        and ${context.inputListData.has('SELECTED_CUST_LIST') ? sql`map.customercode in (${chosen})` : sql`true`}
      order by customer.customername collate nocase`,
    )
    context.addOutputListData('QUERY_DATA_LIST', customers)
  },
}
