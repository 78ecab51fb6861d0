import { addDays, getToday } from '../../src/framework/days.ts'
import { newRecordIdText } from '../../src/framework/ids.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { since, sql } from '../../src/framework/sql.ts'
import { SyncLockApproval } from '../../src/records/locks.ts'

const table = sql`create table if not exists server_sync_unlock(id text primary key, employee text, validto integer)`

export const operations: ServiceAreas = {
  SYNC_LOCK: async () => ({
    /** Answers the employee's request that still counts. */
    async SYNC_LOCK_LOCKED_CHECKED(context, db) {
      await db.write([table])
      const open = await db.value(sql`select 1 from server_sync_unlock
        where employee = ${context.session.employeeCode} and ${since('validto', getToday())}`)
      if (open !== null)
        context.addOutputData('SYNC_LOCK_STATUS', new SyncLockApproval().with({ reporttostatus: 'rts002' }))
    },
  }),
  '': async () => ({
    /** Unlocks at once: the demo firm's managers agree. */
    async HR_SYNC_LOCK_REQUEST_ACTION(context, db) {
      const id = newRecordIdText()
      await db.write([
        table,
        sql`insert into server_sync_unlock values(${id}, ${context.session.employeeCode}, ${addDays(getToday(), 2)})`,
      ])
    },
  }),
}
