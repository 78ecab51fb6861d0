import { isDoctor } from '../../business/visits/call-state.ts'
import { Event, EventAttendees } from '../../records/calendar.ts'
import { CallAttendance, type CallManagerData } from '../../records/calls.ts'

/** What the user has to mend before a call can be cancelled. */
export function checkCancel({ reason, reSchduleDate }: CallManagerData, now = new Date()): string | undefined {
  if (!reason?.trim()) return 'Please select Reason'
  if (reSchduleDate && now > reSchduleDate) return 'Reschedule date should be after Current Date'
  return undefined
}

/** The request's data for a call that is not made; `cancel` has the reason, the remarks and perhaps another day. */
export function cancelRequest(call: CallManagerData, cancel: CallManagerData, position?: Event) {
  const stamps = { createdBy: call.attendeeCode, lastModifiedBy: call.attendeeCode }
  const now = new Date()
  const { eventId: eventID, accountManagerCode, partyCode, partyName, partyType, groupCode, startDate } = call
  return {
    EVENT_DATA: new Event().with({
      ...stamps,
      eventID,
      title: call.title,
      location: call.location,
      startDate,
      endDate: call.endDate,
      startTime: now,
      endTime: now,
      accountManagerCode,
      noOfVisitsPerMonth: call.noOfVisitPerMonth,
      partyCode,
      partyName,
      partyType,
      groupCode,
      createdOn: call.createdOn,
      lastModifiedOn: now,
      latitude: position?.latitude,
      longitude: position?.longitude,
    }),
    EVENT_ATTENDANCE_DATA: new EventAttendees().with({
      ...stamps,
      attendeeID: call.attendeeId,
      eventID,
      typeOfEvent: call.typeOfEvent,
      attendeeCode: call.attendeeCode,
      attendeeType: call.attendeeType,
      accountManagerCode,
      groupCode,
      attendeeName: call.attendeeName,
    }),
    CALL_ATTENDANCE_DATA: new CallAttendance().with({
      ...stamps,
      eventID,
      employeeCode: call.attendeeCode,
      partyType: isDoctor(call) ? 'Customer' : 'Chemist',
      partyCode,
      callDate: startDate,
      status: 'not met',
      createdOn: now,
    }),
    RESCHEDULE_DATA: cancel,
    LAT_LONG_VALUES: position,
  }
}
