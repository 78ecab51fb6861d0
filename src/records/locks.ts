// biome-ignore-all format: one class, a few lines
import { B, day, integer, record, text } from '../framework/record.ts'

export class SyncLockApproval extends record('zentro.sfa.common.data.SyncLockApproval', {
  id: text, totaldays: integer, reportto: text, requestorcode: text, reporttostatus: text, adminstatus: text,
  requestorname: text, fromdate: day, todate: day, validfrom: day, validto: day, requesteddate: day, $: B,
  dealerName: text, stockistName: text, lplusOne: text, lplusTwo: text,
}) {}

export class LockApprovalDetailsData extends record('zentro.sfa.common.data.LockApprovalDetailsData', {
  id: text, lockType: text, employeeCode: text, approvalType: text, role: text, state: text, division: text, $: B,
  lockDesc: text, approvalDesc: text, employeeName: text, startDate: day, endDate: day, roleName: text,
  stateName: text, divisionName: text,
}, { baseDates: 'text' }) {}
