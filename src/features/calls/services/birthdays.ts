import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { addDays, daysBetween, getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { type Sql, sql, validOn } from '../../../framework/sql.ts'
import { CustomerGroupingData } from '../../../records/call-planning.ts'
import { Customer } from '../../../records/customers.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { parametersOf } from '../../../shell/parameters.ts'
import { withOtherOwn } from '../../../shell/team.ts'

/** Whether the date's day comes round between the two days; that of a 29th February on 1st March in most years. */
export function comesRound(date: Date | undefined, from: Date, to: Date): boolean {
  if (!date) return false
  if (daysBetween(to, from) >= 365) return true
  return [from, to].some(end => {
    const day = new Date(end.getFullYear(), date.getMonth(), date.getDate())
    return day >= toStartOfDay(from) && day <= to
  })
}

/** The territories' doctors who have a birthday or an anniversary between the two days. */
async function celebrating(db: Database, territories: Sql, from = getToday(), to = from): Promise<Customer[]> {
  const today = getToday()
  const customers = await db.select(
    Customer,
    sql`
    select map.accountmanagercode, employee.employeecode as empcode, customer.customercode,
      customer.customername, customer.dateofbirth, anniversary.anniversarydate,
      anniversary.typeofanniversary as customertype
    from sfa_cust_acctmgr_map map
    join sfa_employee_accmgr_map employee on employee.accountmanagercode = map.accountmanagercode
    join sfa_customer customer on customer.customercode = map.customercode
    left join sfa_customer_anniversary anniversary on anniversary.customercode = customer.customercode
    where map.accountmanagercode in (${territories}) and ${validOn('map', today)} and ${validOn('employee', today)}
      and ${validOn('customer', today)} and ifnull(customer.dateofbirth, anniversary.anniversarydate) is not null
    group by customer.customercode, anniversary.anniversarydate, anniversary.typeofanniversary
    order by customer.dateofbirth`,
  )
  return customers.filter(c => comesRound(c.dateOfBirth, from, to) || comesRound(c.anniversarydate, from, to))
}

export const birthdayServices: Services = {
  async 'CUSTOMER_DOB_DOA_NOTIFICATION_DATA*'(context, db) {
    const employee = context.input(EmployeeDetail, 'CUSTOMER_DOA_DOB_NOTIFICTION_DETAILS_FOR_EMPLOYEE')
    const [ahead] = (await parametersOf(db)).group('CUSTOMER_DOB_DOA', 'GET_CUSTTOMER_DOB_DOA_CONFIG_LIMIT_DATE')
    const until = addDays(getToday(), Number.parseInt(ahead?.value ?? '', 10) || 0)
    const found = await celebrating(db, withOtherOwn(context, employee?.accountManagerCode), getToday(), until)
    const customers = new Set(found.map(({ customerCode }) => customerCode))
    const count = new CustomerGroupingData().with({ approvalStatusId: BigInt(customers.size) })
    context.addOutputListData('CUSTOMER_DOB_AND_DOA_COUNT_OUTPUT_LIST', [count])
  },

  async 'CUSTOMER_DAO_AND_DOB_SELECTED_DATE_DETAILS*'(context, db) {
    const asked = context.input(Customer, 'CUSTOMER_DAO_AND_DOB_SELECTED_DATE_INPUT_DETAILS')
    const found = await celebrating(
      db,
      withOtherOwn(context, asked?.accountManagerCode),
      asked?.startDate,
      asked?.endDate,
    )
    context.addOutputListData('CUSTOMER_DOB_AND_DOA_DETAILS_FOR_SELECTED_DATE_OUTPUT_LIST_DATA', found)
  },
}
