// biome-ignore-all format: one class, a few lines
import { B, boolean, C, day, decimal, integer, mapDay, record, text } from '../framework/record.ts'

export class BrandDivisionMapData extends record('zentro.sfa.product.data.BrandDivisionMapData', {
  id: integer, productCode: text, divisionCode: text, productName: text, divisionName: text, startdate: mapDay,
  enddate: mapDay, $: C, stateCode: text, stateName: text, level1: text, hqCode: text, hqName: text,
}) {}

export class CoPromotionBrandDivMap extends record('zentro.sfa.product.data.CoPromotionBrandDivMap', {
  id: integer, brandcode: text, divisioncode: text, divisionname: text, brandName: text, startdate: mapDay,
  enddate: mapDay, $: C,
}) {}

export class HqBrandDivisionMapData extends record('zentro.sfa.product.data.HqBrandDivisionMapData', {
  id: text, divisionCode: text, productCode: text, hqCode: text, stateCode: text, refId: integer, startDate: day,
  endDate: day, $: B, checkBoxSpeciality: boolean, hqName: text,
}) {}

export class SpecialityBrandMapData extends record('zentro.sfa.product.data.SpecialityBrandMapData', {
  id: integer, bundleCode: text, bundleName: text, specialityCode: text, specialityName: text, startDate: mapDay,
  endDate: mapDay, $: B, checkBoxSpeciality: boolean,
}, { baseDates: 'text' }) {}

export class CustomerBrandMappingData extends record('zentro.sfa.product.data.CustomerBrandMappingData', {
  bundleName: text, EmployeeName: text, productName: text, productCode: text, customerCode: text, brandCode: text,
  id: text, accMgrCode: text, startDate: day, endDate: day, $: C, checkBoxSpeciality: boolean, customerName: text,
  extraNote: { ...text, rpc: 'text' },
}) {}

export class Competitor extends record('zentro.sfa.product.data.Competitor', {
  competitorCode: text, competitorName: text, $: C,
}) {}

export class CompetitorBrandMap extends record('zentro.sfa.product.data.CompetitorBrandMap', {
  id: integer, competitorCode: text, competitorBrandCode: text, ourBrandCode: text, startDate: day, endDate: day,
}) {}

export class CompetitorBrand extends record('zentro.sfa.product.data.CompetitorBrand', {
  value: decimal, competitorcode: text, competitorbrandcode: text, competitorbrandname: text, ourbrandcode: text,
  productCode: text, productName: text, productImageFileName: text, imageFilePath: text, competitorProductCode: text,
  ourProductCode: text, id: integer, competitorName: text, quantity: integer, startDate: day, endDate: day,
  $: 'createdBy verifiedOn lastModifiedOn lastModifiedBy entityID', compVersionNo: integer,
  $$: 'versionNo createdOn verifiedBy',
}) {}

export class TherapyData extends record('zentro.sfa.product.data.TherapyData', {
  therapyCode: text, therapyName: text, parentCode: text, startDate: mapDay, endDate: mapDay,
}) {}

export class MoleculeData extends record('zentro.sfa.product.data.MoleculeData', {
  therapyName: text, moleculeCode: text, parentCode: text, moleculeName: text, therapyCode: text, startDate: mapDay,
  endDate: mapDay,
}) {}
