import type { Database } from '../../framework/database.ts'
import { within } from '../../framework/days.ts'
import { sql } from '../../framework/sql.ts'
import { DailyExpenseItemData, DailyExpenseMasterData, ExpenseApproval } from '../../records/expenses.ts'
import { getClaimBatchId } from './claim-batch.ts'

/** The claim of the latest day that the employee has claimed. */
export const queryLastClaim = (db: Database, employeeCode: string): Promise<DailyExpenseMasterData | undefined> =>
  db.first(
    DailyExpenseMasterData,
    sql`
    select * from sfa_expense_dailyclaimsmaster_detail
    where employeecode = ${employeeCode} order by claimdate desc limit 1`,
  )

/** What the employee has claimed for a day, head by head. */
export const queryClaimedItems = (db: Database, employeeCode: string, day: Date): Promise<DailyExpenseItemData[]> =>
  db.select(
    DailyExpenseItemData,
    sql`
    select item.* from sfa_expense_dailyclaimsmaster_detail claim
    join sfa_expense_dailyclaimsitem_detail item on item.claimid = claim.claimid
    where claim.employeecode = ${employeeCode} and ${within('claim.claimdate', day)}`,
  )

/** What has been decided about the claims of the day's month, the latest first. */
export const queryApprovals = (db: Database, employeeCode: string, day: Date): Promise<ExpenseApproval[]> =>
  db.select(
    ExpenseApproval,
    sql`select * from sfa_expense_approval_data where employeecode = ${employeeCode}
      and claimbatchid = ${getClaimBatchId(day, employeeCode)} order by createdon desc`,
  )
