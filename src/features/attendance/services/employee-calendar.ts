import {
  queryEmployeeCalendar,
  queryHolidays,
  queryLastAttendance,
  queryLeaves,
} from '../../../business/calendar/calendar-services.ts'
import { isWeekOffDay } from '../../../business/calendar/days-off.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getDatesBetween, getDayNameOfDate, getToday } from '../../../framework/days.ts'
import type { Service, Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import {
  CalendarHoliday,
  Employee,
  EmployeeCalendarData,
  type LeaveTransaction,
  type LocationCalender,
} from '../../../records/people.ts'
import { listValues } from '../../../shell/list-values.ts'
import { employeeOf } from '../../../shell/team.ts'

/** So many days of last year are in the calendar, too. */
const daysBefore = 59

const dayEntry = (leaveDate: Date | undefined, leaveDescription: string | undefined, leaveStatus?: string) =>
  new EmployeeCalendarData().with({ leaveDate, leaveDescription, leaveStatus })

/** One entry for each day of the leaves. */
const expandLeaveDays = (leaves: readonly LeaveTransaction[]): EmployeeCalendarData[] =>
  leaves.flatMap(({ startDate, endDate = startDate, leaveDescription, status }) =>
    startDate && endDate
      ? getDatesBetween(startDate, endDate).map(date => dayEntry(date, leaveDescription, status))
      : [],
  )

/** The week-ends of the range, weekday by weekday. */
function weekendDays(calendar: LocationCalender, from: Date, to: Date): EmployeeCalendarData[] {
  const dates = getDatesBetween(from, to)
  return [0, 1, 2, 3, 4, 5, 6]
    .filter(weekday => isWeekOffDay(weekday, calendar))
    .flatMap(weekday => dates.filter(date => date.getDay() === weekday))
    .map(date => dayEntry(date, getDayNameOfDate(date)))
}

/** The year's days on which the employee needn't work: leaves, week-ends and holidays, these also of the next year. */
async function queryDaysOff(db: Database, employeeCode: string): Promise<EmployeeCalendarData[]> {
  const year = getToday().getFullYear()
  const from = addDays(new Date(year, 0, 1), -daysBefore)
  const to = new Date(year, 11, 31)
  const calendar = await queryEmployeeCalendar(db, employeeCode)
  const holidays = await queryHolidays(db, employeeCode, from, new Date(year + 1, 11, 31))
  const leaves = await queryLeaves(db, employeeCode, from, to)
  return [
    ...holidays.map(({ startDate, leaveDescription }) => dayEntry(startDate, leaveDescription)),
    ...expandLeaveDays(leaves.filter(({ status }) => status !== 'rts003')),
    ...(calendar ? weekendDays(calendar, from, to) : []),
  ]
}

const answerCalendar: Service = async (context, db) => {
  const days = await queryDaysOff(db, context.session.employeeCode)
  context.addOutputListData('EMPLOYEE_CALENDAR_LEAVE_LIST', days)
}

const answerEmployee: Service = async (context, db) => {
  const code = context.session.employeeCode
  const employee = await db.first(Employee, sql`select * from hr_employee where employeecode = ${code}`)
  if (employee) context.addOutputData('EMPLOYEE_BASIC_INFO', employee)
}

export const employeeCalendarServices: Services = {
  /** What the attendance screen shows. */
  async LOAD_ATTENDACE_DATA(context, db) {
    await answerCalendar(context, db)
    await answerEmployee(context, db)
    context.addOutputListData('ATTEDANCE_TYPE_LIST', await listValues(db, 'ATTENDANCE_TYPE'))
    const last = await queryLastAttendance(db, context.session.employeeCode)
    if (last) context.addOutputData('EMP_LAST_MARKED_ATTENDANCE', last)
  },
}

/** By their modules. Nothing in this client asks for them. */
export const servicesForOtherCallers = {
  HR: {
    GET_EMPLOYEE_CALENDAR_SERVICE: answerCalendar,
    GET_EMPLOYEE_INFO_SERVICE: answerEmployee,
  },
  CALENDAR: {
    async GET_HOLIDAY_SERVICE(context, db) {
      const { calenderCode } = context.input(CalendarHoliday, 'HOLIDAY_CALENDAR_DATA') ?? {}
      const days = sql`select * from hr_calender_holiday where calendercode = ${calenderCode} order by date`
      context.addOutputListData('QUERY_DATA_LIST', await db.select(CalendarHoliday, days))
    },
  },
  CRM: {
    async EMPLOYEE_DETAIL_RETRIEVE_SERVICE(context, db) {
      const employee = await employeeOf(context, db)
      if (employee) context.addOutputData('EMPLOYEE_DETAIL', employee)
    },
  },
} satisfies Record<string, Services>
