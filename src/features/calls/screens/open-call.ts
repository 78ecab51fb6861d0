import { isDoctor } from '../../../business/visits/call-state.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { CallOpener } from './call-page.ts'
import { ChemistCallScreen } from './chemist-call-screen.ts'
import { CustomerCallScreen } from './customer-call-screen.ts'

/** Opens the page on which a call on a doctor or chemist is reported; `hospital` is the visit that it belongs to. */
export function openCallScreen(call: CallManagerData, hospital: CallManagerData | undefined, opener: CallOpener): void {
  const Page = isDoctor(call) ? CustomerCallScreen : ChemistCallScreen
  pageNavigator.openPage(new Page(call, hospital, opener))
}
