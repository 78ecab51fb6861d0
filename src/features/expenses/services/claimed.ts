import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { within } from '../../../framework/days.ts'
import { type Sql, sql } from '../../../framework/sql.ts'
import type { DailyExpenseMasterData } from '../../../records/expenses.ts'
import { monthly } from '../head-limits.ts'

type Claim = Partial<Pick<DailyExpenseMasterData, 'claimID' | 'employeeCode' | 'claimDate' | 'claimBatchID'>>

/** Whether the employee had claimed the day before this claim came. One that is stored stays. */
export const isDayClaimed = async (db: Database, { claimID, employeeCode, claimDate }: Claim): Promise<boolean> =>
  claimDate !== undefined &&
  (await db.value(sql`select 1 from sfa_expense_dailyclaimsmaster_detail
    where employeecode = ${employeeCode} and ${within('claimdate', toStartOfDay(claimDate))}
      and not exists (select 1 from sfa_expense_dailyclaimsmaster_detail where claimid = ${claimID})`)) !== null

/** The heads that a role claims once a month, whichever station they are for. */
export const monthlyCodes = (roleCode: string): Sql =>
  sql`select expensecode from sfa_expense_cost where frequency = ${monthly} and rolecode = ${roleCode}`

/** Whether another claim of the employee's month has one of its heads: then it has them all. */
export const isMonthClaimed = async (
  db: Database,
  { claimID, employeeCode, claimBatchID }: Claim,
  roleCode: string,
): Promise<boolean> =>
  (await db.value(sql`
    select 1 from sfa_expense_dailyclaimsitem_detail item
    join sfa_expense_dailyclaimsmaster_detail claim on claim.claimid = item.claimid
    where claim.employeecode = ${employeeCode} and claim.claimbatchid = ${claimBatchID}
      and claim.claimid is not ${claimID} and item.expensecode in (${monthlyCodes(roleCode)})`)) !== null
