import type { Position } from '../../platform/index.ts'
import { positionTexts } from '../../platform/places.ts'
import { Event, EventAttendees } from '../../records/calendar.ts'
import type { CallManagerData } from '../../records/calls.ts'
import type { EmployeeDetail } from '../../records/people.ts'

export interface OrderCall {
  call: CallManagerData
  /** Who takes the order. */
  employee: EmployeeDetail
  /** Colleagues who joined; one with a call of their own names its event as `userId`. */
  colleagues?: readonly EmployeeDetail[]
  /** Where the phone is. */
  position?: Pick<Position, 'latitude' | 'longitude'> | undefined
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
  const own = call.eventId
    ? new EventAttendees()
        .with({ attendeeID: call.attendeeId, eventStatus: 'met' })
        .setPropertyValue('PRIMARY_KEY', 'attendeeID')
    : attendee(employee, 'met')
  const joined = colleagues.map(colleague => {
    const { userId: eventID, employeeCode: attendeeID } = colleague
    return attendee(colleague, 'Pending').with(eventID ? { eventID, attendeeID } : {})
  })
  return { EVENT_DETAILS: event, ATTENDEE_DETAILS: own, CALL_DETAILS: call, JCC_ATTENDEE_LIST: joined }
}
