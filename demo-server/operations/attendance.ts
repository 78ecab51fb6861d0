import { ReturnStatus } from '../../src/framework/context.ts'
import type { Database } from '../../src/framework/database.ts'
import { addDays, getToday } from '../../src/framework/days.ts'
import { newRecordIdText } from '../../src/framework/ids.ts'
import { insert, update } from '../../src/framework/record-sql.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { inForce, since, sql } from '../../src/framework/sql.ts'
import { AttendanceApproval, LeaveTransaction } from '../../src/records/people.ts'
import { teamOf } from '../../src/shell/team.ts'

const decisions: Record<string, string> = { rts002: 'approved', rts003: 'cancelled' }

/** Whether a request for the day waits, or has opened it. */
const isAsked = async (db: Database, employeeCode: string, day: Date): Promise<boolean> =>
  (await db.value(sql`
    select 1 from sfa_attendance_lock_approval where requestorcode = ${employeeCode} and reporttostatus <> 'rts003'
      and ${inForce('fromdate', 'todate', day)} and ${since('validto', getToday())}`)) !== null

export const operations: ServiceAreas = {
  HR: async () => ({
    /** Opens missed days for a week: the demo firm's managers agree at once, and phones hear of it with their next download. */
    async HR_ATTENDANCE_LOCK_REQUEST_ACTION(context, db) {
      const one = context.input(AttendanceApproval, 'ATTENDANCE_LOCK_REQUEST_DATA')
      const list = context.inputList(AttendanceApproval, 'ATTENDANCE_LOCK_REQUEST_DATA_LIST')
      const { employeeCode, userName } = context.session
      const today = getToday()
      const opened: AttendanceApproval[] = []
      for (const { fromDate, toDate, totalDays } of list.length ? list : one ? [one] : [])
        if (fromDate && toDate && !(await isAsked(db, employeeCode, fromDate)))
          opened.push(
            new AttendanceApproval().with({
              id: newRecordIdText(),
              requestorCode: employeeCode,
              requestorName: userName,
              fromDate,
              toDate,
              totalDays,
              requestedDate: today,
              reporttoStatus: 'rts002',
              validFrom: today,
              validTo: addDays(today, 7),
              createdBy: employeeCode,
              createdOn: new Date(),
            }),
          )
      await db.write(opened.map(request => insert('sfa_attendance_lock_approval', request)))
    },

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
  }),
}
