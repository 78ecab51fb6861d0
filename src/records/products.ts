// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, decimal, integer, mapDay, record, text } from '../framework/record.ts'

export class Product extends record('zentro.sfa.product.data.Product', {
  barCode: text, bundleCode: text, bundleName: text, customerCode: text, customerName: text, description: text,
  endDate: day, imageFilePath: text, isEnable: boolean, itemCode: text, launchedOn: day, noOfUnits: decimal,
  parentCode: text, productBrandName: text, productCode: text, productImageFileName: text, productName: text,
  productShortName: text, productType: text, quantity: integer, startDate: day, status: text, subType: text,
  type: text, value: decimal,
}, { unstored: 'bundleName customerCode customerName isEnable quantity type value' }) {}

export class ProductBom extends record('zentro.sfa.product.data.ProductBom', {
  productCode: text, itemCode: text, itemDescription: text, measurementType: text, quantity: integer, description: text,
}) {}

export class ProductBundle extends record('zentro.sfa.product.data.ProductBundle', {
  id: text, isChecked: boolean, bundleCode: text, bundleName: text, parentCode: text, drugID: text, aig: text,
  theraphicCalculation: text, productUsedFor: text, description: text, manufacturer: text, moleculeCode: text,
  moleculeName: text, therapycode: text, therapyname: text, startDate: day, endDate: day, $: B, orderby: integer,
  shortDescription: text,
}) {}

export class ProductDescription extends record('zentro.sfa.product.data.ProductDescription', {
  variantCode: text, barCode: text, skuCode: text, descId: text, empName: text, employeeRole: text, empCode: text,
  divisionName: text, hqName: text, brandCode: text, brandName: text, productCategoryCode: text,
  productCategoryName: text, productSubCategoryCode: text, productSubCategoryName: text, productCode: text,
  productName: text, size: text, color: text, startDate: mapDay, endDate: mapDay, $: C, availableQuantity: bigInteger,
  stockistName: text, stockistCode: text,
}) {}

export class ProductGroup extends record('zentro.sfa.product.data.ProductGroup', {
  groupId: text, groupName: text, startDate: day, endDate: day, $: B, parentCode: text,
}) {}

export class ProductGroupMap extends record('zentro.sfa.product.data.ProductGroupMap', {
  groupMapId: text, groupId: text, therapyCode: text, productCode: text, moleculeCode: text, bundleCode: text,
  checkBoxKey: boolean, productName: text, groupName: text, startDate: mapDay, endDate: mapDay,
}) {}

export class ProductInfo extends record('zentro.sfa.product.data.ProductInfo', {
  productCode: text, infoKey: text, infoValue: text, startDate: day, endDate: day,
}) {}

export class ProductSegment extends record('zentro.sfa.product.data.ProductSegment', {
  productCode: text, segmentCode: text, id: integer,
}) {}
