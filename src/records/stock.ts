// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, day, decimal, integer, record, text } from '../framework/record.ts'

export class InventoryStockMaster extends record('zentro.erp.sales.data.InventoryStockMaster', {
  referenceId: text, saveType: text, userType: text, partyCode: text, partyType: text, invoiceNumber: text,
  stockDate: day,
}, { dates: 'text' }) {}

export class InventoryStockItem extends record('zentro.erp.sales.data.InventoryStockItem', {
  color: text, size: text, storeLocation: text, barCode: text, invoiceNumber: text, stockDate: day, fileName: text,
  referenceId: text, productCode: text, productName: text, partyCode: text, partyName: text, partyType: text,
  receivedQuantity: bigInteger, availableQuantity: bigInteger, batchNumber: text, expiryDate: day,
}, { dates: 'text' }) {}

export class InventoryTransferHistory extends record('zentro.erp.sales.data.InventoryTransferHistory', {
  id: text, lotItemId: text, itemId: text, invoiceNumber: text, batchNo: text, quantity: bigInteger,
  transferQuantity: bigInteger, stockUnit: text, storeLocation: text, availableQuantity: bigInteger, itemType: text,
  availableQtyfterTxn: bigInteger, productCode: text, barCode: text, expiryDate: day, transferDate: day, $: B,
  partyCode: text, transactionType: text,
}) {}

export class ReplishmentMaster extends record('zentro.erp.sales.data.ReplishmentMaster', {
  replishmentId: text, ApproverId: { ...text, rpc: 'approverId' }, fileName: text, hierarchyLevel: text,
  approverCode: text, approverStatus: text, approvarName: text, stockistCode: text, stockistName: text, barCode: text,
  color: text, partyCode: text, size: text, status: text, productCode: text, productName: text, minQuantity: bigInteger,
  maxQuantity: bigInteger, reOrderQuantity: bigInteger, reOrderLevel: bigInteger, partyType: text, startDate: day,
  endDate: day,
}) {}

export class ReplishmentReportData extends record('zentro.erp.sales.data.ReplishmentReportData', {
  productCode: text, productName: text, availableQuantity: bigInteger, minQuantity: bigInteger, maxQuantity: bigInteger,
  reorderQuantity: bigInteger, reOrderLevel: bigInteger, requireReorder: boolean, mrp: decimal,
  priceToRetailer: decimal, orderQuantity: integer, orderValue: decimal, $: B, partyType: text,
  saleOrderQuantity: bigInteger, discountRate: decimal, discountValue: decimal, taxValue: decimal,
  taxPercentage: decimal, totalOrderValue: decimal, color: text, size: text, barCode: text,
}, { enhanced: false }) {}
