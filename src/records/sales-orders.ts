// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, day, decimal, integer, record, rpcOnly, text } from '../framework/record.ts'

export class SalesOrderMaster extends record('zentro.erp.sales.data.SalesOrderMaster', {
  orderId: text, eventId: text, partyType: text, partyTypeName: text, discountRate: decimal, discountValue: decimal,
  totalTaxValue: decimal, orderValue: decimal, invoiceSchemeCode: { ...text, rpc: 'schemeCode' }, partyCode: text,
  partyName: text, totalOrderValue: decimal, dealerCode: text, paymentMode: text, orderDate: day, orderStatus: text,
  $: B, fromDate: day, toDate: day, remarks: text, declineReason: text, declineCode: text, totalQuantity: integer,
  orderStatusCode: { ...text, text: 'read' },
}) {}

export class SalesOrderMasterExt
  extends record('zentro.erp.sales.data.SalesOrderMasterExt', {}, {}, SalesOrderMaster) {}

export class SalesOrderItem extends record('zentro.erp.sales.data.SalesOrderItem', {
  itemId: text, orderId: text, productCode: text, productName: text, price: decimal, taxPercentage: decimal,
  barCode: text, quantity: integer, subSchemeId: text, freeProductCode: text, freeQuantity: integer,
  discountRate: decimal, discountValue: decimal, orderValue: decimal, netValue: decimal, deliveryStatus: text,
  freeItemType: text, $: B, remarks: text, declineReason: text, declineCode: text, orderStatus: text, statusCode: text,
  reservedText: rpcOnly({ ...text, rpc: 'extraText' }),
}) {}

export class SaleOrderStatus extends record('zentro.erp.sales.data.SaleOrderStatus', {
  id: text, purchaseOrderId: text, saleOrderStatus: text, saleOrderId: text, status: text, reason: text,
  reasonDescription: text, invoiceStatus: text, processDate: day,
}, { dates: 'text' }) {}

export class InvoiceGenerationData extends record('zentro.erp.sales.data.InvoiceGenerationData', {
  achievement: decimal, ageingDays: text, agingDays: integer, availlableQuantity: integer, changedOrderValue: decimal,
  changedQuantity: integer, checkBox: boolean, color: text, dealerCode: text, dealerName: text, deliveryStatus: text,
  eventId: text, invoiceNumber: text, invoiceQuantity: integer, invoiceStatus: text, lotAvailQty: integer,
  lotContributionQty: integer, lotNo: text, lplusOne: text, lplusTwo: text, margin: decimal, mrp: decimal,
  newOrderValue: decimal, orderDate: day, orderDateFrom: day, orderDateTo: day, orderId: text,
  orderQuantity: integer, orderStatus: text, orderTakenBy: text, orderValueFrom: decimal, orderValueTo: decimal,
  partyAddress: text, partyCode: text, partyName: text, partyType: text, productCode: text, productName: text,
  productOrderValue: decimal, ptr: decimal, sacCode: text, saleOrderQuantity: integer, salesEmployee: text,
  schemeName: text, size: text, status: text, subSchemeCode: text, superStockistCode: text, target: decimal,
  taxDetails: text, taxGroupId: text, taxValue: decimal, totalOrderValue: decimal,
  totalOrderQuantity: { ...bigInteger, rpc: 'totalQuantity' }, totalNetValue: { ...decimal, rpc: 'totalValue' },
  userType: text,
}, {
  enhanced: false,
  unstored: 'ageingDays dealerName invoiceNumber invoiceQuantity lplusOne lplusTwo margin orderStatus '
    + 'saleOrderQuantity salesEmployee schemeName status subSchemeCode superStockistCode '
    + 'totalOrderQuantity totalNetValue userType',
}) {}

export class ProductWiseSalesData extends record('zentro.erp.sales.data.ProductWiseSalesData', {
  empName: text, empCode: text, empRole: text, productName: text, quantity: integer, billNo: text, productCode: text,
  barCode: text, color: text, size: text, netValue: decimal, invoiceDate: day, invoiceQuantity: integer, mrp: decimal,
  category: text, productCategory: text, productSubCategory: text, lplusOne: text, lplusTwo: text, orderId: text,
  orderDate: day, dealerName: text, ptr: decimal, ptd: decimal, invoiceNumber: text, discount: decimal,
  stockistCode: { ...text, text: 'read' }, stockistName: { ...text, text: 'read' }, $: '',
}, { enhanced: false, readsBase: false }) {}

export class SalesDeleteLogData extends record('zentro.erp.sales.data.SalesDeleteLogData', {
  id: text, type: text, month: text, year: text, totalRecords: bigInteger, remarks: text,
}) {}
