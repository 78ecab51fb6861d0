// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, date, day, decimal, fieldOnly, integer, record, text } from '../framework/record.ts'

export class CustomerWiseSales extends record('zentro.sfa.common.data.CustomerWiseSales', {
  id: text, productCode: text, customerCode: text, stockistCode: text, salesQuantity: bigInteger, assignBy: text,
  startDate: day, $: B, status: text, productName: text, employeeCode: text,
}, { dates: 'text' }) {}

export class EmployeeWiseSales extends record('zentro.sfa.common.data.EmployeeWiseSales', {
  id: text, hqCode: text, productCode: text, employeeCode: text, salesQuantity: bigInteger, startDate: day,
  assignBy: text, stockistCode: text, diffvalue: bigInteger, totalSalesQuantity: bigInteger, $: B, status: text,
  stockistName: text, employeeName: text, divisionID: text, divisionName: text, hqName: text, remarks: text,
}, { baseDates: 'text' }) {}

export class EmployeeWiseSalesChangedDetails extends record('zentro.sfa.common.data.EmployeeWiseSalesChangedDetails', {
  refid: text, id: text, hqCode: text, productCode: text, employeeCode: text, stockistCode: text,
  oldSalesQuantity: bigInteger, salesQuantity: bigInteger, assignBy: text, $: C,
}) {}

export class EmployeeWiseSalesFileDetails extends record('zentro.sfa.common.data.EmployeeWiseSalesFileDetails', {
  id: text, hqCode: text, employeeCode: text, stockistCode: text, filePath: text, fileName: text,
  accountManagerCode: text, $: C, startDate: day,
}) {}

export class SAPPrimarySalesData extends record('zentro.sfa.common.data.SAPPrimarySalesData', {
  id: text, invNo: text, custCode: integer, productId: integer, priQty: decimal, priValue: decimal, systemText: text,
  status: text, invDt: day, systemDate: date,
}) {}

export class SAPStockistMasterData extends record('zentro.sfa.common.data.SAPStockistMasterData', {
  id: text, hqCode: text, custCode: integer, custName: text, firmName: text, address: text, mobile: text,
  systemText: text, status: text, systemDate: date,
}) {}

export class SalesInPfs extends record('zentro.sfa.common.data.SalesInPfs', {
  id: text, hospitalCode: text, hospitalName: text, rate: decimal, potential: integer, base: integer, startDate: day,
  productCode: text, productName: text, quantity: integer, accountManagerCode: text, accountManagerName: text,
  salesMonth: day,
}, { dates: 'text' }) {}

export class StockistTransferSalesDetails extends record('zentro.sfa.common.data.StockistTransferSalesDetails', {
  id: text, fromStockist: text, toStockist: text, transferDate: day,
}, { dates: 'text' }) {}

const results = {
  employeecode: text, roleid: text, divisioncode: text, territorycode: text, hqcode: text, hqname: text,
  salesqty: bigInteger, salesvalue: decimal, targetqty: bigInteger, targetvalue: decimal, totalqty: bigInteger,
  coresalesqty: bigInteger, coresalesvalue: decimal, coretargetvalue: decimal, coretargetqty: bigInteger,
  value: decimal, ispercentageforproductgroup: boolean, ispercentage: boolean, brandincentive: decimal,
  incentive: decimal, formonth: day, noofreporties: integer, noofreportiesach: integer, totalincentive: decimal,
  actincentive: decimal,
}
const allCore = {
  allcoresalesqty: bigInteger, allcoresalesvalue: decimal, allcoretargetvalue: decimal, allcoretargetqty: bigInteger,
  coreproductsinsales: text, allcoreproductsinsales: text, coretargetproductsintarget: text,
  allcoretargetproductsintarget: text,
}

export class IncentiveData extends record('zentro.sfa.common.data.IncentiveData', {
  id: text, ...results, period: text, type: text, ...allCore, masterid: text, uniqueid: text, mappid: text,
  brandcode: text,
}) {}

export class IncentiveDetails extends record('zentro.sfa.common.data.IncentiveDetails', {
  ...results, id: { ...text, text: 'write' }, ...allCore, brandcode: text,
}) {}

const pcpm = {
  divisionName: text, divisionCode: text, stateName: text, stateCode: text, territoryCode: text, territoryName: text,
  month: integer, salesQuantity: bigInteger, salesValue: decimal, PrimaryQty: bigInteger, PrimaryValue: decimal,
  noofperson: integer, year: integer, pcpm: decimal, id: text, $: B,
}

export class PcpmData extends record('zentro.sfa.common.data.PcpmData', {
  ...pcpm, ppcpm: decimal, spcpm: decimal, startDate: day, endDate: day, q1: fieldOnly(text), q2: fieldOnly(text),
  q3: fieldOnly(text), q4: fieldOnly(text),
}, { unstored: 'territoryName q1 q2 q3 q4' }) {}

export class PcpmDetails extends record('zentro.sfa.common.data.PcpmDetails', {
  ...pcpm, productCode: text, productName: text, ppcpm: decimal, spcpm: decimal,
}, { unstored: 'territoryName' }) {}
