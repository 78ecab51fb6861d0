import {
  attendanceMarked,
  isPartnerPending,
  isPositionWanted,
  notFuture,
  ownPlan,
  type StartCheck,
} from '../day/start-checks.ts'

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

/** Calls that aren't for an order have a type. */
export const forOrders =
  (check: StartCheck): StartCheck =>
  start =>
    !!start.call.callType || check(start)

/** From now on the call tells where the phone is, no longer where the party should be. */
export const fromHere: StartCheck = ({ call, position }) => {
  call.latitude = position && String(position.latitude)
  call.longitude = position && String(position.longitude)
  return true
}

/** Before any call on a party that orders. */
export const mayStart: readonly StartCheck[] = [
  onListDay,
  notFuture,
  attendanceWanted,
  positionWanted,
  forOrders(ownPlan),
  forOrders(partnerStarted),
]
