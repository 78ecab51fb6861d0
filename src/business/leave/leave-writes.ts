import type { Database } from '../../framework/database.ts'
import { addDays, getToday } from '../../framework/days.ts'
import { newBigIntegerRecordId } from '../../framework/ids.ts'
import { copyBusinessData } from '../../framework/record.ts'
import { changed } from '../../framework/record-sql.ts'
import { inForce, type Sql, since, sql, until } from '../../framework/sql.ts'
import { deleteRows } from '../../framework/sync.ts'
import { LeaveBalance, LeaveTransaction } from '../../records/people.ts'
import { queryHolidays } from '../calendar/calendar-services.ts'
import { changeRow, insertRow } from '../rows/stamped-rows.ts'
import { countDays } from './leave-days.ts'

export const newLeaveId = (): string => String(newBigIntegerRecordId())

/** The balance of the leave's kind, in the year in which the leave ends. */
const balanceOf = ({ employeeCode, leaveType, endDate = getToday() }: LeaveTransaction): Sql =>
  sql`employeecode = ${employeeCode} and leavetype = ${leaveType} and ${inForce('startdate', 'enddate', endDate)}`

export const queryBalance = (db: Database, leave: LeaveTransaction): Promise<LeaveBalance | undefined> =>
  db.first(LeaveBalance, sql`select * from hr_leave_balance where ${balanceOf(leave)}`)

/** Whether the employee has a leave on one of the days, besides the named ones. One that was cancelled doesn't count. */
export const isLeaveTaken = async (
  db: Database,
  { employeeCode, startDate = getToday(), endDate = startDate }: LeaveTransaction,
  besides: readonly (string | undefined)[] = [],
): Promise<boolean> => {
  const taken = sql`select 1 from hr_leave_transaction where employeecode = ${employeeCode}
    and ${until('startdate', endDate)} and ${since('enddate', startDate)}
    and ifnull(lower(status), '') <> 'rts003' and leavetxnid not in (${besides})`
  return (await db.value(taken)) !== null
}

/**
 * Takes days of the leave's kind from the balance, or gives them back when they are negative. A leave that was applied for
 * before its year had a balance doesn't know its days without pay, and moves none.
 */
export const takeDays = (leave: LeaveTransaction, days = 0): Sql[] =>
  leave.lopInDays === undefined
    ? []
    : [
        sql`update hr_leave_balance set leavetaken = ifnull(leavetaken, 0) + ${days},
          balanceleave = ifnull(balanceleave, 0) - ${days}, clientlastmodifiedon = ${new Date()}, ${changed()}
          where ${balanceOf(leave)}`,
      ]

/** Takes a day on which the employee works out of a leave that isn't approved yet; what is left of the leave stays. */
export async function freeDay(db: Database, leaveTxnID: string, employeeCode: string, day: Date): Promise<Sql[]> {
  const leave = await db.first(
    LeaveTransaction,
    sql`
    select * from hr_leave_transaction
    where leavetxnid = ${leaveTxnID} and employeecode = ${employeeCode} and lower(status) = 'rts001'`,
  )
  const { startDate, endDate, leavePeriod = 0, lopInDays } = leave ?? {}
  if (!leave || !startDate || !endDate) return []
  const parts: LeaveTransaction[] = []
  for (const [from, to] of [
    [startDate, addDays(day, -1)],
    [addDays(day, 1), endDate],
  ] as const) {
    const days = countDays(from, to, await queryHolidays(db, employeeCode, from, to))
    const part = copyBusinessData(leave, new LeaveTransaction())
    if (days > 0) parts.push(part.with({ startDate: from, endDate: to, leavePeriod: days }))
  }
  const [first, second] = parts
  const left = parts.reduce((sum, part) => sum + (part.leavePeriod ?? 0), 0)
  // The freed day is one without pay, if there are any. The others stay together as far as a part has room.
  let unpaid = Math.max(0, (lopInDays ?? 0) - (leavePeriod - left))
  for (const part of parts.toSorted((a, b) => (b.leavePeriod ?? 0) - (a.leavePeriod ?? 0))) {
    part.lopInDays = lopInDays && Math.min(unpaid, part.leavePeriod ?? 0)
    unpaid -= part.lopInDays ?? 0
  }
  return [
    ...(first
      ? [changeRow('hr_leave_transaction', first, 'leaveTxnID')]
      : deleteRows(employeeCode, 'hr_leave_transaction', 'leaveTxnID', leaveTxnID ?? '')),
    ...(second
      ? [insertRow('hr_leave_transaction', second.with({ leaveTxnID: newLeaveId(), createdOn: new Date() }))]
      : []),
    ...takeDays(leave, -leavePeriod),
    ...parts.flatMap(part => takeDays(part, part.leavePeriod)),
  ]
}
