import { claimedBefore, refuseMonth } from '../../../business/claims/claim-rules.ts'
import { queryApprovals } from '../../../business/claims/claims.ts'
import type { Database } from '../../../framework/database.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { getMonthYearText, within } from '../../../framework/days.ts'
import { type Sql, sql } from '../../../framework/sql.ts'
import type { DailyExpenseMasterData } from '../../../records/expenses.ts'
import { monthly } from '../head-limits.ts'

type Claim = Partial<Pick<DailyExpenseMasterData, 'claimID' | 'employeeCode' | 'claimDate' | 'claimBatchID'>>

/** Why the employee can't claim the day any more; empty when that is possible. One that is stored already may come again. */
export async function refuseDay(db: Database, { claimID, employeeCode = '', claimDate }: Claim): Promise<string> {
  const claims = sql`select 1 from sfa_expense_dailyclaimsmaster_detail`
  if (!claimDate || (await db.value(sql`${claims} where claimid = ${claimID}`)) !== null) return ''
  const ofDay = sql`${claims} where employeecode = ${employeeCode} and ${within('claimdate', toStartOfDay(claimDate))}`
  if ((await db.value(ofDay)) !== null) return claimedBefore
  return refuseMonth(await queryApprovals(db, employeeCode, claimDate), getMonthYearText(claimDate))
}

/** The heads that a role claims once a month, whichever station they are for. */
export const monthlyCodes = (roleCode: string): Sql =>
  sql`select expensecode from sfa_expense_cost where frequency = ${monthly} and rolecode = ${roleCode}`

/** Whether another claim of the employee's month has one of the heads that are claimed once a month: then it has all. */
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
