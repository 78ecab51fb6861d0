import { worksOffline } from '../framework/client-manager.ts'
import { SyncDetails } from '../framework/records/sync.ts'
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
export type UploadGroup = (typeof uploadGroupIds)[number] | 'MASTER_SYNC_UPLOAD'

let last: Promise<unknown> = Promise.resolve()

/**
 * After something final was saved on the phone: sends it at once, while the user goes on. Uploads wait for each other;
 * nothing is shown, as what doesn't get through goes with the next one.
 */
export function uploadGroups(groups: readonly UploadGroup[] = uploadGroupIds): Promise<unknown> {
  if (!worksOffline()) return Promise.resolve()
  const list = groups.map(serviceId => new SyncDetails().with({ serviceId, syncType: 'upload' }))
  last = last.then(() =>
    request(
      'CALL_MANAGER',
      'CALL_MANAGER_INDIVIDUAL_SYNC',
      {},
      { lists: { INDIVIDUAL_SYNC_DATA: list }, handles: true, quiet: true },
    ),
  )
  return last
}
