// biome-ignore-all format: one class, a few lines
import { B, boolean, C, day, decimal, double, integer, listOf, record, rpcOnly, text } from '../framework/record.ts'

const statementLine = {
  achivement: decimal, actualAvailableQty: decimal, changedByCode: text, changedByName: text, checkBox: boolean,
  closingQuantity: integer, closingValue: decimal, divisionCode: text, divisionName: text, endDate: day,
  endMonth: text, endYear: integer, fileName: text, fileType: text, hqCode: text, hqName: text, id: text,
  maxClosingQuantity: integer, maxClosingValue: decimal, maxReceipts: integer, maxReceiptsValue: decimal,
  maxSalesQuantity: integer, maxSalesValue: decimal, maxTargetValue: decimal, maxTrgetQty: integer, month: text,
  oldClosingQuantity: integer, oldOpeningQuantity: integer, oldReceipts: integer, oldReturnQuantity: integer,
  oldSalesQuantity: integer, openingQuantity: integer, partyCode: text, partyName: text, partyType: text,
  price: decimal, primaryReceiptsQty: decimal, productCode: text, productName: text, receipts: integer,
  receiptsFromSuperStockist: decimal, receiptsValue: decimal, refId: text, returnQuantity: integer,
  returnValue: decimal, salesQuantity: integer, salesValue: decimal, scannedName: text, scannedNamePercentage: double,
  startDate: day, stateCode: text, stateName: text, extraValueA: { ...decimal, rpc: 'stockValue' }, targetQty: integer,
  targetValue: decimal, extraQtyA: { ...integer, rpc: 'totalQuantity' }, extraValueB: { ...decimal, rpc: 'totalValue' },
  year: integer,
}

export class SecondarySales extends record('zentro.erp.sales.data.SecondarySales', {
  ...statementLine, accountManagerCode: text, empCode: text, empName: text, freeQty: integer,
  itemList: rpcOnly(listOf()), $: '',
}, { readsBase: false }) {}

export class SecondarySalesWeekly extends record('zentro.erp.sales.data.SecondarySalesWeekly', {
  ...statementLine, week: integer, $: '',
}, { readsBase: false }) {}

const statementHeader = {
  month: text, partyCode: text, partyName: text, partyType: text, providerCode: text, providerName: text, fileId: text,
  status: text, providedDate: day, $: B, extraTextA: { ...text, rpc: 'statusText' }, divisionCode: text, remarks: text,
  approvedOn: day, reporting: text, id: text, hqName: text, stateName: text, divisionName: text, year: integer,
  hqCode: text, endDate: day, accountManagerCode: text,
}

export class SecondarySalesMaster extends record('zentro.erp.sales.data.SecondarySalesMaster', {
  ...statementHeader, mgrApprovalReq: boolean, adminApprovalReq: boolean,
}) {}

export class SecondarySalesWeeklyMaster extends record('zentro.erp.sales.data.SecondarySalesWeeklyMaster', {
  ...statementHeader, week: integer,
}) {}

const lineChange = {
  id: text, seqId: text, partyCode: text, employeeCode: text, salesQty: integer, oldSalesQty: integer,
  closingQty: integer, oldClosingQty: integer, returnQty: integer, oldReturnQty: integer, receiptsQty: integer,
  oldReceiptsQty: integer, openingQty: integer, oldOpeningQty: integer, $: C,
}

export class SecondarySalesChangedDetails
  extends record('zentro.erp.sales.data.SecondarySalesChangedDetails', lineChange, { dates: 'text' }) {}

export class SecondarySalesWeeklyChangedDetails
  extends record('zentro.erp.sales.data.SecondarySalesWeeklyChangedDetails', lineChange, { dates: 'text' }) {}

const lineHistory = {
  productCode: text, partyCode: text, partyType: text, closingQuantity: integer, salesQuantity: integer, fileName: text,
  fileType: text, id: text, changedByCode: text, changedByName: text, price: decimal, closingValue: decimal,
  salesValue: decimal, openingQuantity: integer, productName: text, receipts: integer, refId: text, partyName: text,
  divisionCode: text, returnQuantity: integer, returnValue: decimal, divisionName: text, $: '',
}

export class SecondarySalesHistoryMaintains
  extends record('zentro.erp.sales.data.SecondarySalesHistoryMaintains', lineHistory, { readsBase: false }) {}

export class SecondarySalesWeeklyHistoryMaintains
  extends record('zentro.erp.sales.data.SecondarySalesWeeklyHistoryMaintains', lineHistory, { readsBase: false }) {}

const billLine = { billDoc: text, select: boolean, id: text, remarks: text, billItem: text, $: '' }

export class SecondarySalesInvoiceData extends record('zentro.erp.sales.data.SecondarySalesInvoiceData', billLine, {
  readsBase: false,
}) {}

export class SecondarySalesWeeklyInvoiceData
  extends record('zentro.erp.sales.data.SecondarySalesWeeklyInvoiceData', billLine, { readsBase: false }) {}

const statementFile = { fileId: text, filePath: text, fileType: text, fileName: text }

export class SecondarySalesFileDetails
  extends record('zentro.erp.sales.data.SecondarySalesFileDetails', statementFile) {}

export class SecondarySalesWeeklyFileDetails
  extends record('zentro.erp.sales.data.SecondarySalesWeeklyFileDetails', statementFile) {}

export class SecondarySalesRejectionCount extends record('zentro.erp.sales.data.SecondarySalesRejectionCount', {
  id: text, refId: text, rejectedBy: text, remarks: text, rejecetedOn: day,
}) {}

export class SchemeClaimData extends record('zentro.erp.sales.data.SchemeClaimData', {
  id: text, partyCode: text, dealerCode: text, productCode: text, schemeId: text, invoiceNumber: text,
  orderValue: decimal, claimValue: decimal, state: text, country: text, processYear: text, processDate: day, $: B,
  schemeMapId: text, schemeType: text, discountRate: decimal, freeProductCode: text, freeProductQuantity: integer,
  priceToCustomer: decimal, totalQuantity: integer, amountFrom: decimal, amountTo: decimal, productRangeFrom: integer,
  productRangeTo: integer,
}) {}
