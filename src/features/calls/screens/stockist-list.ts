import { isMet } from './call-status.ts'
import { DayListScreen } from './day-list-screen.ts'
import { notFuture, withDefaults } from './start-checks.ts'

/** The stockists of a day. */
export class StockistCallLandingScreen extends DayListScreen {
  constructor() {
    super({
      pageId: 'STOCKIST_CALLMANAGER_LANDING',
      service: ['CALL_MANAGER', 'LOAD_STOCKIST_CALLMANAGER_DATA_SERVICE', 'QUERY_DATA_LIST'],
      cards: {
        look: call => (isMet(call) ? 'planned' : ''),
        lines: call => [call.partyName],
      },
      checks: [withDefaults, notFuture],
    })
  }
}
