import type { CallManagerData } from '../../records/calls.ts'
import { SearchBox } from '../../shell/widgets/search-box.ts'
import { filterRows } from '../../toolkit/filter-rows.ts'
import { element } from '../../toolkit/widget.ts'
import type { CardLook, CardTaps, PartyCardPanel } from './party-card.ts'
import { PartyCardList } from './party-card-list.ts'

export interface PartySearch {
  /** The property that is compared with what is typed. */
  key: string
  taps?: CardTaps<CallManagerData>
  /** Hospitals show where they are, in place of their counts. */
  withoutCounts?: boolean
  beforeSearch?: () => void
  /** The search is over: the screen shows its usual list again. */
  afterClear?: () => void
}

const looks: Record<string, CardLook> = { missed: 'missed', 'not met': 'notMet', draft: 'draft' }

const lookOf = ({ eventStatus = '' }: CallManagerData): CardLook =>
  eventStatus === 'met' ? 'planned' : (looks[eventStatus.toLowerCase()] ?? '')

/** Visits a month and joint calls, as the call lists mark them. */
export function markCardVisits(card: PartyCardPanel<CallManagerData>, call: CallManagerData): void {
  const joint = (call.versionNo ?? 0) > 1
  const counted = call.partyType === 'Customer' || call.partyType?.toUpperCase() === 'RETAILER'
  if (counted && call.noOfVisitPerMonth !== undefined) card.setCardVisitCount(String(call.noOfVisitPerMonth), joint)
  else if (joint) card.markCardJoint()
}

function hospitalCounts(call: CallManagerData): HTMLElement[] {
  const counts = [
    ['C: ', call.customerCount, 'total'],
    ['M: ', call.customerMetCount, 'customers-met'],
    ['D: ', call.chemistCount, 'total'],
    ['M: ', call.chemistMetCount, 'chemists-met'],
  ] as const
  return counts.map(([name, count, style]) => element('b', `party-count ${style}`, `${name}${count ?? 0}`))
}

/** Finds parties of a call list by name. The screen places `results` where the list is. */
export class PartySearchBox extends SearchBox {
  parties: readonly CallManagerData[] = []
  readonly results: PartyCardList<CallManagerData>

  constructor({ key, taps = {}, withoutCounts = false, beforeSearch, afterClear }: PartySearch) {
    super()
    const results = new PartyCardList<CallManagerData>({
      look: lookOf,
      lines: ({ partyName, partyType, speciality, locationName }) => {
        if (partyType === 'Customer') return [partyName, speciality]
        return partyType === 'Hospital' && !withoutCounts
          ? [partyName, locationName]
          : [partyName, undefined, locationName]
      },
      taps,
      more(card, call) {
        if (call.partyType === 'Hospital' && !withoutCounts) card.setCardLine(2, ...hospitalCounts(call))
        markCardVisits(card, call)
      },
    })
    results.hide()
    this.results = results
    this.on('input', () => {
      const typed = this.getTextFieldText() ?? ''
      results.show(typed !== '')
      if (!typed) return afterClear?.()
      beforeSearch?.()
      results.setRecordListItems(filterRows(this.parties, typed, party => String(party.getPropertyValue(key) ?? '')))
    })
  }
}
