// biome-ignore-all format: one class, a few lines
import { Decimal } from '../framework/decimal.ts'
import {
  B, bigInteger, boolean, C, date, day, decimal, double, integer, long, record, rpcOnly, text,
} from '../framework/record.ts'

/** The head of one day's claim. */
export class DailyExpenseMasterData extends record('zentro.sfa.expense.data.DailyExpenseMasterData', {
  claimID: text, employeeCode: text, claimDate: day, claimMonth: text, claimBatchID: text, fromAddress: text,
  toAddress: text, travelMode: text, travelStation: text, noOfCustomersMet: text, noOfChemistsMet: text,
  totalDistance: decimal, claimFor: text, remarks: text, clientCreatedOn: date, clientLastModifiedOn: date,
  travelWay: integer, roundTripFlag: { ...boolean, rpc: 'travelTrip' }, sfc: boolean, remarksForL1: text,
  remarksForL2: text, fromLatitude: text, fromLongitude: text, toLatitude: text, toLongitude: text,
  actualDistance: double,
}) {}

/** One expense head of the day. */
export class DailyExpenseItemData extends record('zentro.sfa.expense.data.DailyExpenseItemData', {
  itemID: text, claimID: text, claimBatchID: text, expenseCode: text, expenseAmount: decimal, expenseShortName: text,
  remarks: text, clientCreatedOn: date, clientLastModifiedOn: date, $: B, expenseActuals: decimal,
}) {}

export class DailyExpenseDocumentsData extends record('zentro.sfa.expense.data.DailyExpenseDocumentsData', {
  id: text, employeeCode: text, fileName: text, filePath: text, claimDate: day, uploadeddate: date, $: B,
  remarks: text, claimid: text,
}) {}

/** One travel leg of the day. */
export class ExpenseDailyClaimTADetails extends record('zentro.sfa.expense.data.ExpenseDailyClaimTADetails', {
  fromPlace: text, toPlace: text, travelStation: text, travelMode: text, claimId: text, id: bigInteger,
  travelOrder: integer, amount: decimal, $: B, remarks: text, fromLatitude: text, fromLongitude: text, toLatitude: text,
  toLongitude: text, distanceInKM: double, distanceInKmAlter: decimal, stationType: text,
}) {
  /** Two of its numbers are read with exactly two places; more are refused, not rounded. */
  override setKeyValue(source: string): void {
    for (const piece of source.split(';')) {
      const [key, value = ''] = piece.split('=')
      if (key === 'amount' || key === 'distanceInKmAlter') {
        const exact = Decimal.from(value)
        if (exact.compare(exact.round(2)) !== 0) throw new RangeError(`"${value}" has more than two places`)
        this[key] = exact.round(2)
      } else super.setKeyValue(piece)
    }
  }
}

/** A working row of the claim's calculation. */
export class DailyExpenseClaimData extends record('zentro.sfa.expense.data.DailyExpenseClaimData', {
  employeeID: text, amountPerKmAfterLimit: decimal, kmLimitForMaximumAllowence: integer, roleCode: text,
  employeeName: text, divisionCode: text, divisionName: text, empTerritoryName: text, claimFrequency: text,
  partyType: text, partyCode: text, fromPlace: text, toPlace: text, extraText1: { ...text, rpc: 'valueB' },
  extraText2: { ...text, rpc: 'valueA' }, remarks: text, expenseCode: text, expenseShortName: text,
  amountInString: text, calimDate: day, expenseAmount: decimal, amountPerKM: decimal, finalAmount: decimal, $: B,
  totalDistance: decimal, additionalPercentagebyCompany: double, additionalPercentageByEmployee: double,
}, { enhanced: false }) {}

/** How an expense head is paid to a role, and up to which limit. */
export class ExpenseCostDetails extends record('zentro.sfa.expense.data.ExpenseCostDetails', {
  id: text, roleCode: text, expenseCode: text, calcType: text, editAllowed: text, travelStation: text,
  maxRange: integer, limitAmount: decimal, frequency: text, metroType: text, roleName: text, expenseShortName: text,
  calcTypeName: text, editAllowName: text, travelStationName: text, frequencyName: text, metroTypeName: text,
  effectiveFrom: day, effectiveTo: day, $: B, divisionCode: text, divisionName: text, limitAmountOld: decimal,
  lplusOneEditAllowed: boolean, overlimitAmount: boolean,
}) {}

export class ExpenseCostDetailsExt
  extends record('zentro.sfa.expense.data.ExpenseCostDetailsExt', {}, {}, ExpenseCostDetails) {}

/** A role's travel allowance. */
export class ExpenseTAParameter extends record('zentro.sfa.expense.data.ExpenseTAParameter', {
  divisionCode: text, divisionName: text, id: text, roleCode: text, travelStation: text, amountPerKM: decimal,
  roleName: text, travelStationName: text, amountPerKmAfterLimit: decimal, kmLimitForMaximumAllowence: integer,
  EffectiveFrom: day, EffectiveTo: day, $: B, additionalAllowanceByCompany: double,
  additionalAllowanceByEmployee: double,
}) {}

