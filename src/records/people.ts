// biome-ignore-all format: one class, a few lines
import type { BusinessData } from '../framework/record.ts'
import { A, B, bigInteger, boolean, date, day, integer, mapDay, record, rpcOnly, text, timestamp } from '../framework/record.ts'

export class EmployeeAttendance extends record('zentro.erp.hr.data.EmployeeAttendance', {
  employeeCode: text, isWorkingHoliday: text, typeOfWork: text, remarks: text, secondAttendance: text, status: text,
  workDate: day, attendance: date, clientCreatedOn: { ...date, from: 'either' },
  clientLastModifiedOn: { ...date, from: 'either' }, $: A, latitude: { ...text, from: 'either' },
  longitude: { ...text, from: 'either' },
}, { typedOnly: true }) {}

export class AttendanceApproval extends record('zentro.erp.hr.data.AttendanceApproval', {
  id: text, totalDays: integer, reportTo: text, requestorCode: text, reporttoStatus: text, reportToDescription: text,
  divisionName: text, adminStatus: text, requestorName: text, fromDate: day, toDate: day, validFrom: day,
  validTo: day, requestedDate: day,
}) {}

export class CalendarHoliday extends record('zentro.erp.hr.data.CalendarHoliday', {
  description: text, working: text, id: integer, calenderCode: text, holidayType: text, year: text, date: day, $: A,
}, { typedOnly: true }) {}

export class EmployeeCalendarData extends record('zentro.erp.hr.data.EmployeeCalendarData', {
  employeeCode: text, employeeName: text, leaveDescription: text, leaveStatus: text, leaveDate: day,
}) {}

export class LeaveBalance extends record('zentro.erp.hr.data.LeaveBalance', {
  id: text, employeeCode: text, leaveType: text, numberOfDays: integer, financialYear: text, leaveTaken: integer,
  balanceLeave: integer, startDate: day, endDate: day, $: B, clientCreatedOn: date, clientLastModifiedOn: date,
}) {}

export class LeaveApplyFileUpload extends record('zentro.erp.hr.data.LeaveApplyFileUpload', {
  id: integer, refId: text, employeeCode: text, fileName: text, filePath: text, applyDate: day,
}) {}

export class Employee extends record('zentro.erp.hr.data.Employee', {
  roleName: text, employeeCode: text, firstName: text, lastName: text, emailID: text, mobileContactNumber: text,
  divisionName: text, divisionId: text, department: text, section: text, designation: text, incomeTaxNo: text,
  uniqueIDType: text, uniqueID: text, status: text, checkBoxEmployee: boolean, dateOfBirth: day, joinDate: day,
  lastWorkingDate: day, companyName: text, $: A,
}, { typedOnly: true }) {}

export class EmployeeRole extends record('zentro.erp.hr.data.EmployeeRole', {
  id: text, employeeID: text, roleID: text, status: text, roleName: text, startDate: day, endDate: day, $: A,
  remarks: text,
}, { typedOnly: true }) {}

export class EmployeeDivision extends record('zentro.erp.hr.data.EmployeeDivision', {
  Id: text, divisionID: text, divisionName: text, employeeId: text, companyCode: text,
  effectiveFrom: mapDay, effectiveTo: mapDay, companyName: rpcOnly(text),
}) {}

export class EmployeeAdditionData extends record('zentro.erp.hr.data.EmployeeAdditionData', {
  id: text, employeeCode: text, divisionCode: text, employeeName: text, divisionName: text, checkBox: boolean,
  startDate: day, endDate: day,
}) {}

export class EmployeeArcMap extends record('zentro.erp.hr.data.EmployeeArcMap', {
  id: integer, employeeId: text, companyId: text, divisionId: text, status: text,
}) {}

export class EmployeeBranch extends record('zentro.erp.hr.data.EmployeeBranch', {
  branchId: text, branchName: text, employeeId: text, startDate: day, id: bigInteger, endDate: day,
}) {}

export class EmployeeDesignation extends record('zentro.erp.hr.data.EmployeeDesignation', {
  id: text, employeeID: text, designationID: text, status: text, designationName: text, startDate: day, endDate: day,
  $: A,
}, { typedOnly: true }) {}

export class EmployeeHierarchy extends record('zentro.erp.hr.data.EmployeeHierarchy', {
  id: text, employeeCode: text, roleId: text, reportTo: text, effectiveFrom: day, effectiveTo: day, $: A,
}, { typedOnly: true }) {}

export class EmployeeHobbies extends record('zentro.erp.hr.data.EmployeeHobbies', {
  sports: text, entertainment: text, employeeCode: text, interestedIn: text, areaOfInterest: text,
  fieldOfInterest: text, maritalStatus: text, id: text, dateOfBirth: day, $: A,
}, { typedOnly: true }) {}

export class Designation extends record('zentro.erp.hr.data.Designation', {
  designationID: text, designationName: text, status: text, effectiveFrom: day, effectiveTo: day, $: A,
}, { typedOnly: true }) {}

export class DesignationHierarchy extends record('zentro.erp.hr.data.DesignationHierarchy', {
  designationCode: text, childDesignationCode: text, nodeType: text, id: text, $: A,
}, { typedOnly: true }) {}

