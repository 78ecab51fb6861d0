// biome-ignore-all format: one class, a few lines
import {
  B, bigInteger, boolean, date, day, decimal, fieldOnly, integer, listOf, record, rpcOnly, text, unstored,
} from '../framework/record.ts'

export class BaseQty extends record('zentro.sfa.report.data.BaseQty', {
  id: text, productCode: text, stockistCode: text, salesTerritoryCode: text, baseQuantity: bigInteger,
  baseValue: bigInteger, $: B, year: text, productName: text,
}, { baseDates: 'text' }) {}

/** A dealer's booked orders of one product beside its secondary sales. */
export class CustomerwiseSalesandpobFromDealer
  extends record('zentro.sfa.report.data.CustomerwiseSalesandpobFromDealer', {
  id: text, Productcode: text, dealerCode: text, dealerType: text, month: text, year: text, pobMonthOne: decimal,
  pobMonthTwo: decimal, pobMonthThree: decimal, pobAvg: decimal, avgCont: decimal, pobTgt: decimal, pobWeekOne: decimal,
  pobWeekTwo: decimal, pobWeekThree: decimal, pobWeekFour: decimal, pobWeekFive: decimal, pobTotal: decimal,
  secSalesMonthOne: decimal, secSalesMonthTwo: decimal, secSalesMonthThree: decimal, accCode: text,
}) {}

export class EmployeeChartDetails extends record('zentro.sfa.report.data.EmployeeChartDetails', {
  month: text, year: text, hqCode: text, employeeName: text, employeeCode: text, hq: text, state: text,
  accountManager: text, role: text, roleCode: text, division: text, abmCode: text, abmName: text, rbmCode: text,
  rbmName: text, callCoverage: decimal, coreCoverage: decimal, doctorCoverage: decimal, salesTarget: decimal,
  salesValue: decimal, salesAchievements: decimal, targetValue: text, primaryValue: text,
}, { enhanced: false }) {}

export class HierarchyWiseSalesData extends record('zentro.sfa.report.data.HierarchyWiseSalesData', {
  id: text, parentAcm: text, accountManagerCode: text, empCode: text, empName: text, hqCode: text, hqName: text,
  divisionCode: text, divisioncName: text, salesDivision: text, stateCode: text, stateName: text, month: text,
  year: integer, targetQuantity: integer, targetValue: decimal, primaryQty: integer, primaryValue: decimal,
  secondaryQuantity: integer, secondaryValue: integer, roleCode: unstored(text), roleName: unstored(text),
}, { baseDates: 'text' }) {}

export class PobToSecondarySalesdata extends record('zentro.sfa.report.data.PobToSecondarySalesdata', {
  id: text, hqCode: text, productCode: text, month: text, year: text, secondarySales: decimal, pobSales: decimal,
  pobAsSec: decimal, stateCode: text, accCode: text,
}) {}

export class SalesAnalysisReportData extends record('zentro.sfa.report.data.SalesAnalysisReportData', {
  totalSales: decimal, totalSales1: text, isHqEnabled: boolean, isStockistEnabled: boolean, isproductEnabled: boolean,
  month: text, year: integer, totalTarget: { ...decimal, textKey: 'totaltarget' }, totalTarget1: text,
  productName: text, stockistName: text, divisionName: text, hqName: text, lastYearTarget: decimal,
  lastYearTotalSales: decimal, lastYearTarget1: text, lastYearTotalSales1: text, growth: decimal, quantity: bigInteger,
  lastYearQuantity: bigInteger, currentYearQuantity: bigInteger, startDate: day, endDate: day, $: '',
}, { enhanced: false }) {}

/** Own and competitor quantities of a brand at one doctor. */
export class RCPAReportBrandDetailData extends record('zentro.sfa.report.data.RCPAReportBrandDetailData', {
  employeeName: fieldOnly(text), minValue: fieldOnly(integer), maxValue: fieldOnly(integer),
  avgValue: fieldOnly(integer), compQuantity: fieldOnly(integer), soldQuantity: fieldOnly(integer),
  doctorName: fieldOnly(text), brandCode: fieldOnly(text), doctorCode: fieldOnly(text),
  classification: fieldOnly(integer), employeeCode: fieldOnly(text), monthname: fieldOnly(text), dateValue: day,
  toDate: day, noValue: integer, versionNo: integer, entityID: text, createOn: date, updateOn: date, $: '',
  itemList: rpcOnly(listOf<unknown>()),
}, { enhanced: false }) {}
