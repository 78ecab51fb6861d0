import type { FrameworkContext } from '../../framework/context.ts'
import type { Database } from '../../framework/database.ts'
import { toStartOfDay } from '../../framework/dates.ts'
import { addDays } from '../../framework/days.ts'
import type { UserSyncLog } from '../../framework/records/sync.ts'
import type { Services } from '../../framework/services.ts'
import { querySyncLog } from '../../framework/sync.ts'
import { SyncLockApproval } from '../../records/locks.ts'
import { parametersOf } from '../parameters.ts'

/** Who hasn't synchronised for too many days has to ask first. Without a limit, or before the first time, nobody has. */
export function isSyncLocked(last: Date | undefined, days: number, now = new Date()): boolean {
  return last !== undefined && days > 0 && toStartOfDay(now) >= addDays(last, days)
}

/**
 * When the phone was last synchronised. What the firm's server says of it stands still while nothing changes there, and a
 * phone whose clock ran ahead has noted a time that is yet to come.
 */
export function lastSynchronised(log: UserSyncLog, now = new Date()): Date | undefined {
  const times = [log.lastServerSyncTime, log.lastSyncTime].filter(time => time && time <= now)
  return times.length ? new Date(Math.max(...times.map(Number))) : undefined
}

/** Answers the limit and when the phone was last synchronised. */
async function loadSyncLock(context: FrameworkContext, db: Database): Promise<void> {
  context.addOutputListData('SYSTEM_PARAMETER_LIST', (await parametersOf(db)).group('SYNC', 'SYNC_LOCK'))
  // Only phones keep a log of their synchronisations.
  const log = await querySyncLog(db)
  if (!log) return
  const last = new SyncLockApproval().with({ requesteddate: lastSynchronised(log) })
  context.addOutputListData('USER_SYNC_LOG_LIST', [last])
}

export const syncLockServices: Services = { GET_SYNC_LOCK_DETAILS: loadSyncLock }
