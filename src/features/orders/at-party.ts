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

/**
 * Lets an order start once the phone knows where it is. Where the firm checks the place, that has to be at the party, or the
 * user says why it isn't. Undefined stops the order, and the user has been told.
 */
export async function checkPlace(
  party: Located,
  position: Located | undefined,
): Promise<{ remark?: string } | undefined> {
  if (!position) return void showAlert('Please on your location')
  if (!isPlaceChecked()) return {}
  const metres = metresBetween(party, position)
  if (metres === undefined) return void showToast('The location of this party is not known.', 2000)
  if (Math.round(metres) <= reach) return {}
  const message = 'The Location is not reached. Do you want to continue ? '
  const remark = await askRemark('Remarks', { message, required: true })
  return remark && { remark: remark.text }
}

export const atParty: StartCheck = async ({ call, position }) => {
  const there = await checkPlace(call, position)
  if (there) call.remarks = there.remark
  return Boolean(there)
}
