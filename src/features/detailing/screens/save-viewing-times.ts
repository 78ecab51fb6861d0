import type { ContentTrp } from '../../../records/detailing.ts'
import { request } from '../../../shell/request.ts'
import type { ViewingTimes } from '../viewing-times.ts'

export type KeepTimes = (times: readonly ContentTrp[]) => Promise<unknown>

const withCall: KeepTimes = times =>
  request('CALL_MANAGER', 'CONTENT_TRP_SAVE_SERVICE', {}, { lists: { CONTENT_TRP_INPUT: times }, quiet: true })

/** Stores what was measured since the last time. */
export async function saveContentViewingTime(times: ViewingTimes | undefined, keep = withCall): Promise<void> {
  const records = times?.take() ?? []
  if (records.length) await keep(records)
}
