import type { Position } from '../../platform/index.ts'
import { positionTexts } from '../../platform/places.ts'
import type { CallManagerData } from '../../records/calls.ts'
import {
  attendanceMarked,
  isPartnerPending,
  isPositionWanted,
  notFuture,
  ownPlan,
  type StartCheck,
} from '../day/start-checks.ts'

const attendanceWanted: StartCheck = start =>
  !start.parameters.isOn('ATTENDANCE', 'ATTENDANCE', 'IS_ATTENDANCE_MANDATARY') || attendanceMarked(start)

const positionWanted: StartCheck = ({ position, parameters, help }) => {
  if (position || !isPositionWanted(parameters)) return true
  help.toast('Please enable location/GPS service')
  help.alert('Please on the GPS or location to start the call')
  return false
}

const partnerStarted: StartCheck = ({ call, member, user, help }) => {
  if (member.employeeCode !== user.employeeCode || !isPartnerPending(call)) return true
  help.toast('Jcc call not yet started by your team mate!!!')
  return false
}

/** A check of calls that are for an order; others have a type, and pass. */
export const forOrders =
  (check: StartCheck): StartCheck =>
  start =>
    !!start.call.callType || check(start)

/** Before any call on a party that orders. */
export const mayStart: readonly StartCheck[] = [
  notFuture,
  attendanceWanted,
  positionWanted,
  forOrders(ownPlan),
  forOrders(partnerStarted),
]

/** Once it may start, the call is of the list's day, and tells where the phone is in place of where the party should be. */
export const beginCall = (call: CallManagerData, startDate: Date, position: Position | undefined): CallManagerData =>
  call.with({ startDate, latitude: undefined, longitude: undefined, ...(position && positionTexts(position)) })
