// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, date, integer, record, text } from '../framework/record.ts'

export class CqmData extends record('zentro.sfa.cqm.data.CqmData', {
  answerId: text, answerDesc: text, fileName: text, phno: text, emailid: text, customerName: text, questionCount: text,
  empName: text, startBtn: text, answerBtn: text, empcode: text, customercode: text, questionid: text,
  questiondesc: text, status: text, statusdesc: text, createddate: date, $: C,
}) {}

export class CqmDataExt extends record('zentro.sfa.cqm.data.CqmDataExt', {}, {}, CqmData) {}

export class CqmAnswerDetails extends record('zentro.sfa.cqm.data.CqmAnswerDetails', {
  questionDesc: text, answerid: bigInteger, questionid: text, mimetype: text, answerdesc: text, highlight: text,
  filename: text, filepath: text, $: C,
}) {}

export class ContentFeedback extends record('zentro.sfa.crm.data.ContentFeedback', {
  id: text, topic: text, topicCode: text, providedBy: text, providerID: text, likes: text, comments: text,
  incidentID: text, incidentStatus: text, eventId: text, clientCreatedOn: date, clientLastModifiedOn: date, $: C,
}) {}

export class ContentTrp extends record('zentro.sfa.crm.data.ContentTrp', {
  id: integer, detailingCode: text, eventId: text, customerCode: text, contentType: text, contentID: text,
  timeSpent: integer, lengthOfMaterial: text, employeeName: text, customerName: text, detailName: text,
  employeeCode: text, hqName: text, speciality: text, noOfVisits: integer, divisionCode: text, divisionName: text, date,
  startTime: date, endTime: date, clientCreatedOn: date, clientLastModifiedOn: date, $: B, empRole: text,
  stateName: text, lplusOne: text, lpluTwo: text, likeStatus: boolean, disLikeStatus: boolean,
}) {}
