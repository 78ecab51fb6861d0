import type { CallManagerData } from '../../../records/calls.ts'
import { showAlert } from '../../../shell/alert.ts'
import { parameters } from '../../../shell/parameters.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { CallOpener } from './call-page.ts'
import { ChemistCallScreen } from './chemist-call-screen.ts'
import { CustomerCallScreen } from './customer-call-screen.ts'

/** Opens the page on which the call is reported; `hospital` is the visit that it belongs to. */
export function openCallScreen(call: CallManagerData, hospital: CallManagerData | undefined, opener: CallOpener): void {
  const drafts = parameters.getSystemParameterValue('CALL_MANAGER', 'DISABLE_DRAFT_CALL', 'DISABLE')
  if (!call.propertyMap.has('DISABLE_DRAFT_CALL_SYS')) call.setPropertyValue('DISABLE_DRAFT_CALL_SYS', drafts)
  // The chemists' page would store a visit that wasn't one.
  if (call.partyType === 'Hospital' || call.partyType === 'Stockist')
    return void showAlert(`Calls on a ${call.partyType.toLowerCase()} can't be reported on this phone yet.`)
  const isDoctor = call.partyType === 'Customer'
  pageNavigator.openPage(
    isDoctor ? new CustomerCallScreen(call, hospital, opener) : new ChemistCallScreen(call, opener),
  )
}
