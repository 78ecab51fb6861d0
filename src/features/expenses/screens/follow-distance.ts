import { maps } from '../../../shell/maps.ts'
import type { AddressField } from './address-field.ts'

/**
 * Measures the road between two addresses whenever one of them changes, there and back unless the trip is one way.
 * `show` gets the kilometres with two decimals; without an answer it isn't called.
 */
export function followDistance(
  from: AddressField,
  to: AddressField,
  show: (kilometres: string) => void,
  isOneWay: () => boolean,
): void {
  let asked = 0
  const calculateDistances = async (): Promise<void> => {
    const question = ++asked
    const start = from.address
    const end = to.address
    if (!start || !end) return
    const metres = await maps.roadMetres(from.whereabouts, to.whereabouts)
    if (question !== asked || metres === undefined) return
    // The user is typing again, or the form was emptied.
    if (start !== from.address || end !== to.address) return
    const hundredths = Math.round(((metres ?? 0) * (isOneWay() ? 1 : 2)) / 10)
    show((hundredths / 100).toFixed(2))
  }
  from.on('value', calculateDistances)
  to.on('value', calculateDistances)
}
