import { isSameDay } from '../../framework/dates.ts'
import { is } from '../../framework/text.ts'
import type { CallPlanningMappingData } from '../../records/call-planning.ts'

type Party = Pick<CallPlanningMappingData, 'partyType' | 'partyCode'>

type Visit = Party & Pick<CallPlanningMappingData, 'startDate'> & { visitCount?: string | undefined }

/** Codes are unique among the parties of a type only. */
const partyOf = ({ partyType, partyCode }: Party): string => `${partyType} ${partyCode}`.toLowerCase()

export const isSameParty = (a: Party, b: Party): boolean => partyOf(a) === partyOf(b)

interface SortedVisits<V> {
  accepted: V[]
  /** Their parties have a visit on the day already. */
  planned: V[]
  /** Their doctors have all the visits of the month. */
  exceeded: V[]
}

/** Which of the wanted visits the month still takes beside those that are planned. A doctor without a norm has no limit. */
export function sortVisits<V extends Visit>(wanted: readonly V[], planned: readonly Visit[]): SortedVisits<V> {
  const sorted: SortedVisits<V> = { accepted: [], planned: [], exceeded: [] }
  const ofParties = new Map<string, Visit[]>()
  const visitsOf = (visit: Visit): Visit[] => {
    const visits = ofParties.get(partyOf(visit)) ?? []
    ofParties.set(partyOf(visit), visits)
    return visits
  }
  for (const visit of planned) visitsOf(visit).push(visit)
  for (const visit of wanted) {
    const same = visitsOf(visit)
    const norm = is(visit.partyType, 'customer') && visit.visitCount ? Number(visit.visitCount) : Infinity
    if (same.length && same.length >= norm) sorted.exceeded.push(visit)
    else if (same.some(other => isSameDay(other.startDate, visit.startDate))) sorted.planned.push(visit)
    else {
      sorted.accepted.push(visit)
      same.push(visit)
    }
  }
  return sorted
}
