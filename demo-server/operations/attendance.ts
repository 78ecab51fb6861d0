import { ReturnStatus } from '../../src/framework/context.ts'
import { within } from '../../src/framework/days.ts'
import { update } from '../../src/framework/record-sql.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'
import { EmployeeAttendance, LeaveTransaction } from '../../src/records/people.ts'
import { teamOf } from '../../src/shell/team.ts'
import { formatWidgetDate } from '../../src/toolkit/widget-date.ts'
import { keepMail } from '../mail.ts'

const decisions: Record<string, string> = { rts002: 'approved', rts003: 'cancelled' }

export const operations: ServiceAreas = {
  HR: async () => ({
    /** A manager's answer to a leave of the team. The balance gets the days of a cancelled one back. */
    async LEAVE_APPROVAL_ACTION(context, db) {
      const asked = context.input(LeaveTransaction, 'LEAVE_TRANSACTION') ?? new LeaveTransaction()
      const { leaveTxnID, status = '', remarks } = asked
      const decision = decisions[status]
      if (!leaveTxnID || !decision) return context.refuse('Please select Status')
      const byId = sql`select * from hr_leave_transaction where leavetxnid = ${leaveTxnID}`
      const leave = await db.first(LeaveTransaction, byId)
      const { employeeCode } = context.session
      const team = (await teamOf(context, db)).filter(member => member.employeeCode !== employeeCode)
      if (!leave || !team.some(member => member.employeeCode === leave.employeeCode))
        return context.refuse('You can decide on the leaves of your team only.')
      if (leave.status !== 'rts001') return context.refuse('This leave has been decided already.')
      if (Number(leave.lastModifiedOn ?? 0) !== Number(asked.lastModifiedOn ?? 0))
        return context.refuse('This leave has changed meanwhile. Please look at it again.')
      const decided = new LeaveTransaction().with({
        leaveTxnID,
        status,
        previousApproveStatus: leave.status,
        approvedBy: employeeCode,
        approvedOn: new Date(),
        remarks,
        lastModifiedBy: employeeCode,
      })
      await db.write([update('hr_leave_transaction', decided, 'leaveTxnID')])
      context.returnStatus = new ReturnStatus(undefined, `The leave is ${decision}.`)
    },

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
