import { toStartOfDay } from '../../framework/dates.ts'
import type { CallPlanningMappingData } from '../../records/call-planning.ts'

type Visit = Pick<CallPlanningMappingData, 'partyType' | 'partyCode' | 'startDate'> & {
  visitCount?: string | undefined
}

/** Codes are unique among the parties of a type only. */
export const isSameParty = (a: Visit, b: Visit): boolean =>
  `${a.partyType} ${a.partyCode}`.toLowerCase() === `${b.partyType} ${b.partyCode}`.toLowerCase()

const isSameDay = (a?: Date, b?: Date): boolean =>
  Boolean(a && b && toStartOfDay(a).getTime() === toStartOfDay(b).getTime())

export interface SortedVisits<V> {
  accepted: V[]
  /** Their parties have a visit on the day already. */
  planned: V[]
  /** Their doctors have all the visits of the month. */
  exceeded: V[]
}

/** Which of the wanted visits the month still takes beside those that are planned. A doctor without a norm has no limit. */
export function sortVisits<V extends Visit>(wanted: readonly V[], planned: readonly Visit[]): SortedVisits<V> {
  const sorted: SortedVisits<V> = { accepted: [], planned: [], exceeded: [] }
  for (const visit of wanted) {
    const same = [...planned, ...sorted.accepted].filter(other => isSameParty(other, visit))
    const norm = visit.partyType?.toLowerCase() === 'customer' && visit.visitCount ? Number(visit.visitCount) : Infinity
    if (same.length && same.length >= norm) sorted.exceeded.push(visit)
    else if (same.some(other => isSameDay(other.startDate, visit.startDate))) sorted.planned.push(visit)
    else sorted.accepted.push(visit)
  }
  return sorted
}
