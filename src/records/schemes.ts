// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, decimal, integer, record, text } from '../framework/record.ts'

export class ProductScheme extends record('zentro.sfa.product.data.ProductScheme', {
  schemeId: text, schemeName: text, validFrom: day, validTo: day, schemeDescription: text, subSchemeCategory: text,
  subSchemeName: text,
}) {}

export class ProductSubSchemes extends record('zentro.sfa.product.data.ProductSubSchemes', {
  stateCode: text, schemeDescription: text, noofDays: integer, freeBarCode: text, amountTo: decimal,
  amountFrom: decimal, stateName: text, productName: text, countryCode: text, countryName: text,
  subSchemeTypeName: text, id: text, schemeId: text, schemeName: text, productRangeFrom: integer,
  productRangeTo: integer, freeCount: integer, discountRate: decimal, productCode: text, subSchemeType: text,
  subSchemeCategory: text, subSchemeName: text, freeItemType: text, startDate: day, endDate: day, $: B,
  checkBox: boolean, freeProduct: text,
}) {}

export class ProductSchemeMap extends record('zentro.sfa.product.data.ProductSchemeMap', {
  id: text, approverCode: text, ApproverId: { ...text, rpc: 'approverId' }, hierarchyLevel: text, approverStatus: text,
  approvarName: text, schemeName: text, productCode: text, productName: text, stateName: text, status: text,
  countryName: text, schemeCode: text, region: text, state: text, country: text, validFrom: day, validTo: day,
}) {}

export class BrandSchemeMap extends record('zentro.sfa.product.data.BrandSchemeMap', {
  id: text, brandCode: text, productCode: text, schemeCode: text, region: text, country: text, state: text,
  startDate: day, endDate: day, $: C, countryName: text, stateName: text, schemeName: text, productName: text,
  brandName: text,
}) {}

export class SchemeRegionMap extends record('zentro.sfa.product.data.SchemeRegionMap', {
  schemeNameCheckBox: boolean, checkBoxSchemeRegionMap: boolean, countryName: text, subSchemeCategory: text,
  noOfDays: integer, stateName: text, approverCode: text, ApproverId: { ...text, rpc: 'approverId' },
  hierarchyLevel: text, approverStatus: text, approvarName: text, status: text, id: text, countryCode: text,
  stateCode: text, partyCode: text, partyType: text, schemeId: text, schemeName: text, startDate: day, endDate: day,
}) {}

export class DistributorSchemeMap extends record('zentro.sfa.product.data.DistributorSchemeMap', {
  id: bigInteger, schemeName: text, productCode: text, productName: text, stateName: text, countryName: text,
  schemeCode: text, region: text, state: text, country: text, validFrom: day, validTo: day, partyType: text,
  partyCode: text, partyName: text, $: 'createdBy', bundleCode: text, bundleName: text,
  $$: 'verifiedOn lastModifiedOn lastModifiedBy entityID versionNo createdOn verifiedBy', brandCode: text,
  brandName: text, productCategoryCode: text, productCategoryName: text, productSubCategoryCode: text,
  productSubCategoryName: text,
}, { dates: 'text' }) {}
