import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { AccountManagerMapping } from '../../../records/territories.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { CqmAnswerScreen } from './answer-screen.ts'
import { CqmQuestionScreen } from './question-screen.ts'

/** The user's customers: a tap shows the answers to their questions, the icon takes new ones. */
export class CqmCustomerListScreen extends PartyListScreen<CallManagerData> {
  constructor() {
    super({
      pageId: 'CQM_SCREEN',
      title: 'CQM',
      record: CallManagerData,
      load() {
        const asked = new AccountManagerMapping().with({ employeeCode: loginSession.sessionEmployeeCode })
        return request('CQM', 'LOAD_CQM_SCREEN_DATA', { LOAD_SCREEN_DATA_INPUT: asked })
      },
      list: 'CQM_CUSTOMER_RESULT_LIST',
      empty: 'No customers',
      search: { hint: 'Search', text: ({ customerName }) => customerName },
      card: {
        lines: ({ customerName, speciality, qualification }) => [customerName, speciality, qualification],
        taps: { details: customer => pageNavigator.openPage(new CqmAnswerScreen(customer)) },
        more(card, customer) {
          card.setCardVisitCount(String(customer.noOfVisitPerMonth ?? ''), false)
          const open = (): void => pageNavigator.openPage(new CqmQuestionScreen(customer))
          card.add(new MobileImage('resources/images/icon/questionQuery.png', 'New question', open))
        },
      },
    })
  }
}
