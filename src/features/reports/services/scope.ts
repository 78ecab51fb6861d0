import { inForce, type Sql, sql } from '../../../framework/sql.ts'

/** The row is valid on some day of the range. */
export const validWithin = (alias: string, first: Date, last: Date): Sql =>
  inForce(`${alias}.startdate`, `${alias}.enddate`, first, last)

/** The codes of the territories that the employee has in the range. */
export const territoriesOf = (employeeCode: string, first: Date, last = first): Sql => sql`
  select held.accountmanagercode from sfa_employee_accmgr_map held
  where held.employeecode = ${employeeCode} and ${validWithin('held', first, last)}`

/** The calls in which the customer was met, as "call". Drafts are no calls yet. */
export const callsOn = (customer: Sql): Sql => sql`sfa_call_attendance call where call.partycode = ${customer}
  and call.partytype = 'Customer' and lower(call.status) = 'met' and call.createdon is not null`
