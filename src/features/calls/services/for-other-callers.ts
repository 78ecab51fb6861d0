import { queryAttendance } from '../../../business/calendar/calendar-services.ts'
import { isFinal } from '../../../business/visits/call-state.ts'
import { saveAttendees, saveEvent } from '../../../business/visits/save-visit.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { Event, EventAttendees } from '../../../records/calendar.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { EmployeeAttendance, EmployeeDetail } from '../../../records/people.ts'
import { reportedEmployee } from '../../../shell/team.ts'
import { buildEvent, doctor } from '../visit-records.ts'
import { saveAudit } from './save-call.ts'

/** Records that a doctor was met together with the chosen colleagues. */
async function saveCallDetails(context: FrameworkContext, db: Database): Promise<void> {
  const call = context.input(CallManagerData, 'CURRENT_CUSTOMER_DATA')
  if (!call) return context.refuse('Please choose the customer.')
  const event = buildEvent(doctor, { call, partners: [] })
  event.with({ title: 'Meet Doctor', endDate: new Date(), reminder: doctor.done(call) })
  const attendees = context.inputList(EmployeeDetail, 'SELECTED_JCC_EMPLOYEES').map(employee =>
    new EventAttendees().with({
      attendeeType: 'Employee',
      attendeeCode: employee.employeeCode,
      attendeeName: employee.employeeName,
      accountManagerCode: employee.accountManagerCode,
      typeOfEvent: 'UnPlanned Event',
      eventStatus: 'met',
      createdBy: call.attendeeCode,
    }),
  )
  const statements = saveEvent(event)
  await db.write([...statements, ...(await saveAttendees(db, event.eventID ?? '', attendees))])
}

/** Nothing in this client asks for them. */
export const callsForOtherCallers: Services = {
  async CHECK_ATTENDANCE(context, db) {
    const { employeeCode, workDate = getToday() } = context.input(EmployeeAttendance, 'SELECTED_DATE') ?? {}
    const marked = await queryAttendance(db, await reportedEmployee(context, db, employeeCode), workDate)
    if (marked) context.addOutputData('ATTENDANCE_STATUS', marked)
  },

  async 'CALL_TYPE_LIST_FROM_CM_EVENT*'(context, db) {
    const call = context.input(CallManagerData, 'CALL_MANAGER_DATA')
    const event = await db.select(Event, sql`select * from cm_event where eventid = ${call?.eventId}`)
    context.addOutputListData('QUERY_DATA_LIST', event)
  },

  /** Adds an audit to a chemist's call that stands already. */
  async RCPA_SAVE_SERVICE(context, db) {
    const call = context.input(CallManagerData, 'SAVE_CALL_MANAGER_DATA')
    if (!call?.eventId) return context.refuse('Please save the call first.')
    await db.write(saveAudit(context, call.eventId, { draft: !isFinal(call) }))
  },

  'SAVE_CALLMANAGER_DETAILS*': saveCallDetails,
}
