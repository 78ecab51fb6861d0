// biome-ignore-all format: one class, a few lines
import { A, bigInteger, date, day, decimal, integer, record, text } from '../framework/record.ts'

export class ScoreBoardBifurcationStatus extends record('zentro.erp.hr.data.ScoreBoardBifurcationStatus', {
  id: text, divisionCode: text, divisionName: text, status: text, month: text, year: integer, remarks: text,
  statusCount: bigInteger, grandTotal: bigInteger, percentage: decimal, refId: text, currentDate: day, startDate: day,
  endDate: day,
}) {}

export class ScoreBoardBifurcationStatusStateWiseData
  extends record('zentro.erp.hr.data.ScoreBoardBifurcationStatusStateWiseData', {
  id: text, stateName: text, status: text, month: text, year: integer, statusCount: bigInteger, grandTotal: bigInteger,
  percentage: decimal, refId: text, remarks: text, stateCode: text, startDate: day, endDate: day,
}) {}

export class Timesheet extends record('zentro.erp.hr.data.Timesheet', {
  employeeCode: text, typeOfEngagement: text, customerCode: text, projectCode: text, activityCode: text,
  noOfHours: decimal, approval1: text, approval2: text, status: text, loggingDate: date, $: A,
}, { typedOnly: true }) {}

export class PayslipGenerationDetails extends record('zentro.sfa.hr.data.PayslipGenerationDetails', {
  id: text, headquater: text, name: text, fatherName: text, doj: day, employeeId: text, designation: text,
  department: text, pfAccountNo: text, esicAccountNo: text, bankName: text, bankAccountNo: text, panNo: text,
  pfUANNo: text, dayCount: { ...bigInteger, rpc: 'valueL' }, lossOfPay: bigInteger, presents: bigInteger,
  performanceIncentiveRs: decimal, performanceIncentiveYtdValue: decimal, arrearsRs: decimal, arrearsYtdValue: decimal,
  basicRs: decimal, basicYtdValue: decimal, hraRs: decimal, hraYtdValue: decimal, conveyanceRs: decimal,
  conveyanceYtdValue: decimal, ltaRs: decimal, ltaYtaValue: decimal, executiveAllowanceRs: decimal,
  executiveAllowanceYtdValue: decimal, otherAmount1Rs: { ...decimal, rpc: 'valueA' },
  otherAmount1YtdValue: { ...decimal, rpc: 'valueB' }, esiRs: decimal, esiYtdValue: decimal, pfRs: decimal,
  pfYtdValue: decimal, professionalTaxRs: decimal, professionalTaxYtdValue: decimal,
  otherAmount2Rs: { ...decimal, rpc: 'valueH' }, otherAmount2YtdValue: { ...decimal, rpc: 'valueI' },
  otherAmount3Rs: { ...decimal, rpc: 'valueE' }, otherAmount3YtdValue: { ...decimal, rpc: 'valueF' },
  netSalary: decimal, monthOfPayslip: text, otherText1: { ...text, rpc: 'valueM' }, dateOfPaySlip: day,
  otherText2: { ...text, rpc: 'valueG' }, otherAmount4Rs: { ...decimal, rpc: 'valueJ' },
  otherAmount4YtdValue: { ...decimal, rpc: 'valueK' }, medicalAllowance: decimal, medicalAllowanceYtdValue: decimal,
  mlwf: decimal, mlwfYtdValue: decimal, otherAmount5Rs: { ...decimal, rpc: 'valueC' },
  otherAmount5YtdValue: { ...decimal, rpc: 'valueD' }, advAgnSal: decimal, advAgnSalYtdValue: decimal,
  netSalaryYtdValue: decimal,
}) {}
