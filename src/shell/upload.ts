import { getTimeout, worksOffline } from '../framework/client-manager.ts'
import { whileBusy } from '../framework/execute.ts'
import { SyncDetails } from '../framework/records/sync.ts'
import { untilSynchronised } from '../framework/sync-run.ts'
import { tellMessages } from './alert.ts'
import { request } from './request.ts'

/** Groups of tables, in the order in which they are sent. */
export const uploadGroupIds = [
  'HR_SYNC_UPLOAD',
  'CALL_MANAGER_SYNC_UPLOAD',
  'CALL_PLANNING_SYNC_UPLOAD',
  'ITEM_MASTER_SYNC_UPLOAD',
  'SURVEY_SYNC_UPLOAD',
  'EXPENSE_SYNC_UPLOAD',
] as const
/** Parties, and what belongs to them, change apart from the day's work. */
type UploadGroup = (typeof uploadGroupIds)[number] | 'MASTER_SYNC_UPLOAD'

let last = Promise.resolve(true)

/**
 * After something final was saved on the phone: sends it at once, while the user goes on. Uploads wait for each other and
 * for a synchronisation. What doesn't get through goes with the next one; the user only hears of what the firm refuses.
 * Answers whether all of it has been sent.
 */
export function uploadGroups(groups: readonly UploadGroup[] = uploadGroupIds): Promise<boolean> {
  if (!worksOffline()) return Promise.resolve(true)
  const list = groups.map(serviceId => new SyncDetails().with({ serviceId, syncType: 'upload' }))
  const options = { lists: { INDIVIDUAL_SYNC_DATA: list }, handles: true, quiet: true } as const
  last = last.then(async () => {
    await untilSynchronised()
    const answer = await request('CALL_MANAGER', 'CALL_MANAGER_INDIVIDUAL_SYNC', {}, options)
    void tellMessages(answer)
    return answer.ok
  })
  return last
}

/** The same while the user waits for it. On a bad line that may take minutes: then it goes on by itself. */
export function uploadWhileBusy(groups: readonly UploadGroup[]): Promise<boolean> {
  const late = new Promise<false>(resolve => setTimeout(resolve, getTimeout(false), false))
  return whileBusy(() => Promise.race([uploadGroups(groups), late]))
}
