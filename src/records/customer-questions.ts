// biome-ignore-all format: one class, a few lines
import { bigInteger, C, day, record, text } from '../framework/record.ts'

export class CqmData extends record('zentro.sfa.cqm.data.CqmData', {
  answerId: text, answerDesc: text, fileName: text, phno: text, emailid: text, customerName: text, questionCount: text,
  empName: text, startBtn: text, answerBtn: text, empcode: text, customercode: text, questionid: text,
  questiondesc: text, status: text, statusdesc: text, createddate: day, $: C,
}) {}

export class CqmDataExt extends record('zentro.sfa.cqm.data.CqmDataExt', {}, {}, CqmData) {}

export class CqmAnswerDetails extends record('zentro.sfa.cqm.data.CqmAnswerDetails', {
  questionDesc: text, answerid: bigInteger, questionid: text, mimetype: text, answerdesc: text, highlight: text,
  filename: text, filepath: text, $: C,
}) {}
