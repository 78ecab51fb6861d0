import type { WantedDay } from '../../../business/attendance/attendance-panel.ts'
import { earliestNow, lockPeriod } from '../../../business/calendar/day-data.ts'
import { approvedMonth, claimFirst } from '../../../business/claims/claim-rules.ts'
import { findDayToClaim } from '../../../business/claims/claimable-day.ts'
import { isSameDay } from '../../../framework/dates.ts'
import { getToday } from '../../../framework/days.ts'
import { is } from '../../../framework/text.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { AttendanceApproval, EmployeeDetail } from '../../../records/people.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { parameters } from '../../../shell/parameters.ts'
import { phone } from '../../../shell/phone.ts'
import { request } from '../../../shell/request.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { refuseClaim } from '../claim-checks.ts'

/** The manager's permission to claim a locked day, where the firm gives it day by day. */
function lockApproval({ date, reported }: WantedDay): AttendanceApproval {
  const approval = new AttendanceApproval()
  const mode = lockPeriod()?.dataType
  const { lock, lastAttendance, lastExpense } = reported ?? {}
  if (!mode || isSameDay(date, getToday())) return approval
  if (!lock?.toDate || !lastAttendance?.workDate || !lastExpense) return approval
  return approval.with({ fromDate: lock.fromDate, toDate: lock.toDate, requestedDate: date, requestorCode: mode })
}

/** Opens the claim of a day whose attendance is marked, or says why the day can't be claimed. */
export async function openExpenseClaim(day: WantedDay): Promise<void> {
  const { sessionRoleCode: roleCode, sessionEmployeeCode: employeeCode } = loginSession
  const since = day.reported && earliestNow(day.reported)
  const around = { now: new Date(), connection: phone.connection.type, parameters, roleCode }
  const refusal = refuseClaim({ ...day, since }, around)
  if (refusal) return showToast(...refusal)
  const before = pageNavigator.currentPage
  if (is(day.checksMonth?.value || 'true', 'true')) {
    const asked = new CallManagerData().with({ employeeCode, selectedDate: day.date })
    const answer = await request('HR', 'EXPENSE_VALIDATION_MANDATORY', { CURRENT_EXPENSE_DATA: asked })
    if (!answer.ok) return
    const [month] = answer.list(EmployeeDetail, 'QUERY_DATA_LIST')
    if (month?.checkBox) return showToast(approvedMonth(month.cityName ?? ''), 5000)
  }
  const first = await findDayToClaim(day.date)
  if (first === null) return
  if (first) return showToast(claimFirst(first), 5000)
  const form = day.claimForm?.value || parameters.getSystemParameterValue('EXPENSE', 'NEW_EXPENSE_CLAIMS', 'REQUIRED')
  const isNew = is(form, 'true')
  const page = isNew
    ? new (await import('./new-daily-claims-screen.ts')).NewDailyExpenseClaimsScreen(day.date, since)
    : new (await import('./daily-claims-screen.ts')).DailyExpenseClaimsScreen(day.date, lockApproval(day), since)
  if (pageNavigator.currentPage === before) pageNavigator.showPage(page, false)
}
