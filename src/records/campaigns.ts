// biome-ignore-all format: one class, a few lines
import { boolean, day, decimal, integer, record, text, unstored } from '../framework/record.ts'

export class CampActivityDetails extends record('zentro.sfa.campaign.data.CampActivityDetails', {
  id: text, specialityCode: text, campCode: text, customerCode: text, empCode: text, plannedPlace: text,
  actualPlace: text, campPlanFromDate: day, campPlanToDate: day, estimationCost: decimal, actualCost: decimal,
  campExeFromDate: day, campExeToDate: day, noOfDoctors: integer, campType: text, campStatus: text,
  customerName: text, actualCampCode: text, remarks: text, campApprovalStatus: text, campName: unstored(text),
  specialityName: unstored(text), divisionCode: unstored(text), empName: unstored(text), approverLevel: unstored(text),
  approverActId: unstored(text), approverCode: unstored(text), approverStatus: unstored(text), hqName: unstored(text),
  accCode: unstored(text), parentAccCode: unstored(text), level1: unstored(text), level2: unstored(text),
  approverName: unstored(text), actualCampName: unstored(text),
}) {}

export class CampActivityDetailsExt
  extends record('zentro.sfa.campaign.data.CampActivityDetailsExt', {}, {}, CampActivityDetails) {}

export class CampaignManagementMaintenance extends record('zentro.sfa.campaign.data.CampaignManagementMaintenance', {
  id: text, divisionCode: text, divisionName: text, specialityCode: text, specialityName: text, campName: text,
  campCode: text, customerCode: text, customerName: text, isFlag: boolean, custQualification: text, campType: text,
  approverActId: text, approverStatus: text, approverCode: text, startDate: day, endDate: day,
}) {}

/** A campaign, or a customer who may be invited to one. */
export class CampaignManagerExt
  extends record('zentro.sfa.campaign.data.CampaignManagerExt', {}, {}, CampaignManagementMaintenance) {}

export class CampaignApproval extends record('zentro.sfa.campaign.data.CampaignApproval', {
  id: text, specialityCode: text, specialityName: text, campCode: text, campName: text, customerCode: text,
  approverCode: text, approverName: text, hierachyLevel: text, approverStatus: text, createrCode: text,
  createrName: text, campActId: text, divisionCode: text, customerName: text, approvalDate: day,
  campPlanFromDate: day, campPlanTodate: day,
}) {}

export class CampaignApprovalExt
  extends record('zentro.sfa.campaign.data.CampaignApprovalExt', {}, {}, CampaignApproval) {}
