import type { LatLng, Position, Whereabouts } from './index.ts'

/** A position as it stands in records: in texts, or not at all. */
export interface Located {
  latitude?: string | number | undefined
  longitude?: string | number | undefined
}

/** Undefined unless both numbers are known. Zero stands for a position that the device didn't find. */
export function positionOf(place: Located | undefined): LatLng | undefined {
  const latitude = Number(place?.latitude)
  const longitude = Number(place?.longitude)
  return latitude && longitude ? { latitude, longitude } : undefined
}

/** For a party's place, which holds for good: none is better than that of a phone that may be kilometres off. */
export const ifPrecise = (found: Position | undefined): Position | undefined =>
  found && found.accuracy > 1000 ? undefined : found

/** The position as records hold it. */
export const positionTexts = ({ latitude, longitude }: LatLng): { latitude: string; longitude: string } => ({
  latitude: String(latitude),
  longitude: String(longitude),
})

/** As the maps service is asked for a place: by its position, or by what somebody has typed. */
export const placeText = (place: Whereabouts): string =>
  typeof place === 'string' ? place : `${place.latitude},${place.longitude}`

/** Metres in a straight line; undefined when one of the positions is missing. */
export function metresBetween(from: Located | undefined, to: Located | undefined): number | undefined {
  const a = positionOf(from)
  const b = positionOf(to)
  return a && b && straight(a, b)
}

function straight(a: LatLng, b: LatLng): number {
  const radians = Math.PI / 180
  const x = (b.longitude - a.longitude) * radians * Math.cos(((a.latitude + b.latitude) / 2) * radians)
  return Math.hypot(x, (b.latitude - a.latitude) * radians) * 6_371_000
}

/**
 * The indexes of the stops in an order with a short way from the origin through all of them to the destination: each
 * goes where it makes the way least longer.
 */
export function shortOrder(origin: LatLng, stops: readonly LatLng[], destination: LatLng): number[] {
  const order: number[] = []
  const way = [origin, destination]
  const legs = [straight(origin, destination)]
  for (const [index, stop] of stops.entries()) {
    const metres = way.map(place => straight(place, stop))
    const between = (leg: number): [number, number] => [metres[leg] ?? 0, metres[leg + 1] ?? 0]
    let best = 0
    let least = Number.POSITIVE_INFINITY
    for (const [leg, length] of legs.entries()) {
      const [to, from] = between(leg)
      const longer = to + from - length
      if (longer >= least) continue
      best = leg
      least = longer
    }
    way.splice(best + 1, 0, stop)
    legs.splice(best, 1, ...between(best))
    order.splice(best, 0, index)
  }
  return order
}
