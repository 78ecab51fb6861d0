// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, day, decimal, integer, record, text } from '../framework/record.ts'

const targetLine = {
  id: bigInteger, divisionCode: text, stateCode: text, territoryCode: text, month: text, year: integer,
  productCode: text, totalTarget: decimal, quantity: bigInteger, netValue: decimal, unitPrice: decimal,
  totalAchievement: integer, divisionName: text, stateName: text, territoryName: text, $: B, productName: text,
  fileName: text,
}

export class SalesTarget extends record('zentro.erp.sales.data.SalesTarget', targetLine, { dates: 'text' }) {}

export class SalesTargetUpload extends record('zentro.erp.sales.data.SalesTargetUpload', {
  ...targetLine, remarks: text, uploadStatus: boolean, fileId: text,
}, { dates: 'text' }) {}

export class SalesTerritory extends record('zentro.erp.sales.data.SalesTerritory', {
  territoryCode: text, territoryName: text, stateCode: text, divisionName: text, hqName: text, stateName: text,
  countryName: text, countryCode: text, startDate: day, endDate: day, $: B, parentCode: text, hqCode: text,
}) {}

export class SalesTerritoryProcessHqMapping extends record('zentro.erp.sales.data.SalesTerritoryProcessHqMapping', {
  territoryCode: text, hqCode: text, divisionCode: text, divisionName: text, hqName: text, startDate: day,
  endDate: day, $: B, validateDate: day,
}, { dates: 'text' }) {}

export class SalesBatchData extends record('zentro.erp.sales.data.SalesBatchData', {
  id: text, month: text, year: integer, targetqty: integer, targetValue: decimal, primaryqty: integer,
  primaryValue: decimal, secondaryqty: integer, secondaryValue: decimal, secondaryAchieved: decimal,
  primaryAchieved: decimal, totalAchieved: decimal, primaryGrowth: decimal, secondaryGrowth: decimal,
  totalGrowth: decimal, lastPrimary: decimal, lastSecondary: decimal, batchValueA: { ...decimal, rpc: 'valueA' },
  batchValueB: { ...decimal, rpc: 'valueB' }, batchValueC: { ...decimal, rpc: 'valueC' },
  batchValueD: { ...decimal, rpc: 'valueD' }, batchValueE: { ...decimal, rpc: 'valueE' },
  batchValueF: { ...decimal, rpc: 'valueF' }, batchValueG: { ...decimal, rpc: 'valueG' },
  batchValueH: { ...decimal, rpc: 'valueH' }, batchValueI: { ...decimal, rpc: 'valueI' },
  batchValueJ: { ...decimal, rpc: 'valueJ' }, accountmanagercode: text, divisionCode: text,
}, { dates: 'text' }) {}
