import { DailyExpenseMasterData } from '../../../records/expenses.ts'
import type { Spot } from '../way-points.ts'
import type { AddressField } from './address-field.ts'

const textOf = (degrees: unknown): string | undefined => (degrees ? String(degrees) : undefined)

export const spotIn = ({ address, position }: AddressField): Spot | null =>
  address ? { name: address, ...position } : null

export const spotOf = (place: DailyExpenseMasterData | null | undefined): Spot | null =>
  place?.toAddress ? { name: place.toAddress, latitude: place.toLatitude, longitude: place.toLongitude } : null

/** A place as requests carry it. */
export const placeRecord = ({ name, latitude, longitude }: Spot): DailyExpenseMasterData =>
  new DailyExpenseMasterData().with({
    toAddress: name,
    toLatitude: textOf(latitude),
    toLongitude: textOf(longitude),
  })

/** Both ends as a claim keeps them. */
export const placeFields = (from: Spot | null, to: Spot | null): Partial<DailyExpenseMasterData> => ({
  fromAddress: from?.name,
  fromLatitude: textOf(from?.latitude),
  fromLongitude: textOf(from?.longitude),
  toAddress: to?.name,
  toLatitude: textOf(to?.latitude),
  toLongitude: textOf(to?.longitude),
})
