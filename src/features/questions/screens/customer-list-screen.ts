import './questions.css'
import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { AccountManagerMapping } from '../../../records/territories.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'

async function showAnswers(customer: CallManagerData): Promise<void> {
  const { CqmAnswerScreen } = await import('./answer-screen.ts')
  pageNavigator.openPage(new CqmAnswerScreen(customer))
}

async function takeQuestions(customer: CallManagerData): Promise<void> {
  const { CqmQuestionScreen } = await import('./question-screen.ts')
  pageNavigator.openPage(new CqmQuestionScreen(customer))
}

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
        taps: { details: showAnswers },
        more(card, customer) {
          card.setCardVisitCount(String(customer.noOfVisitPerMonth ?? ''), false)
          const image = 'resources/images/icon/questionQuery.png'
          card.add(new MobileImage(image, 'New question', () => takeQuestions(customer)))
        },
      },
    })
  }
}
