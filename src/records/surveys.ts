// biome-ignore-all format: one class, a few lines
import { C, date, day, integer, record, text, unstored } from '../framework/record.ts'

export class SurveyDoctorAnswer extends record('zentro.sfa.survey.data.SurveyDoctorAnswer', {
  id: text, eventId: text, surveyId: text, surveyQuestionId: text, subQuestionId: text, surveyAnswerId: text,
  customerCode: text, employeeCode: text, timeTaken: text, extraText: { ...text, rpc: 'value' }, surveyName: text,
  surveyAnswerWeightage: text, totalAnswerWeightage: text, surveyDate: day, clientCreatedOn: date,
  clientLastModifiedOn: date, $: C, answerCount: integer, freeTextCount: integer, surveyQuestion: text,
  surveyAnswer: text, surveyQuestionType: text, employeeRank: text,
}) {}

export class SurveyDetail extends record('zentro.sfa.survey.data.SurveyDetail', {
  surveyType: text, spacality: text, surveyId: text, surveyName: text, surveyDescription: text, divisionCode: text,
  surveyStatus: text, divisionName: text, surveyStartDate: day, surveyEndDate: day, $: C, stateCode: text,
  stateName: text, roleCode: text, roleName: text, surveyTime: integer,
}) {}

export class SurveyQuestion extends record('zentro.sfa.survey.data.SurveyQuestion', {
  surveyQuestionId: text, surveyQuestionNo: text, surveyQuestionType: text, surveyQuestion: text, surveyId: text,
  surveyTime: integer, displayOrder: integer, surveyStatus: text, $: C,
}) {}

export class SurveySubQuestion extends record('zentro.sfa.survey.data.SurveySubQuestion', {
  subQuestionId: text, subQuestionNo: text, subQuestionDescr: text, surveyQuestionId: text, status: text, $: C,
}) {}

export class SurveyAnswer extends record('zentro.sfa.survey.data.SurveyAnswer', {
  surveyAnswerId: text, surveyAnswerNo: text, surveyAnswer: text, surveyQuestionId: text, surveyAnswerWeightage: text,
  surveyStatus: text, $: C,
}) {}

export class JCCInput extends record('zentro.sfa.survey.data.JCCInput', {
  id: text, surveyId: text, surveyQuestionId: text, surveyAnswerId: text, customerCode: text, toJCCEmpCode: text,
  fromjccempcode: text, eventId: text, jccInputDate: day, clientCreatedOn: date, clientLastModifiedOn: date, $: C,
}) {}

export class SurveyTarget extends record('zentro.sfa.survey.data.SurveyTarget', {
  surveyTargetId: text, surveyId: text, divisionCode: text, surveyTargetType: text, surveyTarget: text, $: C,
}) {}

export class SurveyRank extends record('zentro.sfa.survey.data.SurveyRank', {
  id: text, surveyId: text, surveyName: text, surveyStatus: text, $: C, employeeCode: text, surveyAnswerWeightage: text,
  timeTaken: text, employeeRank: text,
}) {}

export class SurveyQuestionCount extends record('zentro.sfa.survey.data.SurveyQuestionCount', {
  surveyQuestionId: text, surveyQuestionCount: integer, surveyQuestionType: text, surveyId: text, Id: text, $: C,
}) {}

export class SurveyTransactionData extends record('zentro.sfa.survey.data.SurveyTransactionData', {
  surveyAnswer: text, surveyAnswerId: text, surveyAnswerNo: text, surveyAnswerWeightage: text, surveyDate: day,
  surveyDescription: text, surveyDivision: text, surveyEndDate: day, surveyId: text, surveyName: text,
  surveyQuestion: text, surveyQuestionId: text, surveyQuestionType: text, surveyStartDate: day, surveyTargetType: text,
  subQuestionId: text, subQuestionDescr: text, surveyDoctorAnswerId: text, customerCode: unstored(text),
  customerName: unstored(text), employeeCode: unstored(text), employeeName: unstored(text),
  surveySelectedAnswerId: unstored(text), surveySelectedWeightage: unstored(text),
}, { enhanced: false }) {}
