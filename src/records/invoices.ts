// biome-ignore-all format: one class, a few lines
import {
  B, type BusinessData, bigInteger, boolean, day, decimal, integer, listOf, record, recordOf, rpcOnly, text,
} from '../framework/record.ts'

export class InvoiceMaster extends record('zentro.erp.sales.data.InvoiceMaster', {
  invoiceItemList: rpcOnly({ ...listOf<InvoiceItem>(), rpc: 'InvoiceItemList' }), additionalDiscount: decimal,
  address: text, discountRate: decimal, discountValue: decimal, endDate: day, generatedBy: text,
  generatedOn: rpcOnly(day), id: rpcOnly(text), invoiceDate: day, invoiceMaster: rpcOnly(recordOf()),
  invoiceNumber: text, invoiceSequenceNumber: text, invoiceStatus: text, lplusOne: text, lplusTwo: text,
  orderValue: decimal, partyCode: text, partyName: text, partyType: text, quantity: integer, saleOrderDate: day,
  saleOrderId: text, saleOrderValue: decimal, salesExecutive: text, schemeName: text, select: boolean, startDate: day,
  state: text, invoiceSchemeCode: { ...text, rpc: 'subSchemeCode' }, taxDetailList: rpcOnly(listOf<BusinessData>()),
  tinNumber: text, totalAmount: decimal, totalDiscount: decimal, totalQuantity: bigInteger, totalSchemeValue: decimal,
  totalTaxValue: decimal, amountPaid: { ...decimal, rpc: 'totalValuePaid' }, totalValueWithTax: decimal,
}, { baseDates: 'text' }) {
  /** A sale order date from the text stands in the typed field alone. */
  override setKeyValue(source: string): void {
    const entry = this.getPropertyValue('saleOrderDate')
    try {
      super.setKeyValue(source)
    } finally {
      this.setPropertyValue('saleOrderDate', entry)
    }
  }
}

export class InvoiceItem extends record('zentro.erp.sales.data.InvoiceItem', {
  additionalDiscount: decimal, availableQuantity: bigInteger, barCode: text, batchNumber: text, cgst: decimal,
  cgstAmount: decimal, color: text, discountRate: decimal, discountValue: decimal,
  draftQuantity: { ...bigInteger, textKey: 'draftquantity' }, employeeCode: text, freeBarCode: text,
  freeProductCode: text, freeQuantity: bigInteger, igst: decimal, igstAmount: decimal, invoiceDate: day,
  invoiceItem: rpcOnly(recordOf()), invoiceNumber: text, invoiceQuantity: bigInteger, itemid: text, lplusOne: text,
  lplusTwo: text, mrp: decimal, orderValue: decimal, orderValueWithOutDiscount: decimal, partyCode: text,
  priceToRetailer: decimal, productCode: text, productName: text, productgroupname: text, providedFreeQty: bigInteger,
  quantity: bigInteger, sacCode: text, saleOrderQuantity: bigInteger, saleOrderValue: decimal, schemeId: text,
  sgst: decimal, sgstAmount: decimal, size: text, startDate: day, stockUnit: text,
  invoiceSchemeCode: { ...text, rpc: 'subSchemeCode', textKey: 'invoiceSchemeId' }, taxDetails: text,
  taxPercentage: decimal, taxValue: decimal, invoiceSchemeName: { ...text, rpc: 'toSchemeName' },
  schemeValue: { ...decimal, rpc: 'toSchemeValue' }, totalOrderValue: decimal,
  amountPaid: { ...decimal, rpc: 'totalPaid' },
}, {
  unstored: 'additionalDiscount availableQuantity color draftQuantity employeeCode invoiceDate invoiceQuantity '
    + 'lplusOne lplusTwo mrp orderValueWithOutDiscount partyCode productName productgroupname sacCode '
    + 'saleOrderQuantity saleOrderValue size startDate schemeValue amountPaid',
}) {}

export class InvoicePayment extends record('zentro.erp.sales.data.InvoicePayment', {
  address: text, aging: integer, bankName: text, branch: text, chequeDate: day, chequeNumber: text, cityCode: text,
  cityName: text, dueAmount: decimal, employeename: text, fileName: text, filePath: text, hqname: text,
  invoiceAmt: decimal, invoiceDate: day, invoiceItemId: text, invoiceNumber: text, invoiceStatus: text,
  locationCode: text, locationName: text, lplusoneName: text, lplustwoName: text, paidAmount: decimal, partyCode: text,
  partyName: text, partyType: text, paymentDate: day, paymentId: text, paymentMethod: text, paymentStatus: boolean,
  productCode: text, productName: text, quantity: bigInteger, referenceNumber: text, remarks: text, stateCode: text,
  stateName: text, stockistCode: text, stockistName: text, superStockistName: text, totalOrderValue: decimal,
}) {}

export class InvoiceBatchItem extends record('zentro.erp.sales.data.InvoiceBatchItem', {
  lotItemId: text, itemId: text, invoiceNumber: text, batchNo: text, quantity: bigInteger, stockUnit: text,
  itemType: text, $: B, storeLocation: text, expiryDate: day, availableQuantity: bigInteger,
  productCode: rpcOnly(text),
}) {}

export class InvoiceStatus extends record('zentro.erp.sales.data.InvoiceStatus', {
  statusId: text, balanceAmt: decimal, totalPaidAmt: decimal, invoiceNumber: text, status: text, paymentStatus: text,
  deliveryStatus: text, dueDate: day, saleOrderId: text,
}, { dates: 'text' }) {}

export class InvoiceSequence extends record('zentro.erp.sales.data.InvoiceSequence', {
  partyCode: text, type: text, sequence: bigInteger, sequencePartyName: text, logStatus: text,
  $: 'verifiedOn lastModifiedOn lastModifiedBy entityID versionNo createdOn verifiedBy', yearSequence: integer,
}, { baseDates: 'text', readsBase: false }) {}
