import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { Sql, sql } from '../../framework/sql.ts'
import { teamOf } from '../../shell/team.ts'

/** For services: whose report is asked for. Everyone may see their own and their team's. */
export async function reportedEmployee(
  context: FrameworkContext,
  db: Database,
  employeeCode = context.session.employeeCode,
): Promise<string> {
  const isOwn = employeeCode === context.session.employeeCode
  if (!isOwn && !(await teamOf(context, db)).some(member => member.employeeCode === employeeCode))
    throw new Error('You can see your own reports and those of your team.')
  return employeeCode
}

/** The row is valid on some day of the range. */
export const validWithin = (alias: string, first: Date, last: Date): Sql => {
  const row = new Sql(alias)
  return sql`(${row}.startdate <= ${last} and (${row}.enddate is null or ${row}.enddate >= ${first}))`
}

/** The codes of the territories that the employee has in the range. */
export const territoriesOf = (employeeCode: string, first: Date, last = first): Sql => sql`
  select held.accountmanagercode from sfa_employee_accmgr_map held
  where held.employeecode = ${employeeCode} and ${validWithin('held', first, last)}`
