import { formatDate, toStartOfDay } from '../../framework/dates.ts'
import type { BusinessData } from '../../framework/record.ts'
import { Event } from '../../records/calendar.ts'
import {
  Agenda,
  type EventActivity,
  EventActivityFollowers,
  EventActivityStatus,
  MomPlanner,
} from '../../records/meetings.ts'
import { EmployeeDetail } from '../../records/people.ts'

/** Everything that the server stores of a new activity, and what it writes to the assignee. */
export function activityRequest(
  entered: EventActivity,
  assignee: EmployeeDetail,
  raiser: EmployeeDetail,
  now = new Date(),
): { data: Record<string, BusinessData>; lists: Record<string, BusinessData[]> } {
  const { activitytitle: title, targetdate } = entered
  const today = toStartOfDay(now)
  const follower = ({ employeeCode, employeeName }: EmployeeDetail, followerType: string): EventActivityFollowers =>
    new EventActivityFollowers().with({
      followercode: employeeCode,
      followername: employeeName,
      followstatus: 'ACTIVE',
      followerType,
      unReadMessageCount: 1,
      startdate: now,
    })
  const mail = new MomPlanner().with({
    fromUserName: raiser.employeeName,
    fromUserCode: raiser.employeeCode,
    toUserName: assignee.employeeName,
    toUserCode: assignee.employeeCode,
    subject: title,
  })
  return {
    data: {
      ACTIVE_STATUS_EMP_ID: new EventActivityStatus().with({ changedBy: raiser.employeeCode }),
      ACTIVITY_MAIL_INFO: mail.setPropertyValue('targetDate', targetdate && formatDate(targetdate, 'dd/MM/yyyy')),
    },
    lists: {
      ACTIVITY_SAVE_DATA_INPUT_LIST: [
        entered.with({
          owner: raiser.employeeCode,
          startdate: now,
          attendeesFollowerList: [follower(assignee, 'ASSIGNTO'), follower(raiser, 'RAISEDBY')],
        }),
      ],
      EVENT_BEAN_LIST: [
        new Event().with({
          eventType: 'MOM',
          subject: title,
          startDate: today,
          endDate: today,
          startTime: now,
          endTime: now,
          accountManagerCode: raiser.accountManagerCode,
        }),
      ],
      EVENT_ATTENDEES_BEAN_LIST: [assignee, raiser].map(({ accountManagerCode, employeeCode, employeeName }) =>
        new EmployeeDetail().with({ accountManagerCode, employeeCode, employeeName }),
      ),
      AGENDA_BEAN_LIST: [new Agenda().with({ agendaDesc: title, startDate: now, endDate: now, reScheduleDate: now })],
    },
  }
}