export class ExpenseHeaders extends record('zentro.sfa.expense.data.ExpenseHeaders', {
  orderby: integer, expenseCode: text, station: text, expenseName: text, expenseShortName: text, expenseDesc: text,
  frequency: text, effectiveFrom: day, effectiveTo: day, $: B, lplusOneEditAllowed: boolean, editAllowName: text,
  overlimitAmount: boolean, limitAmount: decimal,
}) {}

export class HQDistanceMappingdata extends record('zentro.sfa.expense.data.data.HQDistanceMappingdata', {
  id: text, hqcode: text, groupcode: text, distance: decimal, startdate: day, enddate: day, $: C, rolecode: text,
}) {}

export class ExpenseApproval extends record('zentro.sfa.expense.data.ExpenseApproval', {
  id: integer, submittedOn: day, approvedOn: day, claimBatchID: text, employeeCode: text, reportTo: text,
  approvedBy: text, status: text, remarks: text, claimDate: day, appprovedDate: day, clientCreatedOn: date,
  clientLastModifiedOn: date,
}) {}

export class ExpenseClaimsHOData extends record('zentro.sfa.expense.data.ExpenseClaimsHOData', {
  id: bigInteger, employeeCode: text, claimbatchId: text, expenseCode: text, expenseAmount: decimal,
  expenseShortName: text, hoStatus: text, hoCode: text, approvedOn: day, remarks: text,
}) {}

export class ExpenseAmountChangeHistory extends record('zentro.sfa.expense.data.ExpenseAmountChangeHistory', {
  approvalType: text, id: bigInteger, claimbatchId: text, expenseCode: text, oldAmount: decimal, newAmount: decimal,
  difference: decimal, changedBy: text, expenseDate: day, changedOn: day, $: B, changeMode: text, screenType: text,
}) {}

const changeModeAnyCase = (source: string): string => source.replace(/(^|;)changeMode=/gi, '$1changeMode=')

export class ExpeneMonthlyGridData extends record('zentro.sfa.expense.data.ExpeneMonthlyGridData', {
  changeMode: text, claimDateString: text, stationChar: text, claimBatchID: text, claimID: text, itemID: text,
  expenseCode: text, expenseShortDesc: text, fromPlace: text, toPlace: text, modeOfTravel: text, station: text,
  noOfCustomer: text, noOfChemist: text, remarks: text, entityID: text, createdBy: text, lastModifiedBy: text,
  claimDate: day, approvedOn: day, expenseAmount: decimal, dailySummaryAmount: decimal, montlySummaryAmount: decimal,
  totalAmount: decimal, lPlusOneApprovedAmount: decimal, hoApprovedAmount: decimal,
  extraAmount2: { ...decimal, rpc: 'sumB' }, hoCode: text, extraAmount1: { ...decimal, rpc: 'sumA' },
  versionNo: integer, createdOn: date, extraDate: { ...day, rpc: 'valueA' }, $: 'lastModifiedOn verifiedOn verifiedBy',
  hq: text, role: text, reportStatus: text, divisionName: text, empName: text, empCode: text, hoStatus: text,
  divisionCode: text, stateCode: text, stateName: text, monthAndYear: text, id: long, stationNames: text,
  plannedStationNames: text, actualStationNames: text, typeOfWork: text, extraAmount3: { ...decimal, rpc: 'sumC' },
  da: decimal, totalDistance: decimal, extraText: { ...text, rpc: 'trip' }, oneWayORTwoWayDisdanceNameField: text,
  lplusOne: text, lplusTwo: text, roundTrip: text, ratePerDay: decimal, remarksForL1: text, remarksForL2: text,
  otherExpenses: text, otherExpensesAmount: decimal, travelWay: integer,
  roundTripFlag: { ...boolean, rpc: 'travelTrip' }, documentView: text, extraNote: { ...text, rpc: 'valueB' },
  extraCount: rpcOnly({ ...integer, rpc: 'number' }),
}, { enhanced: false }) {
  override setKeyValue(source: string): void {
    super.setKeyValue(changeModeAnyCase(source))
  }
}

export class ExpenseMonthMapData extends record('zentro.sfa.expense.data.ExpenseMonthMapData', {
  plannedStationNames: text, actualStationNames: text, typeOfWork: text, changeMode: text, employeecode: text,
  claimID: text, claimBatchID: text, itemid: text, expensecode: text, expenseshortname: text, fromPlace: text,
  toPlace: text, modeOfTravel: text, station: text, noOfCustomer: text, noOfChemist: text, remarks: text,
  entityID: text, createdBy: text, lastModifiedBy: text, masterVersionNo: integer, claimdate: day,
  expenseamount: decimal, createdOn: date, extraDate: { ...day, rpc: 'valueA' },
  $: 'versionNo lastModifiedOn verifiedOn verifiedBy', extraText: { ...text, rpc: 'trip' },
  oneWayORTwoWayDisdanceNameField: text, totalDistance: decimal, roundTrip: text, remarksForL1: text,
  remarksForL2: text, frequency: text, calctype: text, travelWay: integer,
  roundTripFlag: { ...boolean, rpc: 'travelTrip' }, documentView: text, extraNote: { ...text, rpc: 'valueB' },
}, { enhanced: false }) {
  override setKeyValue(source: string): void {
    super.setKeyValue(changeModeAnyCase(source))
  }
}
