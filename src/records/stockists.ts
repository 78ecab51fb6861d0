// biome-ignore-all format: one class, a few lines
import { bigInteger, boolean, C, day, decimal, record, rpcOnly, text } from '../framework/record.ts'

export class StockistMasterData extends record('zentro.erp.sales.data.StockistMasterData', {
  accountManagerCode: text, accountManagerName: text, address: text, brnNumber: text, checkboxStockist: boolean,
  checkedFlag: rpcOnly(boolean), cityCode: text, cityName: text, contactPersonName: text, contactPersonPhNumber: text,
  countryCode: text, countryName: text, cstDate: day, cstNumber: text, dealerStockistMapid: bigInteger,
  disabled: boolean, distance: decimal, districtCode: text, districtName: text, divisionCode: text, divisionName: text,
  empCode: text, empName: text, employeeCode: text, employeeName: text, employeeRole: text, endDate: day, hqCode: text,
  hqName: text, id: bigInteger, isCFormAvail: boolean, latitude: text, locationCode: text, locationName: text,
  longitude: text, pinCode: text, place: text, postel: text, salesTerritoryCode: text, salesTerritoryName: text,
  startDate: day, stateCode: text, stateName: text, status: text, stockistCategory: text, stockistCode: text,
  stockistInfo: text, stockistName: text, stockistPhNumber: text, stockistType: text, stockistTypeCode: text,
  subStockistCode: text, subStockistName: text, territoryCode: text, territoryName: text, tinDate: day,
  tinNumber: text, type: text,
}, {
  unstored: 'accountManagerCode accountManagerName address checkboxStockist cityCode cityName countryCode '
    + 'countryName cstDate cstNumber dealerStockistMapid disabled distance districtCode districtName '
    + 'divisionCode divisionName empCode empName employeeCode employeeName employeeRole id locationCode '
    + 'locationName pinCode postel salesTerritoryCode salesTerritoryName stateCode stateName '
    + 'stockistTypeCode subStockistCode subStockistName territoryCode territoryName tinDate tinNumber',
}) {}

/** A stockist with its places and its tie to a wholesaler. */
export class StockistMasterDataExt extends record('zentro.erp.sales.data.StockistMasterDataExt', {}, {
  unstored: 'accountManagerCode accountManagerName address checkboxStockist cityCode cstDate cstNumber disabled '
    + 'distance districtCode districtName empCode empName employeeCode employeeName employeeRole id '
    + 'pinCode postel salesTerritoryCode salesTerritoryName stockistTypeCode subStockistCode '
    + 'subStockistName territoryCode territoryName tinDate tinNumber',
}, StockistMasterData) {}

export class StockistMasterStatus extends record('zentro.erp.sales.data.StockistMasterStatus', {
  stockistCode: text, status: text, startDate: day, endDate: day,
}, { dates: 'text', readsBase: false }) {}

export class StockistSubstockistMap extends record('zentro.erp.sales.data.StockistSubstockistMap', {
  stockistName: text, id: text, stockistCode: text, subStockistCode: text, startDate: day, endDate: day,
}) {}

export class StockistSalesTerritoryMap extends record('zentro.erp.sales.data.StockistSalesTerritoryMap', {
  divisionName: text, territoryName: text, stateName: text, id: bigInteger, stockistCode: text, divisionCode: text,
  salesTerritoryCode: text, startDate: day, endDate: day,
}) {}

export class StockistTemplateMapData extends record('zentro.erp.sales.data.StockistTemplateMapData', {
  id: text, stockistCode: text, templateId: text, startDate: day, endDate: day, $: C,
}, { dates: 'text' }) {}
