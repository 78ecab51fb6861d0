import { isLeaveTaken } from '../src/business/leave/leave-writes.ts'
import type { FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { formatDate } from '../src/framework/dates.ts'
import { LeaveTransaction } from '../src/records/people.ts'
import { listOf } from './sync-entries.ts'

/**
 * Two phones of one user don't know of each other. What the second has entered for days that are taken is stored as refused,
 * so that both phones show it as such, and the user is told.
 */
export async function refuseDoubles(context: FrameworkContext, db: Database): Promise<void> {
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
