// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, decimal, integer, record, text } from '../framework/record.ts'

export class IncentiveMasterDetails extends record('zentro.erp.sales.data.IncentiveMasterDetails', {
  id: text, incentiveName: text, periodCode: text, periodName: text, isManager: boolean, startDate: day, endDate: day,
  $: C, ispercentage: boolean,
}) {}

export class IncentiveUnitConfig extends record('zentro.erp.sales.data.IncentiveUnitConfig', {
  id: text, divisionCode: text, divisionName: text, fromUnit: decimal, toUnit: decimal, isUnit: boolean,
  fromValue: decimal, toValue: decimal, value: decimal, isPercentage: boolean, isProductGroup: boolean, startDate: day,
  endDate: day, isManager: boolean, valueForProductGroup: decimal, isPercentageForProductGroup: boolean,
  productGroupAchivePercentage: decimal, curMonthAchivePercentage: decimal, incentiveId: text, $: B, isValue: boolean,
  productGroupIsUnit: boolean,
}, { unstored: 'divisionName isManager' }) {}

export class ManagerIncentiveDetails extends record('zentro.erp.sales.data.ManagerIncentiveDetails', {
  id: text, roleCode: text, roleName: text, divisionCode: { ...text, key: 'divisionCode ' },
  divisionName: { ...text, key: 'divisionName ' }, incentiveValue: decimal,
  isPercentage: { ...boolean, key: 'isPercentage ' }, deductionPercentage: decimal, isProductGroup: boolean,
  valueForProductGroup: decimal, isPercentageForProductGroup: boolean, endDate: day,
  startDate: { ...day, key: 'startDate ' }, incentiveId: text, $: C, isValue: boolean, productGroupIsUnit: boolean,
  achievePercentage: decimal, productGroupAchivePercentage: decimal,
}) {}

export class BrandIncentiveMap extends record('zentro.erp.sales.data.BrandIncentiveMap', {
  id: text, divisionCode: text, brandCode: text, brandName: text, incentiveCode: text, selectIncentiveConfig: text,
  startDate: day, endDate: day, $: B, incentiveName: text,
}, { dates: 'text' }) {}

export class BaseValueCalculation extends record('zentro.erp.sales.data.BaseValueCalculation', {
  id: text, productCode: text, productName: text, employeeCode: text, employeeName: text, stockistCode: text,
  stockistName: text, baseValue: decimal, baseQty: bigInteger, assignBy: text, status: text, startDate: day,
  endDate: day, price: decimal, $: B, divisionCode: text, divisionName: text, remarks: text,
}) {}

export class MonthWiseMarkDetails extends record('zentro.erp.sales.data.MonthWiseMarkDetails', {
  empCode: text, empName: text, hqCode: text, hqName: text, totalPersons: decimal, coreCoveragePercentage: decimal,
  coveragePercentage: decimal, salesPercentage: decimal, coreCoverageMark: decimal, coverageMark: decimal,
  salesMark: decimal, totalMark: decimal, grade: text, acmCode: text, acmName: text, date: day,
  totalDoctor: bigInteger, coreDoctor: bigInteger, coreDoctorMet: bigInteger, actualMet: bigInteger,
}) {}

export class PeriodMasterData extends record('zentro.erp.sales.data.PeriodMasterData', {
  id: text, divisionCode: text, divisionName: text, periodCode: text, periodName: text, startDate: day, endDate: day,
}) {}

export class QuaterlyConfiguration extends record('zentro.erp.sales.data.QuaterlyConfiguration', {
  id: text, quaterlyPeriod: text, divisionCode: text, startMonth: integer, endMonth: integer, startDate: day,
  endDate: day,
}, { dates: 'text' }) {}

export class HalfYearlyConfiguration extends record('zentro.erp.sales.data.HalfYearlyConfiguration', {
  id: text, halfYearlyPeriod: text, divisionCode: text, startMonth: integer, endMonth: integer, divisionName: text,
  startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class YearlyConfiguration extends record('zentro.erp.sales.data.YearlyConfiguration', {
  id: text, yearlyPeriod: text, yearlyPeriodDescription: text, divisionCode: text, startMonth: integer,
  endMonth: integer, divisionName: text, startDate: day, endDate: day, periodType: text, startMonthDescription: text,
  endMonthDescription: text,
}) {}

export class GradeDetails extends record('zentro.sfa.common.data.GradeDetails', {
  Id: text, roleId: text, roleName: text, startingPercentage: decimal, endingPercentage: decimal, grade: text,
  startDate: day, endDate: day, $: B, addButton: text,
}) {}
