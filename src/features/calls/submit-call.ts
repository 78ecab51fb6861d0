import { callMode, isChemist, isFinal } from '../../business/visits/call-state.ts'
import { request } from '../../shell/request.ts'
import { uploadGroupIds, uploadGroups } from '../../shell/upload.ts'
import type { CallRequest } from './call-request.ts'

/**
 * Saves the call and answers whether that worked; if not, the user has been told and the screen keeps what was entered.
 * A final call is then sent to the server while the user goes on. `saving` names the entries.
 */
export async function submitCall({ service, data, lists }: CallRequest, saving: string): Promise<boolean> {
  const call = data.SAVE_CALL_MANAGER_DATA
  // Only a stored draft is replaced by the next one.
  const countsByItself = isFinal(call) || callMode(call) !== 'draft'
  // A firm's server deletes the draft first, and sees by this whether it was planned.
  const answerData = { CALL_MANAGER_DATA: call }
  const answer = await request('CALL_MANAGER', service, data, { lists, answerData, saving, countsByItself })
  if (!answer.ok) return false
  // A call on a chemist changes nothing that is claimed.
  const groups = uploadGroupIds.filter(id => !isChemist(call) || id !== 'EXPENSE_SYNC_UPLOAD')
  if (isFinal(call)) void uploadGroups(groups)
  return true
}
