import type { StartCheck } from '../../business/day/start-checks.ts'
import { type Located, metresBetween } from '../../platform/places.ts'
import { showAlert } from '../../shell/alert.ts'
import { parameters } from '../../shell/parameters.ts'
import { askRemark } from '../../shell/widgets/questions.ts'
import { showToast } from '../../shell/widgets/toast.ts'

/** Orders are taken at the party: so many metres around the place that the firm knows. */
const reach = 200

/** Whether the firm wants orders to be taken at the party. */
export const isPlaceChecked = (): boolean =>
  parameters.isOn('ORDER_SCREEN', 'ORDER_SCREEN', 'ORDER_SCREEN_LOCATION_CHECK')

/** Lets an order start at the party, and elsewhere with a remark. Undefined stops it, and the user has been told why. */
export async function checkPlace(
  party: Located,
  position: Located | undefined,
): Promise<{ remark?: string } | undefined> {
  if (!position) {
    showAlert('Please on your location')
    return undefined
  }
  const metres = metresBetween(party, position)
  if (metres === undefined) {
    showToast('The location of this party is not known.', 2000)
    return undefined
  }
  if (Math.round(metres) <= reach) return {}
  const message = 'The Location is not reached. Do you want to continue ? '
  const remark = await askRemark('Remarks', { message, required: true })
  return remark && { remark: remark.text }
}

/** An order needs to know where the phone is, and some firms want that to be at the party. */
export const atParty: StartCheck = async ({ call, position }) => {
  const place = isPlaceChecked() ? call : position
  const there = await checkPlace(place ?? {}, position)
  if (there) call.remarks = there.remark
  return Boolean(there)
}
