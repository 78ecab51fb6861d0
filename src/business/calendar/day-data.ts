import type { SystemParameterData } from '../../framework/records/foundation.ts'
import { UserSyncLog } from '../../framework/records/sync.ts'
import { is } from '../../framework/text.ts'
import { DailyExpenseMasterData } from '../../records/expenses.ts'
import { AttendanceApproval, EmployeeAttendance, LeaveTransaction } from '../../records/people.ts'
import { loginSession } from '../../shell/login-session.ts'
import { parameters } from '../../shell/parameters.ts'
import { request } from '../../shell/request.ts'

/** How far an employee has reported; leaves and holidays are those since the last attendance. */
export interface DcrDayData {
  lastAttendance: EmployeeAttendance | undefined
  lastExpense: DailyExpenseMasterData | undefined
  lastSync: UserSyncLog | undefined
  leaves: LeaveTransaction[]
  holidays: LeaveTransaction[]
  /** The manager's permission to mark attendance late. */
  lock: AttendanceApproval | undefined
}

/** How many days may be missed, and as data type how the manager opens them. */
export const lockPeriod = (): SystemParameterData | undefined =>
  parameters.getSystemParameter('ATTENDANCE', 'ATTENDANCE_LOCK_PERIOD', loginSession.sessionRoleCode)

/** The manager opens missed days one by one, not all at once. */
export const opensByDay = (): boolean => is(lockPeriod()?.dataType, 'allow')

/** Undefined when nobody answers, and the user has been told: it doesn't mean that nothing was reported yet. */
export async function loadDcrDayData(employeeCode: string): Promise<DcrDayData | undefined> {
  const asked = new EmployeeAttendance().with({ employeeCode })
  const answer = await request('HR', 'LOAD_DCR_DAY_DATA', { EMPLOYEE_ATTENDANCE_INPUT: asked }, { quiet: true })
  if (!answer.ok) return undefined
  return {
    lastAttendance: answer.output(EmployeeAttendance, 'LAST_MARKED_ATTENDANCE'),
    lastExpense: answer.output(DailyExpenseMasterData, 'LAST_EXPENSE_DETAILS'),
    lastSync: answer.output(UserSyncLog, 'LAST_SYNC_DEATILS'),
    leaves: answer.list(LeaveTransaction, 'LEAVE_DATE_LIST_SELECTED_CRITERIA'),
    holidays: answer.list(LeaveTransaction, 'HOLIDAY_LIST_SELECTED_CRITERIA'),
    lock: opensByDay()
      ? joinLocks(answer.list(AttendanceApproval, 'EMP_ATTENDACE_LOCK_APPROVE_STATUS_LIST'))
      : answer.output(AttendanceApproval, 'EMP_ATTENDACE_LOCK_APPROVE_STATUS'),
  }
}

/** The server's clock may run minutes ahead of a phone's that is right. */
const drift = 600_000

/** A phone whose clock shows less than this has the wrong time; undefined before its first synchronisation. */
export function earliestNow({ lastSync }: Pick<DcrDayData, 'lastSync'>): Date | undefined {
  const { lastServerSyncTime } = lastSync ?? {}
  return lastServerSyncTime && new Date(lastServerSyncTime.getTime() - drift)
}

/** Approvals of single days as one of the whole span, whose day count leaves out the first. */
export function joinLocks(locks: readonly AttendanceApproval[]): AttendanceApproval | undefined {
  const [first] = locks
  if (!first || locks.length === 1) return first
  const times = (end: 'fromDate' | 'toDate') => locks.flatMap(lock => lock[end]?.getTime() ?? [])
  return first.with({
    fromDate: new Date(Math.min(...times('fromDate'))),
    toDate: new Date(Math.max(...times('toDate'))),
    totalDays: locks.length - 1,
  })
}
