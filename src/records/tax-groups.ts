// biome-ignore-all format: one class, a few lines
import { bigInteger, C, day, decimal, integer, mapDay, record, text } from '../framework/record.ts'

export class TaxGroup extends record('zentro.erp.sales.data.TaxGroup', {
  approvelId: bigInteger, hierarchyLevel: text, approverCode: text, groupId: text, groupName: text, countryCode: text,
  countryName: text, stateCode: text, stateName: text, status: text, startDate: day, endDate: day, $: C,
}) {}

export class TaxGroupMap extends record('zentro.erp.sales.data.TaxGroupMap', {
  id: integer, category: text, categoryName: text, groupId: text, groupName: text, taxCode: text, taxName: text,
  percentage: decimal, withOutCForm: decimal, status: text, startDate: day, endDate: day, $: C, countryCode: text,
  countryName: text, stateCode: text, stateName: text,
}) {}

export class ProductTaxGroupMap extends record('zentro.erp.sales.data.ProductTaxGroupMap', {
  id: text, productCode: text, productName: text, groupCode: text, groupName: text, countryCode: text,
  countryName: text, stateCode: text, stateName: text, startDate: mapDay,
  endDate: mapDay, $: C,
}) {}
