import type { FrameworkContext } from '../../../framework/context.ts'
import { NO_CONNECTIVITY } from '../../../framework/context.ts'
import { is } from '../../../framework/text.ts'
import { LockApprovalDetailsData } from '../../../records/locks.ts'
import { request } from '../../../shell/request.ts'
import type { Sent } from '../customer-master.ts'

/** These masters are kept on the server, whatever the phone can do on its own. */
export const askServer = (
  module: string,
  action: string,
  { data = {}, lists = {} }: Partial<Sent> = {},
  saving?: string,
): Promise<FrameworkContext> => request(module, `${module}_${action}`, data, { action, lists, saving, remote: true })

/** Lists tell in their own words that there is no network. */
export function askForList(module: string, action: string, data: Sent['data'] = {}): Promise<FrameworkContext> {
  const words = { [NO_CONNECTIVITY]: 'Please check your internet connection' }
  return request(module, `${module}_${action}`, data, { action, remote: true, words })
}

type LockedMaster = 'Customer Master' | 'Chemist Master'

export const lockOf = (lockType: LockedMaster): LockApprovalDetailsData =>
  new LockApprovalDetailsData().with({ lockType })

/** Whether the answer's lock keeps the master from being changed. */
export const isLocked = (answer: FrameworkContext): boolean => {
  const lock = answer.output(LockApprovalDetailsData, 'LOCK_DISABLE')
  return is(String(lock?.getPropertyValue('LockDisable')), 'true')
}
