import { isLeaveTaken } from '../src/business/leave/leave-writes.ts'
import { isDayClaimed, isMonthClaimed, monthlyCodes } from '../src/features/expenses/services/claimed.ts'
import type { FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { formatDate } from '../src/framework/dates.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { DailyExpenseItemData, DailyExpenseMasterData } from '../src/records/expenses.ts'
import { LeaveTransaction } from '../src/records/people.ts'
import { listOf } from './sync-entries.ts'

/** What belongs to a claim. The claim itself goes last, as it says whose they are. */
const claimTables = [
  'sfa_expense_dailyclaimsitem_detail',
  'sfa_expense_dailyclaims_ta_detail',
  'sfa_expense_dailyclaimsmaster_document',
  'sfa_expense_dailyclaimsmaster_detail',
]

/**
 * Two phones of one user don't know of each other. What the second has entered for days that are taken is refused, and the
 * user is told. Answers what is to be deleted again once it is stored: that way the phones delete it, too.
 */
export async function refuseDoubles(context: FrameworkContext, db: Database): Promise<Sql[]> {
  await refuseLeaves(context, db)
  return refuseClaims(context, db)
}

/** They are stored as refused, so that both phones show them as such. */
async function refuseLeaves(context: FrameworkContext, db: Database): Promise<void> {
  const leaves = context.inputList(LeaveTransaction, listOf('hr_leave_transaction'))
  const sent = leaves.map(({ leaveTxnID }) => leaveTxnID)
  for (const leave of leaves) {
    const { startDate, endDate = startDate, status } = leave
    if (status === 'rts003' || !startDate || !endDate || !(await isLeaveTaken(db, leave, sent))) continue
    const reason = 'Already Leave Applied For This Date'
    leave.with({ status: 'rts003', remarks: reason })
    const [from, to] = [startDate, endDate].map(date => formatDate(date, 'dd-MM-yyyy'))
    context.notify(`Your leave from ${from} to ${to} was refused: ${reason}`)
  }
}

async function refuseClaims(context: FrameworkContext, db: Database): Promise<Sql[]> {
  const { roleCode } = context.session
  const claims = context.inputList(DailyExpenseMasterData, listOf('sfa_expense_dailyclaimsmaster_detail'))
  const items = context.inputList(DailyExpenseItemData, listOf('sfa_expense_dailyclaimsitem_detail'))
  const undone: Sql[] = []
  for (const claim of claims) {
    const { claimID, claimDate } = claim
    const day = claimDate && formatDate(claimDate, 'dd-MM-yyyy')
    const codes = items.filter(item => item.claimID === claimID).map(({ expenseCode }) => expenseCode)
    const ofMonth = sql`expensecode in (${monthlyCodes(roleCode)})`
    if (await isDayClaimed(db, claim)) {
      context.notify(`Your claim of ${day} was refused: Expense already claim for the day`)
      undone.push(...claimTables.map(name => sql`delete from ${new Sql(name)} where claimid = ${claimID}`))
    } else if (
      (await db.value(sql`select 1 from sfa_expense_headers where expensecode in (${codes}) and ${ofMonth}`)) !==
        null &&
      (await isMonthClaimed(db, claim, roleCode))
    ) {
      context.notify(`The monthly expenses in your claim of ${day} were refused: they have been claimed already`)
      undone.push(sql`delete from sfa_expense_dailyclaimsitem_detail where claimid = ${claimID} and ${ofMonth}`)
    }
  }
  return undone
}
