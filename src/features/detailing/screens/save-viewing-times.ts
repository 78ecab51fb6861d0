import type { FrameworkContext } from '../../../framework/context.ts'
import { NO_CONNECTIVITY, NO_SERVER_CONNECTION } from '../../../framework/context.ts'
import { getSession } from '../../../framework/execute.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { ContentTrp } from '../../../records/detailing.ts'
import { request } from '../../../shell/request.ts'
import type { ViewingTimes } from '../viewing-times.ts'

export type KeepTimes = (times: readonly ContentTrp[]) => Promise<unknown>

const retryAfter = 15_000

/** Sends times while the user goes on, and again until the server answers. It stores them once. */
export async function sendTimes(
  [module, service]: readonly [string, string],
  times: readonly ContentTrp[],
  data: Record<string, unknown> = {},
): Promise<FrameworkContext> {
  const { userId } = getSession()
  const options = {
    lists: { CONTENT_TRP_INPUT: times },
    saving: newPrefixedRecordId('TIMES'),
    handles: [NO_CONNECTIVITY, NO_SERVER_CONNECTION],
    quiet: true,
  }
  for (;;) {
    const answer = await request(module, service, data, options)
    if (!answer.isUnanswered) return answer
    await new Promise(resolve => setTimeout(resolve, retryAfter))
    // They are nothing of whoever has logged in since.
    if (getSession().userId !== userId) return answer
  }
}

const withCall: KeepTimes = times => sendTimes(['CALL_MANAGER', 'CONTENT_TRP_SAVE_SERVICE'], times)

/** Stores what was measured since the last time. */
export async function saveContentViewingTime(times: ViewingTimes | undefined, keep = withCall): Promise<void> {
  const records = times?.take() ?? []
  if (records.length) await keep(records)
}
