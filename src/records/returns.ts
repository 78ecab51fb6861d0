// biome-ignore-all format: one class, a few lines
import { B, bigInteger, day, decimal, integer, listOf, record, recordOf, rpcOnly, text } from '../framework/record.ts'

export class SalesReturnMaster extends record('zentro.erp.sales.data.SalesReturnMaster', {
  salesReturnDataList: rpcOnly({ ...listOf<SalesReturnData>(), rpc: 'SalesReturnDataList' }), address: text,
  advance: integer, allOfthese: integer, returnTextC: rpcOnly({ ...text, rpc: 'batchText' }), color: text,
  dealerCode: text, develop: integer, employeeName: text, endDate: day, engage: integer, initiate: integer,
  invoiceDate: day, invoiceNumber: text, invoiceSequenceNumber: text, lastUpdatedBy: text, lplusOne: text,
  lplusTwo: text, metsCount: integer, month: text, mrp: decimal, noneOfthese: integer, orderValue: decimal,
  partyCode: text, partyName: text, partyReturnStatus: text, partyType: text, precall: integer, productCode: text,
  returnTextD: rpcOnly({ ...text, rpc: 'productText' }), refId: text, returnDate: day, returnStatus: text,
  sequenceNumber: text, size: text, startDate: day, state: text, status: text, stockistCode: text, stockistName: text,
  superStockistCode: text, returnItemList: rpcOnly({ ...listOf(), rpc: 'superStockistItems' }), tinNumber: text,
  totalAmount: decimal, totalDiscount: decimal, returnCountA: { ...integer, rpc: 'totalItemCount' },
  returnAmountD: { ...decimal, rpc: 'totalNetAmount' }, totalSchemeValue: decimal, totalValueWithTax: decimal,
}) {}

export class SalesReturnData extends record('zentro.erp.sales.data.SalesReturnData', {
  additionalDiscount: decimal, alreadyReturnValue: decimal, availableQuantity: integer, barCode: text, batchNo: text,
  cgst: decimal, cgstAmount: decimal, color: text, dealerCode: text, freeCount: integer, id: text, igst: decimal,
  igstAmount: decimal, invoiceAmount: decimal, invoiceDate: day, invoiceDiscountRate: decimal, invoiceNumber: text,
  invoiceSceheme: text, invoiceScehemeId: text, invoiceSequenceNumber: text, invoiceSubScehemeId: text, itemId: text,
  mrp: decimal, orderValue: decimal, orderValueWithoutTax: decimal, partyCode: text, partyType: text,
  priceToRetailer: decimal, productBrandName: text, productCode: text, productDiscountRate: decimal, productName: text,
  productSubScehemeId: text, purchasedQuantity: integer, referenceId: text, returnDate: day, returnQuantity: integer,
  returnValue: decimal, salesReturnMaster: rpcOnly(recordOf()), sceheme: text, schemeId: text, sgst: decimal,
  sgstAmount: decimal, size: text, startDate: day, stockistCode: text, stockistName: text,
  returnTextA: { ...text, rpc: 'taxTextA' }, returnTextB: { ...text, rpc: 'taxTextB' },
  returnAmountA: { ...decimal, rpc: 'taxValueA' }, returnAmountB: { ...decimal, rpc: 'taxValueB' },
  returnAmountC: { ...decimal, rpc: 'taxValueC' }, totalQuantity: bigInteger,
}, { readsBase: false }) {}

export class SalesReturnBatchItem extends record('zentro.erp.sales.data.SalesReturnBatchItem', {
  id: text, itemId: text, invoiceNumber: text, batchNo: text, returnQuantity: integer, partyCode: text,
  productCode: text, partyType: text, expiryDate: day, $: B, returnTextA: { ...text, rpc: 'text' },
  salesReturnRefId: text, barCode: text,
}) {}

export class ShortageMaster extends record('zentro.erp.sales.data.ShortageMaster', {
  shortageId: text, invoiceNumber: text, returnDate: day, partyName: text, shortageType: text, status: text,
  partyCode: text, partyType: text, $: B, areaName: text, cityName: text, stateName: text, areaCode: text,
  cityCode: text, stateCode: text, startDate: day, endDate: day, dealerCode: text, dealerName: text,
}) {}

export class ShortageItem extends record('zentro.erp.sales.data.ShortageItem', {
  itemId: text, shortageId: text, color: text, damageStatus: text, batchNumber: text, invoiceNumber: text, size: text,
  barCode: text, productCode: text, productName: text, quantity: bigInteger, invoiceQuantity: bigInteger,
  batchItemId: text, $: B, partyType: text, partyCode: text, availableQuantity: bigInteger,
}) {}

export class ShortageReturnBatchItem extends record('zentro.erp.sales.data.ShortageReturnBatchItem', {
  id: text, itemId: text, invoiceNumber: text, batchNo: text, returnQuantity: integer, partyCode: text,
  productCode: text, partyType: text, damageReturnRefId: text, expiryDate: day,
}) {}
