import { isDraft, isJoint, isMet, lookOf, markCardVisits } from '../../../business/day/call-status.ts'
import { type CallStart, isPlanned, passes, type StartCheck } from '../../../business/day/start-checks.ts'
import { PartyCardList } from '../../../business/parties/party-card-list.ts'
import { isChemist, isDoctor } from '../../../business/visits/call-state.ts'
import { is } from '../../../framework/text.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { type CallList, callMenu } from './call-menu.ts'
import { hospitalCancelChecks, hospitalVisitChecks } from './day-checks.ts'
import { openCallScreen } from './open-call.ts'

const linesOf = (call: CallManagerData) => [
  call.partyName,
  isDoctor(call) ? [call.address2, call.speciality].filter(Boolean).join('-') : call.partyType,
  call.locationName,
]

/** A visit to a hospital: the doctors and chemists there, each with a call of their own. */
export class HospitalCallScreen extends PageContainer implements CallList {
  readonly #hospital: CallManagerData
  readonly #list: CallList
  readonly #cards: PartyCardList<CallManagerData>
  readonly #status = new Panel()
  readonly #empty = new WidgetLabel('Nobody is known at this hospital', 'empty-list')

  constructor(hospital: CallManagerData, list: CallList) {
    super('HOSPITAL_DETAILS')
    this.el.classList.add('day-page')
    this.#hospital = hospital
    this.#list = list
    this.head(hospital.partyName ?? '')
    const start = (call: CallManagerData): Promise<void> => this.startCall(call)
    this.#cards = new PartyCardList<CallManagerData>({
      look: lookOf,
      lines: linesOf,
      taps: { details: start, start, draft: start, menu: callMenu(this, hospitalCancelChecks) },
      more(card, call) {
        markCardVisits(card, call)
        if (lookOf(call) === 'missed') card.setCardLook('missed', call.typeOfEvent)
        if (isMet(call) || isDraft(call)) card.showCardIcon('start', false)
        // Who comes along to the hospital comes to its chemists, too.
        if (isChemist(call) && !call.eventId && isPlanned(hospital) && isJoint(hospital)) card.markCardJoint()
      },
    })
    this.#empty.hide()
    this.setPageContent(new Panel('day-list edge-to-edge').add(this.#cards, this.#empty, this.#status))
    this.#load()
  }

  get selectedEmployee(): CallManagerData | undefined {
    return this.#list.selectedEmployee
  }

  get startChecks(): readonly StartCheck[] {
    return hospitalVisitChecks
  }

  onCallSaved(): void {
    this.#load()
  }

  startCall(chosen: CallManagerData): Promise<void> {
    return this.once(async () => {
      const start = await this.startOf(chosen)
      // Drafts have passed the checks when they were started.
      if (!isDraft(start.call) && !(await passes(start, this.startChecks))) return
      // The user may have left while a question was open.
      if (pageNavigator.currentPage === this) this.open(start.call)
    })
  }

  async startOf(chosen: CallManagerData): Promise<CallStart> {
    const start = await this.#list.startOf(chosen)
    // Whether the day is over is told by the calls that were met when the hospital was entered.
    const count = (key: string): number => Number(this.#hospital.getPropertyValue(key) ?? 0)
    return { ...start, counts: { ...start.counts, met: count('MET_COUNT'), metAtOnce: count('JCC_MET_COUNT') } }
  }

  open(call: CallManagerData): void {
    const { accountManagerCode, attendeeName } = call
    openCallScreen(call, this.#hospital.with({ accountManagerCode, attendeeName }), this)
  }

  async #load(): Promise<void> {
    const hospital = this.#hospital
    const { accountManagerCode } = this.#list.selectedEmployee ?? hospital
    const { partyCode, startDate } = hospital
    const criteria = new CallManagerData().with({ accountManagerCode, partyCode, startDate })
    const data = { CALL_MANAGER_DETAIL: criteria }
    const answer = await request('CALL_MANAGER', 'LOAD_DATA_FOR_SELECTED_HOSPITAL', data)
    if (!answer.ok) return
    const calls = answer.list(CallManagerData, 'QUERY_DATA_LIST')
    // Who was to be met on a visit that was missed was missed, too.
    if (is(hospital.eventStatus, 'missed'))
      for (const call of calls) if (!lookOf(call)) call.eventStatus = hospital.eventStatus
    this.#cards.setRecordListItems(calls)
    this.#empty.show(!calls.length)
    this.#status.clear()
    if (this.#cards.countCards('draft')) this.#status.add(this.#cards.statusLine())
  }
}
