// biome-ignore-all format: one class, a few lines
import { B, C, day, decimal, integer, record, text } from '../framework/record.ts'

export class FollowUpData extends record('zentro.sfa.common.data.FollowUpData', {
  id: text, eventid: text, partycode: text, accountmanagerCode: text, description: text, remarks: text, $: C,
}, { dates: 'text' }) {}

export class UnlistedCustomerAndChemistData extends record('zentro.sfa.common.data.UnlistedCustomerAndChemistData', {
  id: text, type: text, code: text, name: text, phoneNo: text, speciality: text, $: C, acccode: text,
  prescribedDoctorName: text, prescribedDoctorCode: text, eventid: text,
}) {}

export class EventDeletionDCRData extends record('zentro.sfa.common.data.EventDeletionDCRData', {
  id: text, employeeCode: text, startDate: day, endDate: day, deletionDate: day, $: B, mailReceivedDate: day,
}) {}

export class PellavoCustomerCallDetails extends record('zentro.sfa.common.data.PellavoCustomerCallDetails', {
  id: text, hospitalCode: text, hospitalName: text, customerCode: text, customerName: text, accountManagerCode: text,
  rxUpdate: text, supportInValues: decimal, accountManagerName: text, metDate: day,
}) {}

export class FrequencyVisitPatchData extends record('zentro.sfa.common.data.FrequencyVisitPatchData', {
  id: text, accCode: text, month: text, noOfVisitsPerMonth: integer, customerCode: text, customerType: text,
  startDate: day, metDate: day,
}, { dates: 'text' }) {}

export class DetailingGroupCreationData extends record('zentro.sfa.common.data.DetailingGroupCreationData', {
  id: text, detailingcode: text, GroupCode: text, GroupName: text, remarks: text, startdate: day, enddate: day, $: C,
}) {}
