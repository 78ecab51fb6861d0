import { getMonthYearText } from '../../framework/days.ts'
import { stepMonth } from '../../framework/month-grid.ts'
import { EmployeeAttendance, LeaveTransaction, LocationCalender } from '../../records/people.ts'
import { loginSession } from '../../shell/login-session.ts'
import { onRefresh } from '../../shell/refresh.ts'
import { request } from '../../shell/request.ts'
import { type DcrDayData, loadDcrDayData } from './day-data.ts'
import { type DaysOff, firstUnmarkedDay, firstWorkingDay } from './days-off.ts'

/** An employee's week-ends and one month's holidays; without a work calendar there are neither. */
export interface EmployeeMonth {
  calendar?: LocationCalender
  holidays: LeaveTransaction[]
}

const loaded = new Map<string, EmployeeMonth>()

/** The employee's calendar with the holidays of the date's month, asked for once until the next download. */
export async function loadEmployeeCalendar(employeeCode: string, date: Date): Promise<EmployeeMonth> {
  const key = `${employeeCode} ${getMonthYearText(date)}`
  const known = loaded.get(key)
  if (known) return known
  const data = { SELECTED_DETAILS: new EmployeeAttendance().with({ employeeCode, workDate: date }) }
  const answer = await request('HR', 'GET_SELECTED_EMPLOYEE_CALENDER', data, { quiet: true })
  const calendar = answer.output(LocationCalender, 'CALENDAR_DATA')
  if (!calendar) return { holidays: [] }
  // Servers look there for whose holidays they are.
  const answerData = { CALENDAR_DATA: calendar }
  const days = await request('HR', 'GET_HOLIDAY_DATE', data, { quiet: true, answerData })
  const month = { calendar, holidays: days.list(LeaveTransaction, 'QUERY_DATA_LIST') }
  if (days.ok) loaded.set(key, month)
  return month
}

onRefresh(() => loaded.clear())

/** Where calendars get what they show. */
export interface CalendarSource {
  dayData(employeeCode: string): Promise<DcrDayData | undefined>
  calendar(employeeCode: string, date: Date): Promise<EmployeeMonth>
  leaves(employeeCode: string, date: Date): Promise<LeaveTransaction[]>
}

export const calendarSource: CalendarSource = {
  dayData: loadDcrDayData,
  calendar: loadEmployeeCalendar,
  async leaves(employeeCode, workDate) {
    const asked = new EmployeeAttendance().with({ employeeCode, workDate })
    const service = 'GET_EMPLOYEE_LEAVE_DETAILS'
    const answer = await request('HR', service, { SELECTED_DETAILS: asked }, { action: service, quiet: true })
    return answer.list(LeaveTransaction, 'QUERY_DATA_LIST')
  },
}

/** What keeps the employee from working in the date's month. */
export async function loadDaysOff(employeeCode: string, date: Date, source = calendarSource): Promise<DaysOff> {
  const [calendar, leaves] = await Promise.all([
    source.calendar(employeeCode, date),
    source.leaves(employeeCode, stepMonth(date, 0)),
  ])
  return { ...calendar, leaves }
}

/** Nobody takes leave for longer; ends the search in a calendar without a working day. */
const monthsToSearch = 12

/** The first working day after the last marked one, or after joining. */
export async function findDayToMark(
  employeeCode: string,
  lastMarked: Date | undefined,
  source = calendarSource,
): Promise<Date | undefined> {
  const first = firstUnmarkedDay(lastMarked, loginSession.sessionEmployee?.joinDate)
  for (let month = 0; first && month < monthsToSearch; month++) {
    const from = month ? stepMonth(first, month) : first
    const found = firstWorkingDay(from, await loadDaysOff(employeeCode, from, source))
    if (found) return found
  }
  return first
}
