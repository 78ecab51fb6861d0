// biome-ignore-all format: one class, a few lines
import { B, boolean, date, day, decimal, integer, record, text } from '../framework/record.ts'

export class BrandDetailsData extends record('zentro.sfa.product.data.BrandDetailsData', {
  brandCode: text, brandName: text, checkBox: boolean, compQuantity: integer, compTotalQty: integer,
  competitorBrandCode: text, competitorBrandName: text, competitorCode: text, competitorName: text, customerCode: text,
  customerName: text, dealerCode: text, divisioncode: text, divisionname: text, employeeCode: text, endDate: day,
  eventId: text, givenFeedBack: text, givenremarks: text, molecule: text, productCode: text, productId: text,
  productname: text, providerType: text, quantity: integer, shortExpireDate: day, startDate: day,
  extraText: { ...text, rpc: 'text' },
}, { enhanced: false }) {}

export class BrandDetailsDataExt
  extends record('zentro.sfa.callmanager.data.BrandDetailsDataExt', {}, {}, BrandDetailsData) {}

export class BrandTransactionData extends record('zentro.sfa.product.data.BrandTransactionData', {
  productCode: text, productname: text, bundleName: text, segmentCode: text, detailingName: text, detailingCode: text,
  entityCode: text, entityType: text, competitorBrandName: text, competitorBrandCode: text, givenFeedBack: text,
  givenremarks: text, divisionCode: text,
}) {}

export class IntrestedProductData extends record('zentro.sfa.product.data.IntrestedProductData', {
  id: text, eventId: text, title: text, productCode: text, productName: text, accountManagercode: text, partyType: text,
  partyCode: text, partyName: text, remarks: text, startDate: day, $: B, quantity: integer,
}) {}

export class IntrestedProductListData extends record('zentro.sfa.product.data.IntrestedProductListData', {
  id: text, eventId: text, title: text, productName: text, accountManagercode: text, partyType: text, partyCode: text,
  partyName: text, remarks: text,
}) {}

export class PersonalOrderBookingData extends record('zentro.sfa.product.data.PersonalOrderBookingData', {
  id: text, requestId: text, eventId: text, employeeCode: text, productCode: text, quantity: integer, status: text,
  requestorType: text, requestorId: text, remarks: text, productName: text, date: day, clientCreatedOn: date,
  clientLastModifiedOn: date,
}) {}

export class PobProductDetails extends record('zentro.sfa.product.data.PobProductDetails', {
  id: text, requestId: text, eventId: text, employeeCode: text, productCode: text, quantity: integer, status: text,
  requestorType: text, requestorId: text, remarks: text, productName: text, date: day, value: decimal,
  clientCreatedOn: date, clientLastModifiedOn: date, dealerCode: text, PartyCode: { ...text, rpc: 'partyCode' },
}) {}

export class ShortExpireData extends record('zentro.sfa.product.data.ShortExpireData', {
  id: text, requestId: text, productCode: text, remainingQty: integer, employeecode: text, requestorType: text,
  requestorId: text, eventId: text, expireDate: day, clientCreatedOn: date, clientLastModifiedOn: date,
}) {}
