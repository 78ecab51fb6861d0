import { isMet } from '../../../business/day/call-status.ts'
import { DayListScreen } from '../../../business/day/day-list-screen.ts'
import { notFuture } from '../../../business/day/start-checks.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { openExpenseClaim } from '../../expenses/index.ts'
import { completeCall } from './day-checks.ts'
import { StockistCallScreen } from './stockist-call-screen.ts'

/** The stockists of a day. */
export class StockistCallLandingScreen extends DayListScreen {
  constructor() {
    super({
      pageId: 'STOCKIST_CALLMANAGER_LANDING',
      title: 'Stockist Calls',
      service: ['CALL_MANAGER', 'LOAD_STOCKIST_CALLMANAGER_DATA_SERVICE', 'QUERY_DATA_LIST'],
      cards: {
        look: call => (isMet(call) ? 'done' : ''),
        lines: call => [call.partyName],
      },
      prepare: completeCall,
      checks: [notFuture],
      openClaim: openExpenseClaim,
      opensToday: true,
    })
  }
  override open(call: CallManagerData): void {
    pageNavigator.openPage(new StockistCallScreen(call, this))
  }
}
