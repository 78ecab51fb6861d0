// biome-ignore-all format: one class, a few lines
import { B, bigInteger, date, day, integer, record, text } from '../framework/record.ts'

/** How often an employee's doctors were met in a month. */
export class FrequencyVisitReport extends record('zentro.sfa.report.data.FrequencyVisitReport', {
  accCode: text, custCode: text, customerName: text, divisionCode: text, divisionName: text, empCode: text,
  employeeName: text, endDate: day, fourTimeVisit: integer, hqName: text, lastExpensesClaim: day,
  lastMarkedAttendance: day, lplusOneName: text, lplusTwoName: text, metCount: integer, metDate: text,
  noMetDoctorsCount: integer, noOfVisitsPerMonth: integer, noofVisits: text, notMetoneTimeVisit: integer,
  notMetthreeTimeVisit: integer, notMettwoTimeVisit: integer, oneTimeVisit: integer, plannedEvent: integer,
  roleName: text, speciality: text, startDate: day, stateCode: text, stateName: text, status: text,
  threeTimeVisit: integer, totalDoctors: { ...integer, key: 'totalDoctorsCount' },
  totalDrs: { ...integer, key: 'totalTimesMetCount' }, twoTimeVisit: integer, typeOfEvent: text,
  unplannedEvent: integer, visitType: integer, yearMonth: text,
}, { enhanced: false }) {}

export class RsmandAsmJccAnalysis extends record('zentro.sfa.report.data.RsmandAsmJccAnalysis', {
  attendeeCode: text, classifiedValue: integer, divisionCode: text, divisionName: text, employeeCode: text,
  employeeName: text, endDate: day, headQuaterName: text, hqCode: text, hqName: text, jccCountPerMonth: integer,
  lplusOne: text, lplusTwo: text, manageName: text, monthName: text, noOfDaysCount: integer, noOfVisitCount: integer,
  partyCode: text, partyType: text, roleCode: text, roleName: text, startDate: day, stateCode: text, stateName: text,
  trailingCountOne: integer, trailingCountTwo: integer,
}, { enhanced: false }) {}

export class JccDataRecord extends record('zentro.sfa.report.data.JccDataRecord', {}) {}

export class AttendanceReportData extends record('zentro.sfa.report.data.AttendanceReportData', {
  employeeName: text, hq: text, day: text, reason: text, employeeId: text, divisionName: text, workDate: day,
  syncDate: date, startDate: day, $: B, workDateField: integer, syncDateField: integer, lplusOne: text, lplusTwo: text,
  stateName: text, roleName: text, secondAttendance: text,
}, { enhanced: false }) {}

/** How long and how often a brand's content was shown. */
export class BrandExposureData extends record('zentro.sfa.report.data.BrandExposureData', {
  employeeCode: text, detailingCode: text, contentId: text, detailingName: text, month: text, totalTime: bigInteger,
  totalExposure: integer, $: B, startMonth: day, endMonth: day, speciality: text,
}) {}

export class CustomerAreaGrouping extends record('zentro.sfa.report.data.CustomerAreaGrouping', {
  pinCode: text, stateCode: text, stateName: text, cityCode: text, cityName: text, hqCode: text, hqName: text,
  areaName: text, speciality: text, totalOfGroup: integer, specialityCount: integer, divisionCode: text,
  divisionName: text, $: B, doctorName: text, numberOfVisits: text, accountmanagerCode: text, roleName: text,
  lplusOne: text, lplusTwo: text, custCode: text, empCode: text, firstName: text, startDate: day, endDate: day,
}, { enhanced: false }) {}

/** How an employee's customer list changed between two months. */
export class CustomerEmployeeMap extends record('zentro.sfa.report.data.CustomerEmployeeMap', {
  divisionName: text, state: text, hq: text, employeeName: text, employeeCode: text, accountManagerCode: text,
  addCount: integer, dropCount: integer, month: text, month1: text, employeeRole: text, customerName: text,
  speciality: text, lplusOne: text, lplusTwo: text, startDate: day, endDate: day,
}, { enhanced: false }) {}
