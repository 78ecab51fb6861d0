import type { FrameworkContext } from '../framework/context.ts'
import type { Database } from '../framework/database.ts'
import type { Services } from '../framework/services.ts'
import { sql } from '../framework/sql.ts'
import { EmployeeAttendance, LeaveTransaction, LocationCalender } from '../records/people.ts'
import { getFirstDateOfMonth, getLastDateOfMonth } from './dates.ts'

/** The work calendar of the state in which the employee lives. */
export const queryEmployeeCalendar = (db: Database, employeeCode: string): Promise<LocationCalender | undefined> =>
  db.first(
    LocationCalender,
    sql`
    select calendar.* from cm_postal_address address
    join osp_state state on state.statecode = address.state
    join hr_calender calendar on calendar.calendercode = state.calendar
    where address.addressownerid = ${employeeCode}`,
  )

/** The holidays of the calendar and of its base calendar; a day that both name comes twice. */
export const queryHolidays = (
  db: Database,
  { calenderCode, baseCalender }: LocationCalender,
  from: Date,
  to: Date,
): Promise<LeaveTransaction[]> =>
  db.select(
    LeaveTransaction,
    sql`
    select holiday.description as leavedescription, 'Holiday' as leavetype, holiday.date as startdate
    from (select ${calenderCode} as code union all select ${baseCalender}) calendar
    join hr_calender_holiday holiday on holiday.calendercode = calendar.code
    where holiday.date between ${from} and ${to} order by holiday.date`,
  )

/** The leaves that touch the range. */
export const queryLeaves = (db: Database, employeeCode: string, from: Date, to: Date): Promise<LeaveTransaction[]> =>
  db.select(
    LeaveTransaction,
    sql`
    select leave.leavetxnid, leave.leavedescription, leave.leaveperiod, type.description as leavetype,
      status.description as statusdescription, leave.status, leave.startdate, leave.enddate
    from hr_leave_transaction leave
    left join fw_list_value status on status.code = leave.status
    left join fw_list_value type on type.code = leave.leavetype
    where leave.employeecode = ${employeeCode} and leave.startdate <= ${to} and leave.enddate >= ${from}
    order by leave.startdate`,
  )

/** Whom and which month a calendar shows. */
function selected(context: FrameworkContext): { employeeCode: string; first: Date; last: Date } {
  const { employeeCode = '', workDate = new Date() } = context.input(EmployeeAttendance, 'SELECTED_DETAILS') ?? {}
  return { employeeCode, first: getFirstDateOfMonth(workDate), last: getLastDateOfMonth(workDate) }
}

export const calendarServices: Services = {
  async GET_SELECTED_EMPLOYEE_CALENDER(context, db) {
    const calendar = await queryEmployeeCalendar(db, selected(context).employeeCode)
    if (calendar) context.addOutputData('CALENDAR_DATA', calendar)
  },
  async GET_HOLIDAY_DATE(context, db) {
    const { employeeCode, first, last } = selected(context)
    const calendar = await queryEmployeeCalendar(db, employeeCode)
    context.addOutputListData('QUERY_DATA_LIST', calendar ? await queryHolidays(db, calendar, first, last) : [])
  },
  async 'GET_EMPLOYEE_LEAVE_DETAILS*'(context, db) {
    const { employeeCode, first, last } = selected(context)
    context.addOutputListData('QUERY_DATA_LIST', await queryLeaves(db, employeeCode, first, last))
  },
}
