import './joint-work.css'
import { isMet, lookOf } from '../../../business/day/call-status.ts'
import { passes } from '../../../business/day/start-checks.ts'
import { PartyCardList } from '../../../business/parties/party-card-list.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { request } from '../../../shell/request.ts'
import { choose } from '../../../shell/widgets/questions.ts'
import { picture } from '../../../toolkit/icons.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { CallExecutionScreen } from './call-execution-screen.ts'
import type { CallList } from './call-menu.ts'
import type { CallOpener } from './call-page.ts'
import { dailyChecks } from './day-checks.ts'

/** A day of joint work: the colleagues are named once, and then each doctor who is met with them. */
export class CallManagerLandingScreen extends PageContainer implements CallOpener {
  readonly #list: CallList
  readonly #criteria: CallManagerData
  readonly #colleagues: Promise<EmployeeDetail[]>
  readonly #names = new WidgetLabel('', 'who-meets')
  readonly #cards: PartyCardList<CallManagerData>
  readonly #empty = new WidgetLabel('No doctors in this territory', 'empty-list')
  #chosen: readonly EmployeeDetail[] = []

  /** `criteria` say whose doctors are shown, and of which day. */
  constructor(list: CallList, criteria: CallManagerData) {
    super('CALL_MANAGER_LANDING')
    this.el.classList.add('day-page')
    this.#list = list
    this.#criteria = criteria
    this.head('Call Manager Landing')
    const start = (call: CallManagerData): Promise<void> => this.startCall(call)
    this.#cards = new PartyCardList<CallManagerData>({
      look: lookOf,
      lines: ({ partyName, speciality }) => [partyName, speciality],
      taps: { details: start, start },
      more(card, call) {
        card.el.prepend(picture('resources/images/icon/doctor2.png'))
        card.showCardIcon('start', !isMet(call))
      },
    })
    this.#empty.hide()
    const add = new MobileImage('resources/images/addJcc.png', 'Add JCC', () => this.#choose())
    add.el.classList.add('floating')
    this.setPageContent(new Panel('day-list joint-work edge-to-edge').add(this.#names, this.#cards, this.#empty, add))
    this.#colleagues = this.#loadColleagues()
    this.onCallSaved()
  }

  get selectedEmployee(): CallManagerData | undefined {
    return this.#list.selectedEmployee
  }

  async onCallSaved(): Promise<void> {
    const answer = await request('CALL_MANAGER', 'LOAD_CALL_MANAGER_DATA', { CALL_MANAGER_DETAIL: this.#criteria })
    if (!answer.ok) return
    const doctors = answer.list(CallManagerData, 'QUERY_DATA_LIST')
    this.#cards.setRecordListItems(doctors)
    this.#empty.show(!doctors.length)
  }

  async startCall(chosen: CallManagerData): Promise<void> {
    const start = await this.#list.startOf(chosen)
    if ((await passes(start, dailyChecks)) && pageNavigator.currentPage === this)
      pageNavigator.openPage(new CallExecutionScreen(start.call, this.#chosen, this))
  }

  /** The colleague whose doctors are shown is with the user from the start. */
  async #loadColleagues(): Promise<EmployeeDetail[]> {
    const data = { BRAND_PROMOTION_DATA: this.#criteria }
    const answer = await request('CALL_MANAGER', 'LOAD_JCC_SERVICE_DATA', data, { quiet: true })
    const colleagues = answer.list(EmployeeDetail, 'EMPLOYEE_PARENT_DATA')
    this.#show(colleagues.filter(({ employeeCode }) => employeeCode === this.#criteria.employeeCode))
    return colleagues
  }

  async #choose(): Promise<void> {
    const label = ({ employeeName, roleName }: EmployeeDetail): string => `${employeeName}, ${roleName}`
    const chosen = await choose('JCC Selection', await this.#colleagues, label, { many: true, chosen: this.#chosen })
    if (chosen) this.#show(chosen)
  }

  #show(chosen: readonly EmployeeDetail[]): void {
    this.#chosen = chosen
    this.#names.text = chosen.length ? `JCC: ${chosen.map(({ employeeName }) => employeeName).join(', ')}` : ''
  }
}
