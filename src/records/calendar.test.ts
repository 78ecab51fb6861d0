import { expect, test } from 'vitest'
import { Event, EventAttendees } from './calendar.ts'

test('an event writes its remarks after the base properties and stores no agenda count', () => {
  const event = new Event()
  event.setKeyValue('place=Pune;remarks=late;createdBy=E1;startDate=1000;eventID=7;agendaCount=2;eventType=ORDER;')
  expect(event.getKeyValue()).toBe(
    'eventType=ORDER;agendaCount=2;eventID=7;startDate=1000;createdBy=E1;remarks=late;place=Pune;',
  )
  expect(event.columnList).toContain('eventFlag')
  expect(event.columnList).not.toContain('agendaCount')
})

test('an attendee ends with the position; an open check box is written, an unset one is not', () => {
  const attendee = new EventAttendees().with({ longitude: '73.8', latitude: '18.5', createdBy: 'E1' })
  expect(attendee.getKeyValue()).toBe('createdBy=E1;latitude=18.5;longitude=73.8;')
  attendee.attendeesCheckBox = false
  expect(attendee.getKeyValue()).toBe('attendeesCheckBox=false;createdBy=E1;latitude=18.5;longitude=73.8;')
})
