import { expect, test } from 'vitest'
import {
  ActivityChatMessage,
  Agenda,
  EventActivity,
  EventActivityFollowers,
  MeetingCreation,
  MomPlanner,
} from './meetings.ts'

test.each([
  [
    Agenda,
    'startDate=04/03/2016 09:05:00;selectionType=no;agendaId=A;',
    'agendaId=A;selectionType=false;startDate=04/03/2016 09:05:00;',
  ],
  [
    MeetingCreation,
    'createdOn=04/03/2016 09:05:00;cityName=a;cityNmae=b;',
    'cityNmae=b;createdOn=04/03/2016 09:05:00;',
  ],
  [MomPlanner, 'TargetDate=5;targetDate=6;createdOn=7;', 'TargetDate=5;createdOn=7;'],
  [
    EventActivity,
    'CONCLUSION=done;conclusion=a;remark=b;REMARK=late;attendeesFollowerList=c;caseid=1;',
    'caseid=1;REMARK=late;CONCLUSION=done;',
  ],
  [
    EventActivityFollowers,
    'unReadMessageCount=1;followerType=RAISEDBY;createdBy=E1;caseid=1;',
    'caseid=1;createdBy=E1;followerType=RAISEDBY;unReadMessageCount=1;',
  ],
  [ActivityChatMessage, 'createdOn=04/03/2016 09:05:00;dateTime=1000;', 'dateTime=1000;createdOn=04/03/2016 09:05:00;'],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('remark and conclusion of an activity are stored under their own names', () => {
  const activity = new EventActivity()
  activity.setKeyValue('REMARK=late;')
  expect([activity.remark, activity.getPropertyValue('remark')]).toEqual(['late', 'late'])
  expect(activity.columnList).toContain('remark')
})
