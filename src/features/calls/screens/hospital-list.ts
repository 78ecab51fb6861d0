import { isJoint, lookOf } from '../../../business/day/call-status.ts'
import type { CallCards } from '../../../business/day/day-list-screen.ts'
import type { CardLook } from '../../../business/parties/party-card.ts'
import type { PartyCardList } from '../../../business/parties/party-card-list.ts'
import { isChemist } from '../../../business/visits/call-state.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import { openExpenseClaim } from '../../expenses/index.ts'
import { type CallDayList, callParties, DcrLandingScreen } from './daily-call-list.ts'
import { completeCall, hospitalCancelChecks, hospitalChecks } from './day-checks.ts'

/** A visit to a hospital that is in progress is still pending. */
const look = (call: CallManagerData): CardLook => (call.eventStatus === 'WIP' ? '' : lookOf(call))

/** Of those whose visit is over, only a met chemist is called a "Planned Event": a hospital is met more than once a day. */
const more: CallCards['more'] = (card, call) => {
  const shown = look(call)
  if (shown === 'missed' || (shown === 'done' && !isChemist(call))) card.setCardLook(shown, '')
}

const hospitals: CallDayList = {
  pageId: 'DCR_HOSPITAL_LANDING',
  title: 'Hospital Calls',
  service: ['CALL_MANAGER', 'LOAD_DCR_DATA_SERVICE', 'PLANNED_LIST_FOR_SELECTED_DATE'],
  type: 'HOSPITAL',
  cards: { look, lines: call => [call.partyName, call.locationName], more },
  all: {
    kinds: ['H', 'D'],
    kindsFirst: true,
    services: callParties,
    cards: {
      look,
      lines: call => [call.partyName, call.address2, call.locationName],
      more(card, call) {
        more(card, call)
        if (call.noOfVisitPerMonth !== undefined) card.setCardVisitCount(String(call.noOfVisitPerMonth), isJoint(call))
      },
    },
  },
  prepare(start) {
    completeCall(start)
    // Servers expect these with every visit to a hospital.
    start.call.with({ rjcisManager: 'false', rjcHierarchylistsize: '0' })
  },
  checks: hospitalChecks,
  openClaim: openExpenseClaim,
  cancelChecks: hospitalCancelChecks,
}

/** The hospitals of a day, with the doctors and chemists there. */
export class DcrHospitalLandingScreen extends DcrLandingScreen {
  constructor() {
    super(hospitals)
  }

  protected override cardList(rules: CallCards): PartyCardList<CallManagerData> {
    return super.cardList({
      ...rules,
      more: (card, call) => {
        rules.more?.(card, call)
        if (look(call) === 'done' && this.all.showsGroup) card.setCardLook('done', '')
      },
    })
  }
}
