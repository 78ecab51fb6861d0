import { Decimal } from '../../framework/decimal.ts'
import type { Services } from '../../framework/services.ts'
import { insert, sql } from '../../framework/sql.ts'
import { DailyExpenseItemData, DailyExpenseMasterData } from '../../records/expenses.ts'
import { EmployeeAttendance } from '../../records/people.ts'
import { addDays, getToday } from '../../shell/dates.ts'

export const attendanceServices: Services = {
  /** What an employee has marked for a day, and has claimed for it. */
  async LOAD_ATTENDANCE_STATUS(context, db) {
    const { employeeCode, workDate = getToday() } = context.input(EmployeeAttendance, 'SELECTED_DATE') ?? {}
    const marked = await db.first(
      EmployeeAttendance,
      sql`
      select attendance.employeecode, attendance.workdate, attendance.isworkingholiday, attendance.typeofwork,
        type.code as status
      from hr_employee_attendance attendance
      left join fw_list_value type on type.domain = 'ATTENDANCE_TYPE' and type.description = attendance.typeofwork
      where attendance.employeecode = ${employeeCode}
        and attendance.workdate >= ${workDate} and attendance.workdate < ${addDays(workDate, 1)}`,
    )
    if (marked) context.addOutputData('ATTENDANCE_STATUS', marked)
    const items = await db.select(
      DailyExpenseItemData,
      sql`
      select item.expenseamount from sfa_expense_dailyclaimsmaster_detail claim
      join sfa_expense_dailyclaimsitem_detail item on item.claimid = claim.claimid
      where claim.employeecode = ${employeeCode}
        and claim.claimdate >= ${workDate} and claim.claimdate < ${addDays(workDate, 1)}`,
    )
    if (!items.length) return
    const totalDistance = items.reduce((sum, item) => sum.plus(item.expenseAmount ?? 0), Decimal.zero)
    const claimed = new DailyExpenseMasterData().with({ employeeCode, claimDate: workDate, totalDistance })
    context.addOutputData('LAST_EXPENSE_DATA', claimed)
  },

  async SAVE_ATTENDANCE_SERVICE(context, db) {
    const attendance = context.input(EmployeeAttendance, 'SAVE_ATTENDANCE_DATA')
    if (!attendance?.workDate) return context.refuse('Please choose the day.')
    const { employeeCode } = context.session
    attendance.with({ createdBy: employeeCode, createdOn: new Date() })
    // A day that is marked already stays as it is.
    await db.write([insert('hr_employee_attendance', attendance, 'ignore')])
  },
}
