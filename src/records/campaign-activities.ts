// biome-ignore-all format: a record class is a few lines
import { boolean, date, record, text } from '../framework/record.ts'

export class CampaignManagementMaintenance extends record('zentro.sfa.campaign.data.CampaignManagementMaintenance', {
  id: text, divisionCode: text, divisionName: text, specialityCode: text, specialityName: text, campName: text,
  campCode: text, customerCode: text, customerName: text, isFlag: boolean, custQualification: text, campType: text,
  approverActId: text, approverStatus: text, approverCode: text, startDate: date, endDate: date,
}) {}

export class CampaignApproval extends record('zentro.sfa.campaign.data.CampaignApproval', {
  id: text, specialityCode: text, specialityName: text, campCode: text, campName: text, customerCode: text,
  approverCode: text, approverName: text, hierachyLevel: text, approverStatus: text, createrCode: text,
  createrName: text, campActId: text, divisionCode: text, customerName: text, approvalDate: date,
  campPlanFromDate: date, campPlanTodate: date,
}) {}
