// biome-ignore-all format: one class, a few lines
import { A, B, boolean, date, day, integer, record, rpcOnly, text } from '../framework/record.ts'

export class Event extends record('zentro.common.calendar.data.Event', {
  eventType: text, agendaId: text, agendaDesc: text, attendeeName: text, subject: text, eventStatus: text,
  agendaCount: integer, eventID: text, title: text, priority: integer, description: text, accountManagerCode: text,
  partyCode: text, partyType: text, partyName: text, groupCode: text, startDate: day, endDate: day, startTime: date,
  endTime: date, reScheduleDate: day, clientCreatedOn: date, clientLastModifiedOn: date, $: B,
  noOfVisitsPerMonth: integer, remarks: text, place: text, location: text, executionOrder: integer, repeat: text,
  reminder: text, latitude: text, longitude: text, subType: text, eventFlag: { ...boolean, rpc: 'statusFlag' },
  deviationRemarks: text, deviationTextRemarks: text, hospitalcode: text, calltype: text, execute: text,
}, { unstored: 'agendaId agendaDesc attendeeName eventStatus agendaCount reScheduleDate execute' }) {}

export class EventAttendees extends record('zentro.common.calendar.data.EventAttendees', {
  attendeeID: text, eventID: text, attendeeType: text, attendeeCode: text, accountManagerCode: text, attendeeName: text,
  subject: text, startDate: day, startTime: date, endTime: date, designation: text, role: text, attendeeStatus: text,
  typeOfEvent: text, eventStatus: text, groupCode: text, clientCreatedOn: date, clientLastModifiedOn: date,
  attendeesCheckBox: boolean, $: B, latitude: text, longitude: text,
  reservedText: { ...rpcOnly(text), rpc: 'statusText' },
}) {}

export class EventAgenda extends record('zentro.common.calendar.data.EventAgenda', {
  id: text, eventID: text, topic: text, description: text, topicOrder: text, $: A,
}, { typedOnly: true }) {}

export class EventAttachment extends record('zentro.common.calendar.data.EventAttachment', {
  eventID: text, attachmentType: text, attachmentCode: text, fileName: text, filePath: text, $: A,
}, { typedOnly: true }) {}
