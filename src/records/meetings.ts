// biome-ignore-all format: one class, a few lines
import { boolean, C, date, day, integer, listOf, record, rpcOnly, text, unstored } from '../framework/record.ts'

export class Agenda extends record('zentro.sfa.mom.data.Agenda', {
  eventId: text, agendaId: text, agendaDesc: text, id: text, selectionType: boolean, agendaTitle: text, startDate: day,
  endDate: day, reScheduleDate: day,
}, { dates: 'text' }) {}

export class EventFollowUp extends record('zentro.sfa.mom.data.EventFollowUp', {
  id: text, eventid: text, typeofreason: text, remarks: text, assigndate: day, followupdate: day, $: C,
}, { dates: 'text' }) {}

export class MeetingCreation extends record('zentro.sfa.mom.data.MeetingCreation', {
  empCode: text, empName: text, divisionCode: text, divisionName: text, roleCode: text, roleName: text, stateCode: text,
  stateName: text, cityCode: text, cityNmae: text, accMgrCode: text, locationCode: text, locationName: text,
  countryCode: text, countryName: text, type: text, statusType: text, subject: text, meetingAttendees: text,
  meetingOptionalAttendess: text, location: text, agenda1: text, agenda2: text, agenda3: text, meetingType: text,
  meetingStatus: text, attendeesName: text, availableStatus: text, meetingfromTimeFormat: text,
  meetingToTimeFormat: text, meetingCreatorStatus: text, emailId: text, participant: text, attendeesCheckBox: boolean,
  meetingDate: day, meetingStartTime: date, meetingEndTime: date, startDate: day, endDate: day,
}, { dates: 'text', enhanced: false }) {}

export class MomPlanner extends record('zentro.sfa.mom.data.MomPlanner', {
  followerType: text, fromUserName: text, fromUserCode: text, toUserName: text, toUserCode: text, messageContent: text,
  messageOrderNo: integer, subject: text, typeOfEvent: text, eventStatus: text, location: text, firstname: text,
  attendeeStatus: text, startDate: day, endDate: day, startTime: date, endTime: date, activityCount: integer,
  agendaCount: integer, agendaDesc: text, eventId: text, agendaId: text, resolution: text, raisedBy: text,
  followerName: text, summary: text, status: text, assignTo: text, activityType: text, changedBy: text, subType: text,
  myActivityCount: integer, followActivityCount: integer, othersActivityCount: integer, closedActivityCount: integer,
  emailId: text, unReadMessageCount: integer, remark: text, conclusion: text, assignToEmpCode: text, TargetDate: day,
}, { enhanced: false }) {}

export class EventActivity extends record('zentro.sfa.mom.data.EventActivity', {
  caseid: text, sourcetype: text, sourceid: text, summary: text, description: text, owner: text, raisedby: text,
  assignto: text, priority: text, activitytitle: text, authentication: text, targetdate: day, reviewdate: day,
  followtype: text, startdate: day, activitytype: text, resolution: text, status: text,
  remark: { ...text, textKey: 'REMARK' }, conclusion: { ...text, textKey: 'CONCLUSION' },
  assignToAccCode: unstored(text), raisedByAccCode: unstored(text), loginEmpCode: unstored(text),
  attendeesFollowerList: rpcOnly(listOf<EventActivityFollowers>()),
}) {}

export class EventActivityFollowers extends record('zentro.sfa.mom.data.EventActivityFollowers', {
  caseid: text, followercode: text, followername: text, followstatus: text, id: text, startdate: day, $: C,
  followerType: text, unReadMessageCount: integer,
}, { dates: 'text' }) {}

export class EventActivityStatus extends record('zentro.sfa.mom.data.EventActivityStatus', {
  id: text, caseId: text, resolution: text, status: text, remarks: text, conclusion: text, changedBy: text,
  changedDate: day, $: C,
}, { dates: 'text' }) {}

export class ActivityChat extends record('zentro.sfa.mom.data.ActivityChat', {
  caseId: text, chatId: text, totalMessages: integer, subject: text, lastmessage: text, dateTime: date, $: C,
}, { dates: 'text' }) {}

export class ActivityChatMessage extends record('zentro.sfa.mom.data.ActivityChatMessage', {
  id: text, chatId: text, fromUserCode: text, toUserCode: text, messageContent: text, deliveryStatus: text,
  messageOrderNo: integer, dateTime: date, $: C,
}, { baseDates: 'text' }) {}

export class ActivityBGProcessData extends record('zentro.sfa.mom.data.ActivityBGProcessData', {
  employeecode: text, activityType: text, totalcount: integer, high: integer, medium: integer, low: integer, role: text,
  division: text, lastSyncTime: date,
}, { dates: 'text' }) {}
