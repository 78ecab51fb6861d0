import './questions.css'
import { CallManagerData } from '../../../records/calls.ts'
import { AccountManagerMapping } from '../../../records/territories.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { SearchBox } from '../../../shell/widgets/search-box.ts'
import { filterRows } from '../../../toolkit/filter-rows.ts'
import { FormImage, MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { RecordListPanel } from '../../../toolkit/record-list.ts'

/** The user's customers: a tap shows the answers to their questions, the icon takes new ones. */
export class CqmCustomerListScreen extends PageContainer {
  readonly #empty = new WidgetLabel('No customers', 'empty-list')
  readonly #list = new RecordListPanel<CallManagerData>(customerRow)
  #customers: readonly CallManagerData[] = []
  #typed = ''

  constructor() {
    super('CQM_SCREEN')
    this.head('CQM')
    const search = new SearchBox(typed => {
      this.#typed = typed
      this.#show()
    })
    this.#empty.hide()
    this.setPageContent(new ColumnPanel('cqm-customers').add(search, this.#empty, this.#list))
    this.#load()
  }

  override onShownAgain(): void {
    this.#load()
  }

  async #load(): Promise<void> {
    const asked = new AccountManagerMapping().with({ employeeCode: loginSession.sessionEmployeeCode })
    const answer = await request('CQM', 'LOAD_CQM_SCREEN_DATA', { LOAD_SCREEN_DATA_INPUT: asked })
    if (!answer.ok) return
    this.#customers = answer.list(CallManagerData, 'CQM_CUSTOMER_RESULT_LIST')
    this.#show()
  }

  #show(): void {
    const shown = filterRows(this.#customers, this.#typed, ({ customerName = '' }) => customerName)
    this.#list.setRecordListItems(shown)
    this.#empty.show(!shown.length)
  }
}

function customerRow(customer: CallManagerData): Panel {
  const { noOfVisitPerMonth, customerName, speciality, qualification } = customer
  const details = new FourCellRowPanel('button')
  details.setRowLeadingWidgets(
    new FormImage('resources/images/icon/master.png', 'Visits a month'),
    new WidgetLabel(String(noOfVisitPerMonth ?? '')),
  )
  details.setRowMiddleContent(rowTexts(customerName, speciality, qualification))
  details.on('click', async () => {
    const { CqmAnswerScreen } = await import('./answer-screen.ts')
    pageNavigator.openPage(new CqmAnswerScreen(customer))
  })
  const ask = new MobileImage('resources/images/icon/questionQuery.png', 'New question', async () => {
    const { CqmQuestionScreen } = await import('./question-screen.ts')
    pageNavigator.openPage(new CqmQuestionScreen(customer))
  })
  return new Panel('cqm-customer').add(details, ask)
}
