import type { StartCheck } from '../day/start-checks.ts'
import { attendanceMarked, isPartnerPending, isPositionWanted, notFuture, ownPlan } from '../day/start-checks.ts'
import { checkPlace, isPlaceChecked } from './at-party.ts'

/** What a card's tap starts, besides orders; such a call has it as its type. */
export const promotionalCall = 'Promotional Call'

const onListDay: StartCheck = ({ call, day }) => {
  call.startDate = day
  return true
}

const attendanceWanted: StartCheck = start =>
  !start.parameters.isOn('ATTENDANCE', 'ATTENDANCE', 'IS_ATTENDANCE_MANDATARY') || attendanceMarked(start)

const positionWanted: StartCheck = ({ position, parameters, help }) => {
  if (position || !isPositionWanted(parameters)) return true
  help.toast('Please enable location/GPS service')
  help.alert('Please on the GPS or location to start the call')
  return false
}

const partnerStarted: StartCheck = ({ call, hasTeam, member, user, help }) => {
  if (!hasTeam || member.employeeCode !== user.employeeCode || !isPartnerPending(call)) return true
  help.toast('Jcc call not yet started by your team mate!!!')
  return false
}

/** An order needs to know where the phone is, and some firms want that to be at the party. */
const atParty: StartCheck = async ({ call, position }) => {
  const place = isPlaceChecked() ? call : position
  const there = await checkPlace(place ?? {}, position)
  if (there) call.remarks = there.remark
  return Boolean(there)
}

/** Calls that aren't for an order have a type. */
const forOrders =
  (check: StartCheck): StartCheck =>
  start =>
    !!start.call.callType || check(start)

/** From now on the call tells where the phone is, no longer where the party should be. */
const fromHere: StartCheck = ({ call, position }) => {
  call.latitude = position && String(position.latitude)
  call.longitude = position && String(position.longitude)
  return true
}

const mayStart = [onListDay, notFuture, attendanceWanted, positionWanted, ...[ownPlan, partnerStarted].map(forOrders)]

/** Before any call on a party that orders. */
export const tradeChecks: readonly StartCheck[] = [...mayStart, fromHere]

export const orderListChecks: readonly StartCheck[] = [...mayStart, forOrders(atParty), fromHere]
