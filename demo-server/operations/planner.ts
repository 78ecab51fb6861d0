import { addDays, getToday } from '../../src/framework/days.ts'
import { newRecordIdText } from '../../src/framework/ids.ts'
import { insert } from '../../src/framework/record-sql.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { since, sql } from '../../src/framework/sql.ts'
import { CallPlannerLockData } from '../../src/records/call-planning.ts'
import { teamOf } from '../../src/shell/team.ts'

export const operations: ServiceAreas = {
  CALL_PLANNER: async () => ({
    /** Unlocks a month for a week: the demo firm's managers agree at once, and phones hear of it with their next download. */
    async LOCK_REQUEST_ACTION(context, db) {
      const { requestorCode, month, year } = context.input(CallPlannerLockData, 'CALL_PLANNER_LOCK_REQUEST_DATA') ?? {}
      if (!month || !year) return context.refuse('The request names no month.')
      const team = await teamOf(context, db)
      if (!team.some(({ employeeCode }) => employeeCode === requestorCode))
        return context.refuse('You can ask for yourself and for your team only.')
      const today = getToday()
      const known = await db.value(sql`select id from sfa_call_planner_lock_approval
        where requestorcode = ${requestorCode} and month = ${month} and year = ${year} and ${since('validto', today)}`)
      if (known !== null) return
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
}
