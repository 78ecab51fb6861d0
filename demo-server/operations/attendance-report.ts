import { within } from '../../src/framework/days.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'
import { EmployeeAttendance } from '../../src/records/people.ts'
import { teamOf } from '../../src/shell/team.ts'
import { formatWidgetDate } from '../../src/toolkit/widget-date.ts'
import { keepMail } from '../mail.ts'

export const operations: ServiceAreas = {
  HR: async () => ({
    /** Mails who of the caller's team was at work on the day. */
    async SEND_ATTENDANCE_REPORT(context, db) {
      const { workDate } = context.input(EmployeeAttendance, 'SELECTED_DETAILS') ?? {}
      if (!workDate) return context.refuse('The request names no day.')
      const team = await teamOf(context, db)
      const marked = await db.rows(
        sql`select employeecode, typeofwork from hr_employee_attendance where ${within('workdate', workDate)}`,
      )
      const lines = team.map(({ employeeCode, employeeName }) => {
        const attendance = marked.find(({ employeecode }) => employeecode === employeeCode)
        return `${employeeName}: ${attendance?.typeofwork ?? 'not marked'}`
      })
      const receiver = await db.value(
        sql`select emailid from sec_user where employeeid = ${context.session.employeeCode}`,
      )
      const subject = `Attendance of ${formatWidgetDate(workDate)}`
      await db.write(keepMail({ receiver: String(receiver ?? ''), subject, body: lines.join('\n') }))
    },
  }),
}
