import { addDays, getToday } from '../../src/framework/days.ts'
import { newRecordIdText } from '../../src/framework/ids.ts'
import { insert } from '../../src/framework/record-sql.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { since, sql } from '../../src/framework/sql.ts'
import { CallPlannerLockData } from '../../src/records/call-planning.ts'
import { SyncLockApproval } from '../../src/records/locks.ts'
import { AttendanceApproval } from '../../src/records/people.ts'
import { teamOf } from '../../src/shell/team.ts'

// Whoever asks for something that is locked gets it at once: the demo firm's managers agree. Phones hear of it with their
// next download.

const syncUnlocks = sql`create table if not exists server_sync_unlock(employee text, validto integer)`

export const operations: ServiceAreas = {
  HR: async () => ({
    /** Opens missed days for a week. */
    async HR_ATTENDANCE_LOCK_REQUEST_ACTION(context, db) {
      const one = context.input(AttendanceApproval, 'ATTENDANCE_LOCK_REQUEST_DATA')
      const list = context.inputList(AttendanceApproval, 'ATTENDANCE_LOCK_REQUEST_DATA_LIST')
      const { employeeCode, userName } = context.session
      const today = getToday()
      // Phones name the weekends between the missed days, too, but without a date.
      const asked = (list.length ? list : one ? [one] : []).filter(({ fromDate }) => fromDate)
      if (!asked.length) return context.refuse('The request names no day.')
      const opened = asked.map(({ fromDate, toDate, totalDays }) =>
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
  }),

  CALL_PLANNER: async () => ({
    /** Opens a month for a week. */
    async LOCK_REQUEST_ACTION(context, db) {
      const { requestorCode, month, year } = context.input(CallPlannerLockData, 'CALL_PLANNER_LOCK_REQUEST_DATA') ?? {}
      if (!month || !year) return context.refuse('The request names no month.')
      const team = await teamOf(context, db)
      if (!team.some(({ employeeCode }) => employeeCode === requestorCode))
        return context.refuse('You can ask for yourself and for your team only.')
      const today = getToday()
      const unlocked = new CallPlannerLockData().with({
        id: newRecordIdText(),
        requestorCode,
        month,
        year,
        status: 'APPROVED',
        requestedDate: today,
        validFrom: today,
        validTo: addDays(today, 7),
        createdBy: context.session.employeeCode,
        createdOn: new Date(),
      })
      await db.write([insert('sfa_call_planner_lock_approval', unlocked)])
    },
  }),

  SYNC_LOCK: async () => ({
    /** Answers the employee's request that still counts. */
    async SYNC_LOCK_LOCKED_CHECKED(context, db) {
      await db.write([syncUnlocks])
      const open = await db.value(sql`select 1 from server_sync_unlock
        where employee = ${context.session.employeeCode} and ${since('validto', getToday())}`)
      if (open !== null)
        context.addOutputData('SYNC_LOCK_STATUS', new SyncLockApproval().with({ reporttostatus: 'rts002' }))
    },
  }),
  '': async () => ({
    async HR_SYNC_LOCK_REQUEST_ACTION(context, db) {
      await db.write([
        syncUnlocks,
        sql`insert into server_sync_unlock values(${context.session.employeeCode}, ${addDays(getToday(), 2)})`,
      ])
    },
  }),
}
