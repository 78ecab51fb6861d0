import type { Located } from '../../platform/places.ts'
import { DailyExpenseMasterData, ExpenseDailyClaimTADetails } from '../../records/expenses.ts'

/** A place by the name that the claim keeps. */
export interface Spot extends Located {
  name: string
}

const textOf = (degrees: unknown): string | undefined => (degrees ? String(degrees) : undefined)

/** The place in a record such as requests and the firm's lists carry: its "to" address. */
export const spotOf = (place: DailyExpenseMasterData | null | undefined): Spot | undefined =>
  place?.toAddress ? { name: place.toAddress, latitude: place.toLatitude, longitude: place.toLongitude } : undefined

/** Both ends as a claim keeps them. */
export const placeFields = (from: Spot | undefined, to: Spot | undefined): Partial<DailyExpenseMasterData> => ({
  fromAddress: from?.name,
  fromLatitude: textOf(from?.latitude),
  fromLongitude: textOf(from?.longitude),
  toAddress: to?.name,
  toLatitude: textOf(to?.latitude),
  toLongitude: textOf(to?.longitude),
})

/** A place as requests carry it. */
export const placeRecord = (place: Spot): DailyExpenseMasterData =>
  new DailyExpenseMasterData().with(placeFields(undefined, place))

/** A leg of the way, still without its distance. */
export const legBetween = (from: Spot, to: Spot): ExpenseDailyClaimTADetails =>
  new ExpenseDailyClaimTADetails().with({
    fromPlace: from.name,
    fromLatitude: textOf(from.latitude),
    fromLongitude: textOf(from.longitude),
    toPlace: to.name,
    toLatitude: textOf(to.latitude),
    toLongitude: textOf(to.longitude),
  })

export const startOf = (leg: ExpenseDailyClaimTADetails): Spot => ({
  name: leg.fromPlace ?? '',
  latitude: leg.fromLatitude,
  longitude: leg.fromLongitude,
})

export const endOf = (leg: ExpenseDailyClaimTADetails): Spot => ({
  name: leg.toPlace ?? '',
  latitude: leg.toLatitude,
  longitude: leg.toLongitude,
})

export interface WayPoint extends Spot {
  /** The leg that begins here, or the one that ends here when no other goes on. */
  leg: ExpenseDailyClaimTADetails
}

/** Where a way leads through. Legs may each begin at the headquarters. */
export const pointsOf = (legs: readonly ExpenseDailyClaimTADetails[]): WayPoint[] =>
  legs.flatMap((leg, i) => {
    const start = { leg, ...startOf(leg) }
    return legs[i + 1]?.fromPlace === leg.toPlace ? [start] : [start, { leg, ...endOf(leg) }]
  })
