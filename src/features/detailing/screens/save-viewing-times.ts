import { request } from '../../../shell/request.ts'
import type { ViewingTimes } from '../viewing-times.ts'

/** Stores what was measured since the last time. */
export async function saveContentViewingTime(times: ViewingTimes | undefined): Promise<void> {
  const records = times?.take() ?? []
  const options = { lists: { CONTENT_TRP_INPUT: records }, quiet: true }
  if (records.length) await request('CALL_MANAGER', 'CONTENT_TRP_SAVE_SERVICE', {}, options)
}
