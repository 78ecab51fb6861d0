import type { Located } from '../../platform/places.ts'
import type { ExpenseDailyClaimTADetails } from '../../records/expenses.ts'

/** A place by the name that the claim keeps. */
export interface Spot extends Located {
  name: string
}

export interface WayPoint extends Spot {
  /** The leg that begins here, or the one that ends here when no other goes on. */
  leg: ExpenseDailyClaimTADetails
}

/** Where a way leads through. Legs may each begin at the headquarters. */
export const pointsOf = (legs: readonly ExpenseDailyClaimTADetails[]): WayPoint[] =>
  legs.flatMap((leg, i) => {
    const { fromPlace = '', fromLatitude, fromLongitude, toPlace = '', toLatitude, toLongitude } = leg
    const start = { leg, name: fromPlace, latitude: fromLatitude, longitude: fromLongitude }
    const end = { leg, name: toPlace, latitude: toLatitude, longitude: toLongitude }
    return legs[i + 1]?.fromPlace === toPlace ? [start] : [start, end]
  })
