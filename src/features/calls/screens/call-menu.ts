import { type CallStart, passes, type StartCheck } from '../../../business/day/start-checks.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { CallOpener } from './call-page.ts'
import { CancelCallScreen } from './cancel-call-screen.ts'
import { PreCallHistoryScreen } from './pre-call-history.ts'

/** A page with the cards of parties, from which their calls are started. */
export interface CallList extends CallOpener {
  /** What the list checks before a call starts. */
  readonly startChecks: readonly StartCheck[]
  /** What the call is checked against, with a copy of the card's record. */
  startOf(chosen: CallManagerData): Promise<CallStart>
  /** Opens the page on which the call is reported. */
  open(call: CallManagerData): void
}

/** What the three dots of a call's card offer; `checks` come before a call is cancelled. */
export const callMenu = (
  list: CallList,
  checks: readonly StartCheck[],
): Record<string, (call: CallManagerData) => Promise<void> | void> => ({
  async 'Cancel Call'(chosen) {
    const start = await list.startOf(chosen)
    if (await passes(start, checks)) pageNavigator.openPage(new CancelCallScreen(start.call, list))
  },
  'Pre Call History': call => pageNavigator.openPage(new PreCallHistoryScreen(call, list)),
})
