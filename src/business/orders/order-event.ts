import type { LatLng } from '../../platform/index.ts'
import { positionTexts } from '../../platform/places.ts'
import { Event, EventAttendees } from '../../records/calendar.ts'
import type { CallManagerData } from '../../records/calls.ts'
import type { EmployeeDetail } from '../../records/people.ts'
import { partOf } from '../visits/colleagues.ts'

export interface OrderCall {
  call: CallManagerData
  /** Who takes the order. */
  employee: EmployeeDetail
  /** Colleagues who joined, some of them with a call of their own. */
  colleagues?: readonly EmployeeDetail[]
  /** Where the phone is. */
  position?: LatLng | undefined
}

/** The visit at which an order is taken: a new one, or that of an earlier order of the day. */
export function buildOrderCallEvent({ call, employee, colleagues = [], position }: OrderCall) {
  const now = new Date()
  const place = position && positionTexts(position)
  const attendee = (of: EmployeeDetail, eventStatus: string): EventAttendees =>
    new EventAttendees().with({
      attendeeType: 'Employee',
      attendeeName: of.employeeName,
      accountManagerCode: of.accountManagerCode,
      attendeeStatus: 'Active',
      typeOfEvent: 'UnPlanned Event',
      eventStatus,
    })
  const event = call.eventId
    ? new Event()
        .with({ eventID: call.eventId, accountManagerCode: employee.accountManagerCode, startTime: now, ...place })
        .setPropertyValue('PRIMARY_KEY', 'eventID')
    : new Event().with({
        title: 'Meet Retailer',
        startDate: call.startDate,
        location: call.location,
        accountManagerCode: employee.accountManagerCode,
        partyType: 'Chemist',
        partyCode: call.partyCode,
        partyName: call.partyName,
        startTime: now,
        endTime: now,
        eventType: 'ORDER',
        ...place,
      })
  // On a colleague's list the call names the colleague's part in the visit, not that of the employee.
  const isOwnPart = call.attendeeId && call.accountManagerCode === employee.accountManagerCode
  const own = isOwnPart
    ? new EventAttendees()
        .with({ attendeeID: call.attendeeId, eventStatus: 'met' })
        .setPropertyValue('PRIMARY_KEY', 'attendeeID')
    : attendee(employee, 'met')
  const joined = colleagues.map(colleague => {
    const { eventId: eventID } = partOf(colleague)
    return attendee(colleague, 'Pending').with(eventID ? { eventID, attendeeID: colleague.employeeCode } : {})
  })
  return { EVENT_DETAILS: event, ATTENDEE_DETAILS: own, CALL_DETAILS: call, JCC_ATTENDEE_LIST: joined }
}
