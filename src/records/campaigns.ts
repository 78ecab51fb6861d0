// biome-ignore-all format: a record class is a few lines
import { date, decimal, integer, record, text, unstored } from '../framework/record.ts'

export class CampActivityDetails extends record('zentro.sfa.campaign.data.CampActivityDetails', {
  id: text, specialityCode: text, campCode: text, customerCode: text, empCode: text, plannedPlace: text,
  actualPlace: text, campPlanFromDate: date, campPlanToDate: date, estimationCost: decimal, actualCost: decimal,
  campExeFromDate: date, campExeToDate: date, noOfDoctors: integer, campType: text, campStatus: text,
  customerName: text, actualCampCode: text, remarks: text, campApprovalStatus: text, campName: unstored(text),
  specialityName: unstored(text), divisionCode: unstored(text), empName: unstored(text), approverLevel: unstored(text),
  approverActId: unstored(text), approverCode: unstored(text), approverStatus: unstored(text), hqName: unstored(text),
  accCode: unstored(text), parentAccCode: unstored(text), level1: unstored(text), level2: unstored(text),
  approverName: unstored(text), actualCampName: unstored(text),
}) {}
