// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, decimal, mapDay, record, rpcOnly, text } from '../framework/record.ts'

export class BasePrice extends record('zentro.sfa.product.data.BasePrice', {
  id: text, approverCode: text, code: text, ApproverId: { ...text, rpc: 'approverId' }, hierarchyLevel: text,
  approverStatus: text, approvarName: text, productCode: text, productName: text, countryName: text, statenName: text,
  countryCode: text, stateCode: text, description: text, basePrice: decimal, status: text, customerType: text,
  startDate: day, endDate: day,
}) {}

export class ProductCustomerModificationPrice
  extends record('zentro.sfa.product.data.ProductCustomerModificationPrice', {
  id: text, productCode: text, actualPrice: decimal, givenPrice: decimal, partyCode: text, accountManagerCode: text,
  startDate: day, endDate: day, $: C,
}) {}

export class ProductPriceMap extends record('zentro.sfa.product.data.ProductPriceMap', {
  id: bigInteger, productCode: text, size: text, cgst: decimal, sgst: decimal, igst: decimal, color: text,
  startDate: day, mrp: decimal, priceToRetailer: decimal, region: text, productBrandName: text, state: text,
  country: text, productName: text, countryName: text, stateName: text, regionName: text, brandName: text,
  brandCode: text, theraphyCode: text, theraphyName: text, moleculeCode: text, moleculeName: text, barCode: text,
  approvalStatus: text, validFrom: day, validTo: day, $: B, description: text,
}) {}

export class ProductPriceMapExt extends record('zentro.sfa.product.data.ProductPriceMapExt', {
  schemeId: text, schemeName: text, size: text, color: text, variantCode: text, barCode: text,
}, {
  // size, colour and barcode stand in both parts
  text: [...ProductPriceMap.shape.textOrder.map(p => p.key), 'schemeId schemeName size color variantCode barCode']
    .join(' '),
  unstored: 'cgst sgst igst startDate productBrandName theraphyCode theraphyName moleculeCode moleculeName '
    + 'approvalStatus',
}, ProductPriceMap) {}

export class BasePriceMasterData extends record('zentro.sfa.tax.data.BasePriceMasterData', {
  approvarName: text, approverCode: text, ApproverId: { ...text, rpc: 'approverId' }, approverStatus: text,
  basePrice: decimal, checkboxStockist: boolean, cityCode: text, cityName: text, countryCode: text, countryName: text,
  endDate: day, hierarchyLevel: text, id: text, locationCode: text, locationName: text, partyCode: text,
  partyName: rpcOnly(text), partyType: text, partyTypeName: text, productCode: text, productName: text, startDate: day,
  stateCode: text, stateName: text, status: text, stockistCode: text, stockistName: text,
}) {}

export class TaxMaster extends record('zentro.sfa.tax.data.TaxMaster', {
  taxCode: text, taxName: text, countryCode: text, countryName: text, category: text, categoryName: text,
  startDate: day, endDate: day,
}) {}

export class TaxRegionalMap extends record('zentro.sfa.tax.data.TaxRegionalMap', {
  id: text, taxCode: text, taxName: text, countryCode: text, countryName: text, stateCode: text, stateName: text,
  regionCode: text, categoryCode: text, categoryName: text, checkBoxtaxRegional: boolean, startDate: mapDay,
  endDate: mapDay,
}) {}
