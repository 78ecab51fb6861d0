import { isReverseJoint } from '../../business/visits/call-state.ts'
import { is } from '../../framework/text.ts'
import type { ItemTransaction } from '../../records/inventory.ts'
import { listHolds, type SystemParameters } from '../../shell/parameters.ts'
import { type DoctorEntries, givenItems } from './call-request.ts'

/** Why a call can't be saved, and the place of the tab on which the user can mend it. */
export interface CallFault {
  message: string
  tab?: number
}

const exceeds = (item: ItemTransaction): boolean =>
  item.availableQuantity !== undefined && (item.plannedquantity ?? 0) > item.availableQuantity
const tooMany = ({ itemTypeCode = '', itemName = '' }: ItemTransaction): string =>
  `The quantity is more than what is available of ${itemTypeCode} ${itemName}`

/** What the user has to mend first before the doctor's call can be saved. */
export function checkDoctorCall(
  entries: DoctorEntries,
  parameters: SystemParameters,
  roleId: string,
): CallFault | undefined {
  // Without a tab for orders there are none to be checked.
  const { call, member, brands = [], feedback = [], orders, addedItems = [] } = entries
  const at = (message: string, key: string): CallFault => {
    const place = parameters.getSystemParameterValue('CALL_MANAGER', 'CUSTOMER_SCREEN', key)
    return place ? { message, tab: Number(place) } : { message }
  }
  const codes = new Set<string | undefined>()
  for (const item of addedItems) {
    const { itemTypeCode = '', itemName, itemcode, plannedquantity } = item
    if (!itemcode || !itemName) return { message: `The select product in ${itemTypeCode}...!!!` }
    if (plannedquantity === undefined) return { message: `The enter quantity in ${itemTypeCode}...!!!` }
    if (codes.has(itemcode))
      return { message: `The Duplicate Items are selected in ${itemTypeCode} at ${itemName}...!!!` }
    codes.add(itemcode)
    if (exceeds(item)) return { message: tooMany(item) }
  }
  if (!call.jccTabEnable) {
    if (!brands.length && !(isReverseJoint(call) && member)) return { message: 'Please select any brand', tab: 0 }
    const feedbackTab = parameters.getSystemParameter('CALL_MANAGER', 'CUSTOMER_SCREEN', 'Feedback')
    if (!feedback.length && is(feedbackTab?.dataFormat, 'true'))
      return at('Please select feedback for any product', 'Feedback')
    const excess = givenItems(entries).find(exceeds)
    if (excess) return { message: tooMany(excess) }
  }
  const mandatory = parameters.getSystemParameter('CALL_MANAGER', 'POB_MANDATORY', 'REQUIRED')
  if (orders?.length === 0 && is(mandatory?.value, 'true') && listHolds(mandatory, 'dataType', roleId))
    return at('Please Take Order in POB', 'POB')
  if (orders?.some(order => (order.quantity ?? 0) < 0))
    return at('Negative value is not  allowed in POB quantity', 'POB')
  return undefined
}
