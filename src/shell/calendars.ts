import { EmployeeAttendance, LeaveTransaction, LocationCalender } from '../records/people.ts'
import { getMonthYearText } from './dates.ts'
import { request } from './request.ts'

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
  const days = await request('HR', 'GET_HOLIDAY_DATE', data, { quiet: true })
  const month = { calendar, holidays: days.list(LeaveTransaction, 'QUERY_DATA_LIST') }
  if (days.ok) loaded.set(key, month)
  return month
}

export const forgetCalendars = (): void => loaded.clear()
