import { is } from '../../framework/text.ts'
import type { CallManagerData } from '../../records/calls.ts'
import type { CardLook, PartyCardPanel } from '../parties/party-card.ts'
import { isDoctor } from '../visits/call-state.ts'

/** How far a day's calls have come. */
export interface DayCounts {
  met: number
  /** Of them, those that are never drafts: joint calls, and those on parties whom the lists don't know. */
  metAtOnce: number
  draft: number
  /** Doctors who were met, if only as drafts. */
  doctors: number
}

const looks: Record<string, CardLook> = { missed: 'missed', reject: 'missed', 'not met': 'notMet', draft: 'draft' }

/** Met calls carry the mark of a planned event; pending ones none. */
export const lookOf = ({ eventStatus = '' }: CallManagerData): CardLook =>
  eventStatus === 'met' || eventStatus === 'WIP' ? 'done' : (looks[eventStatus.toLowerCase()] ?? '')

export const isMet = (call: CallManagerData): boolean => lookOf(call) === 'done'

export const isDraft = (call: CallManagerData): boolean => lookOf(call) === 'draft'

/** Several people take part in the call, and each reports the own part. */
export const isJoint = ({ versionNo = 0 }: CallManagerData): boolean => versionNo > 1

/** Somebody whom the user has described with the call. */
const isUnlisted = ({ partyCode = '' }: CallManagerData): boolean => /^Un(Cus|Che)/.test(partyCode)

/** Puts on the party's card how often a month it is to be visited, and whether the call is a joint one. */
export function markCardVisits(card: PartyCardPanel<CallManagerData>, call: CallManagerData): void {
  const counted = isDoctor(call) || is(call.partyType, 'RETAILER')
  if (counted && call.noOfVisitPerMonth !== undefined)
    card.setCardVisitCount(String(call.noOfVisitPerMonth), isJoint(call))
  else if (isJoint(call)) card.markCardJoint()
}

export function countCalls(calls: readonly CallManagerData[], look = lookOf): DayCounts {
  const met = calls.filter(call => look(call) === 'done')
  const drafts = calls.filter(call => look(call) === 'draft')
  return {
    met: met.length,
    metAtOnce: met.filter(call => isUnlisted(call) || (isJoint(call) && !!call.jccPersonStatus)).length,
    draft: drafts.length,
    doctors: [...met, ...drafts].filter(isDoctor).length,
  }
}
