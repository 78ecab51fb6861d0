import type { FrameworkContext } from '../../framework/context.ts'
import { User } from '../../framework/records/security.ts'
import { EventActivity, type EventActivityStatus, MomPlanner } from '../../records/meetings.ts'
import { loginSession } from '../../shell/login-session.ts'
import { type RequestOptions, request } from '../../shell/request.ts'

/** Activities and meetings live on the server alone. */
export const askServer = (
  service: string,
  data: Record<string, unknown>,
  options: RequestOptions = {},
): Promise<FrameworkContext> => request('MOM', service, data, { remote: true, ...options })

const user = (): User => new User().with({ employeeID: loginSession.sessionEmployeeCode })

const caseOf = ({ eventId, activityType, lastModifiedOn }: MomPlanner): EventActivity =>
  new EventActivity().with({
    lastModifiedOn,
    caseid: eventId,
    assignto: loginSession.sessionEmployeeCode,
    activitytitle: activityType,
  })

/** The activities that the owner code stands for, by level and period, and how many each of them has. */
export const loadActivities = (owner: string): Promise<FrameworkContext> =>
  askServer('GET_MY_ACTIVITY_DETAILS', {
    MOM_PLANNER: new MomPlanner().with({ followerType: owner }),
    LOGIN_EMPLOYEE_DETAILS: user(),
  })

export const loadActivityInfo = (activity: MomPlanner): Promise<FrameworkContext> =>
  askServer('GET_ACTIVITY_INFO', { CASE_ID: caseOf(activity), MOM_PLANNER: activity })

export const saveActivityInfo = (
  activity: MomPlanner,
  status: EventActivityStatus,
  targetdate: Date | undefined,
  saving: string | undefined,
): Promise<FrameworkContext> => {
  const { sessionEmployeeCode: changedBy } = loginSession
  const data = {
    CASE_ID: caseOf(activity).with({ targetdate }),
    EVENT_ACTIVITY_DETAILS: status.with({ caseId: activity.eventId, changedBy }),
  }
  return askServer('SAVE_ACTIVITY_INFO', data, { saving, countsByItself: true })
}

export const loadMessages = (activity: MomPlanner): Promise<FrameworkContext> =>
  askServer('GET_ACTIVITY_MESSAGES', { INPUT_DATA: caseOf(activity), LOGIN_EMPLOYEE_DETAILS: user() })

/** Answers all messages, the new one among them. */
export const sendMessage = (
  activity: MomPlanner,
  messageContent: string,
  saving: string | undefined,
): Promise<FrameworkContext> => {
  const data = {
    SEND_REQUEST_CONTENT: caseOf(activity),
    SEND_REQUEST_LOGIN_USER_CONTENT: user(),
    MESSAGE_CONTENT: new MomPlanner().with({ messageContent }),
  }
  return askServer('SEND_ACTIVITY_MESSAGE', data, { saving })
}
