import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getToday } from '../../../framework/days.ts'
import { inForce, type Sql, sql } from '../../../framework/sql.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { teamOf } from '../../../shell/team.ts'

/** The row is valid on some day of the range. */
export const validWithin = (alias: string, first: Date, last: Date): Sql =>
  inForce(`${alias}.startdate`, `${alias}.enddate`, first, last)

/**
 * The team's entry is of a territory that nobody has now. It names who had it last, and that employee may have another
 * territory by now.
 */
export const isVacant = ({ endDate }: EmployeeDetail): boolean => !!endDate && endDate < getToday()

/** The team's entry of a territory when nobody has that now. */
export async function vacantTerritory(
  context: FrameworkContext,
  db: Database,
  territory: string | undefined,
): Promise<EmployeeDetail | undefined> {
  const entry = (await teamOf(context, db)).find(({ accountManagerCode }) => accountManagerCode === territory)
  return entry && isVacant(entry) ? entry : undefined
}

/** The codes of the territories that the employee has in the range, or of the vacant one that the report is about. */
export const territoriesOf = (employeeCode: string, first: Date, last = first, vacant?: EmployeeDetail): Sql =>
  vacant
    ? sql`${vacant.accountManagerCode}`
    : sql`select held.accountmanagercode from sfa_employee_accmgr_map held
        where held.employeecode = ${employeeCode} and ${validWithin('held', first, last)}`

/** The calls in which the customer was met, as "call". Drafts are no calls yet. */
export const callsOn = (customer: Sql): Sql => sql`sfa_call_attendance call where call.partycode = ${customer}
  and call.partytype = 'Customer' and lower(call.status) = 'met' and call.createdon is not null`
