// biome-ignore-all format: one class, a few lines
import { B, date, integer, record, text } from '../framework/record.ts'

export class SyncLockApproval extends record('zentro.sfa.common.data.SyncLockApproval', {
  id: text, totaldays: integer, reportto: text, requestorcode: text, reporttostatus: text, adminstatus: text,
  requestorname: text, fromdate: date, todate: date, validfrom: date, validto: date, requesteddate: date, $: B,
  dealerName: text, stockistName: text, lplusOne: text, lplusTwo: text,
}) {}

export class LockApprovalDetailsData extends record('zentro.sfa.common.data.LockApprovalDetailsData', {
  id: text, lockType: text, employeeCode: text, approvalType: text, role: text, state: text, division: text, $: B,
  lockDesc: text, approvalDesc: text, employeeName: text, startDate: date, endDate: date, roleName: text,
  stateName: text, divisionName: text,
}, { baseDates: 'text' }) {}