const alsoUnderLevel1 = (record: BusinessData, value: unknown): void => {
  const { level1 } = record as EmployeeDetail
  if (level1) record.setPropertyValue(level1, value)
}

export class EmployeeDetail extends record('zentro.sfa.hr.data.EmployeeDetail', {
  accmngrNameAndAccmngrCode: text, accountManagerCode: text, accountManagerName: text, areaCode: text, areaName: text,
  checkBox: boolean, cityCode: text, cityName: text, countryCode: text, countryName: text, divisionName: text,
  divisionID: text, employeeCode: text, employeeName: text, employeeNameAndRoleName: { ...text, set: alsoUnderLevel1 },
  hqCode: { ...text, set: alsoUnderLevel1 }, hqName: text, loggedInUser: text, metroType: text,
  parentAccountManagerCode: text, roleCode: text, roleName: text, stateCode: text, stateName: text, userId: text,
  startDate: day, endDate: day, extraText: { ...text, rpc: 'userText' }, status: text, level1: text, level2: text,
  calldate: day, chemistCount: text, customerCount: text, count: integer, countValue: integer, startDateString: text,
  endDateString: text, joinDate: day, resignDate: day, extraInfo: { ...text, rpc: 'statusInfo' }, checkBox1: boolean,
}, {
  enhanced: false,
  unstored: 'startDate endDate extraText status level1 level2 calldate chemistCount customerCount count '
    + 'countValue startDateString endDateString joinDate resignDate extraInfo checkBox1',
}) {}

export class LeaveTransaction extends record('zentro.erp.hr.data.LeaveTransaction', {
  leaveTxnID: text, employeeCode: text, divisionName: text, hqName: text, employeeRole: text, stateName: text,
  leaveType: text, leavePeriod: integer, lopInDays: integer, approvedBy: text, status: text, description: text,
  startDate: day, endDate: day, requestedOn: day, clientCreatedOn: { ...date, from: 'either' },
  clientLastModifiedOn: { ...date, from: 'either' }, approvedOn: day, $: A, employeeName: text, leaveDescription: text,
  statusDescription: text, previousApproveStatus: text, screenAsUsed: text, remarks: text,
}, { typedOnly: true }) {}

export class LocationCalender extends record('zentro.erp.hr.data.LocationCalender', {
  id: integer, calenderCode: text, calenderName: text, baseCalender: text, sunday: boolean, monday: boolean,
  tuesday: boolean, wednesday: boolean, thursday: boolean, friday: boolean, saturday: boolean, year: text, $: A,
}, { typedOnly: true }) {}

export class LeaveCountDetails extends record('zentro.erp.hr.data.LeaveCountDetails', {
  leaveType: text, leaveEligibleCount: integer, leaveTakenCount: integer,
}) {}

export class LeaveEligibility extends record('zentro.erp.hr.data.LeaveEligibility', {
  entityType: text, entityCode: text, leaveType: text, noOfDays: integer, id: integer, $: A,
}, { typedOnly: true }) {}

export class WeekendHoliday extends record('zentro.erp.hr.data.WeekendHoliday', {
  id: bigInteger, countryCode: text, stateCode: text, cityCode: text, branchCode: text, weekendDay: text, $: A,
}, { typedOnly: true }) {}

export class Role extends record('zentro.erp.hr.data.Role', {
  roleCode: text, roleName: text, status: text, division: text, roleDescription: text, parentRoleID: text,
  statusChangeDate: text, parentRoleName: text, divisionName: text, effectiveFrom: day, effectiveTo: day, $: A,
}, { typedOnly: true }) {}

export class RoleHierarchy extends record('zentro.erp.hr.data.RoleHierarchy', {
  roleCode: text, childRoleCode: text, nodeType: text, $: A,
}, { typedOnly: true }) {}

export class RoleAcl extends record('zentro.erp.hr.data.RoleAcl', {
  id: text, roleID: text, aclID: text, roleDescription: text, status: text, startDate: day, endDate: day, $: A,
}, { typedOnly: true }) {}

export class RoleServices extends record('zentro.erp.hr.data.RoleServices', {
  id: text, roleId: text, serviceId: text, serviceDescription: text, revoked: text, status: text, startDate: day,
  endDate: day, $: A,
}, { typedOnly: true }) {}

export class SecUserSessionData extends record('zentro.erp.hr.data.SecUserSessionData', {
  id: text, sessionid: text, serviceid: text, userid: text, status: text, starttime: { ...timestamp, text: 'write' },
  lastaccesstime: { ...timestamp, text: 'write' }, endtime: { ...timestamp, text: 'write' }, clienthost: text,
}, { dates: 'text' }) {}

export class ManagerCustomerMappingData extends record('zentro.erp.hr.data.ManagerCustomerMappingData', {
  id: text, customerCode: text, accCode: text, fromAccCode: text, actualAccCode: text, employeeCode: text,
  employeeName: text, hqName: text, divName: text, hqCode: text, divCode: text, checkBox: boolean, visitCount: integer,
  speciality: text, coreType: text, stateCode: text, stateName: text, startDate: day, endDate: day,
}) {}
