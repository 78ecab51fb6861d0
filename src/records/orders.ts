// biome-ignore-all format: one class, a few lines
import { bigInteger, boolean, day, decimal, integer, record, text } from '../framework/record.ts'

export class PurchaseOrderMaster extends record('zentro.erp.sales.data.PurchaseOrderMaster', {
  accountManagerCode: text, approvarName: text, approverCode: text, ApproverId: { ...text, rpc: 'approverId' },
  approverStatus: text, barCode: text, color: text, contactpersoncode: text, dealerCode: text, dealerName: text,
  declineCode: text, declineReason: text, deliveryStatus: text, discountRate: decimal, discountValue: decimal,
  employeeName: text, eventId: text, fromDate: day, hierarchyLevel: text, invoiceDate: day, invoiceNumber: text,
  invoiceQuantity: integer, invoiceStatus: text, InvoiceValue: { ...decimal, rpc: 'invoiceValue' },
  lastThreeMonth: text, locationRemarks: text, lplusOne: text, lplusTwo: text, mrp: decimal, orderDate: day,
  orderId: text, orderQuantity: integer, orderStatus: text, orderStatusCode: text, orderValue: decimal,
  orderValueWithOutDiscount: decimal, partyCode: text, partyName: text, partyType: text, partyTypeName: text,
  paymentMode: text, productCode: text, productName: text, remarks: text, saleOrderHandQuantity: integer, size: text,
  stockistName: text, invoiceSchemeId: { ...text, rpc: 'subSchemeId' }, superStockistName: text, toDate: day,
  totalOrderValue: decimal, totalQuantity: integer, totalTaxValue: decimal,
}, {
  unstored: 'approvarName approverCode ApproverId approverStatus barCode color dealerName declineCode '
    + 'declineReason deliveryStatus employeeName fromDate hierarchyLevel invoiceDate invoiceNumber '
    + 'invoiceQuantity invoiceStatus InvoiceValue lastThreeMonth lplusOne lplusTwo mrp orderQuantity '
    + 'orderStatusCode orderValueWithOutDiscount partyName partyTypeName productCode productName remarks '
    + 'saleOrderHandQuantity size stockistName superStockistName toDate',
}) {}

export class PurchaseOrderMasterExt
  extends record('zentro.erp.sales.data.PurchaseOrderMasterExt', {}, {}, PurchaseOrderMaster) {}

export class PurchaseOrderItem extends record('zentro.erp.sales.data.PurchaseOrderItem', {
  Enddate: day, Startdate: day, actualScheme: boolean, additionalDiscount: text, availableQuantity: bigInteger,
  barCode: text, color: text, declineCode: text, declineReason: text, deliveryStatus: text, discountRate: decimal,
  discountValue: decimal, freeBarCode: text, freeItemType: text, freeProductCode: text, freeQuantity: integer,
  freeQuantityData: integer, itemId: text, mrp: decimal, netValue: decimal, orderId: text, orderStatus: text,
  orderValue: decimal, orderValueWithOutDiscount: decimal, ownDiscountPercentage: decimal, ownDiscountValue: decimal,
  ownFreeBarCode: text, ownFreeCount: integer, ownFreeProductCode: text, ownScheme: boolean, partyCode: text,
  price: decimal, productCode: text, productName: text, quantity: integer, remarks: text, size: text, statusCode: text,
  subSchemeId: text, taxPercentage: decimal, taxValue: decimal,
}, {
  unstored: 'Enddate Startdate availableQuantity declineCode declineReason deliveryStatus freeQuantityData mrp '
    + 'orderStatus orderValueWithOutDiscount partyCode remarks statusCode',
}) {
  /** Reads this one key in any letter case. */
  override setKeyValue(source: string): void {
    super.setKeyValue(source.replace(/(^|;)ownFreeCount=/gi, '$1ownFreeCount='))
  }
}

export class PurchaseOrderConfirmationFileDetails
  extends record('zentro.erp.sales.data.PurchaseOrderConfirmationFileDetails', {
  fileId: text, orderId: text, eventId: text, partyType: text, partyCode: text, accountManagerCode: text,
  filePath: text, fileName: text, fileType: text, otp: text, orderDate: day,
}, { baseDates: 'text' }) {}
