// biome-ignore-all format: one class, a few lines
import { B, boolean, C, date, day, integer, record, rpcOnly, text, unstored } from '../framework/record.ts'

export class ItemTransaction extends record('zentro.erp.mm.data.ItemTransaction', {
  id: text, eventid: text, divisioncode: text, employeecode: text, customercode: text, itemcode: text, issuedate: day,
  issuequantity: integer, oldPlannedQuantity: integer, status: text, itemName: text, itemTypeCode: text,
  availableQuantity: integer, itemDispatchId: text, plannedquantity: integer, statecode: text, roleid: text,
  dispatchdate: day, batchdate: day, allocationquantity: integer, dispatchquantity: integer, balancequantity: integer,
  noofdoctors: text, duration: text, itemTransactionExtraText: { ...text, rpc: 'value' }, frommonth: integer,
  tomonth: integer, dispatchStatus: text, receiveddate: day, receivedquantity: integer, damagedquantity: integer,
  receivedstatus: text, productCode: text, productName: text, clientCreatedOn: unstored(date),
  clientLastModifiedOn: unstored(date), no: unstored(integer), year: unstored(integer), planedDate: unstored(day),
  callType: unstored(text), itemTransactionExtraNumber: rpcOnly({ ...integer, rpc: 'itemnumber' }),
}) {}

export class ItemTransactionExt extends record('zentro.erp.mm.data.ItemTransactionExt', {}, {}, ItemTransaction) {}

export class ItemMaster extends record('zentro.erp.mm.data.ItemMaster', {
  itemName: text, divisionCode: text, productCode: text, itemTypeCode: text, itemCode: text, itemTypeName: text,
  divisionName: text, productName: text, startDate: day, endDate: day, $: B, parentCode: text,
}) {}

export class ItemMasterDispatch extends record('zentro.erp.mm.data.ItemMasterDispatch', {
  itemDispatchId: text, divsionCode: text, stateCode: text, roleId: text, itemCode: text, itemTypeCode: text,
  batchId: text, dispatchDate: day, batchDate: day, allocationQuantity: integer, dispatchQuantity: integer,
  balanceQuantity: integer, noOfDoctors: text, employeeId: text, employeeName: text, duration: text,
  itemExtraText: { ...text, rpc: 'valueB' }, fromMonth: integer, toMonth: integer, year: integer, status: text,
  receivedDate: day, receivedQuantity: integer, damagedQuantity: integer, receivedStatus: text,
  availableQuantity: integer, remarks: text, clientCreatedOn: date, clientLastModifiedOn: date, lrNumber: text,
  recLrNumber: text, invoiceNo: text, cycleNo: text, accountManagerCode: text, refId: text,
  extraCode: { ...text, rpc: 'valueD' }, otherQuantity: { ...integer, rpc: 'valueC' }, cancelQuantity: integer,
  productCode: unstored(text), fileName: unstored(text), stateName: unstored(text), itemName: unstored(text),
  roleName: unstored(text), issueQuantity: unstored(integer), extraQuantity: unstored({ ...integer, rpc: 'valueA' }),
  checkbox: unstored(boolean),
}) {}

export class ItemMasterDispatchExt extends record('zentro.erp.mm.data.ItemMasterDispatchExt', {}, {
  stored: 'itemName productCode',
}, ItemMasterDispatch) {}

export class ItemMasterTransferandCancel extends record('zentro.erp.mm.data.ItemMasterTransferandCancel', {
  id: text, itemCode: text, fromEmployee: text, toEmployee: text, dispatchQuantity: integer, assignedBy: text,
  lrNumber: text, invoiceNumber: text, status: text, remarks: text, dispatchDate: day, $: C, checkbox: boolean,
}, { rpc: 'checkbox' }) {}

export class ItemMasterAllocation extends record('zentro.erp.mm.data.ItemMasterAllocation', {
  itemAllocationId: text, divsionCode: text, stateCode: text, roleId: text, itemCode: text, itemTypeCode: text,
  batchId: text, allocationQuantity: text, noOfDoctors: text, employeeId: text, employeeName: text, duration: text,
  itemExtraText: { ...text, rpc: 'valueB' }, status: text, fileName: text, filePath: text, fileFormat: text,
  itemName: text, stateName: text, roleName: text, allocationDate: day, batchDate: day,
  allocationExtraText: { ...text, rpc: 'valueC' }, enbleFieCells: boolean, fileId: text,
}) {}

export class ItemMasterCycleTransactionDetails extends record('zentro.erp.mm.data.ItemMasterCycleTransactionDetails', {
  id: text, itemCode: text, accountManagerCode: text, cycleNo: text, dispatchId: text, dispatchQty: integer,
  dispatchDate: day, receivedDate: day, receivedQuantity: integer, remarks: text, lrNumber: text, recLrnumber: text,
  invoiceNo: text, status: text, clientCreatedOn: date, clientLastModifiedOn: date, damageQuantity: integer,
  batchid: text, employeename: text, employeeid: text, statecode: text, roleid: text, divsioncode: text, year: integer,
  uploadstatus: text, fileId: text, excelremarks: text, itemtypecode: text, itemName: unstored(text),
  checkbox: unstored(boolean),
}) {}

export class ItemMasterCycleTransactionDetailsUpload
  extends record('zentro.erp.mm.data.ItemMasterCycleTransactionDetailsUpload', {
  id: text, itemcode: text, accountmanagerCode: text, cycleNo: text, itemDispatchId: text, dispatchQuantity: integer,
  dispatchDate: day, receivedDate: day, receivedQuantity: integer, remarks: text, lrNumber: text, reclrNumber: text,
  invoiceNo: text, status: text, damageQuantity: integer, batchId: text, employeeName: text, employeeId: text,
  stateCode: text, roleId: text, itemName: text, divsionCode: text, year: integer, uploadStatus: text, fileId: text,
  excelRemarks: text, itemTypeCode: text,
}, { dates: 'text' }) {}
