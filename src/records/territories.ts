// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, integer, record, text } from '../framework/record.ts'

export class AccountManager extends record('zentro.sfa.crm.data.AccountManager', {
  id: integer, accountManagerCode: text, processStatus: text, accountManagerName: text, parentACMName: text,
  parentACMCode: text, divisionCode: text, divisionName: text, hqCode: text, hqName: text, startDate: day,
  endDate: day, $: B, location: text, latitude: text, longitude: text,
}) {}

export class AccountManagerRelation extends record('zentro.sfa.crm.data.AccountManagerRelation', {
  id: integer, accountManagerCode: text, accountManagerName: text, employeeName: text, empLastName: text,
  parentACMCode: text, parentACMName: text, divisionCode: text, divisionName: text, hqCode: text, hqName: text,
  startDate: day, endDate: day, $: B, stateName: text,
}) {}

export class AccountManagerMapping extends record('zentro.sfa.crm.data.AccountManagerMapping', {
  id: integer, accountManagerCode: text, employeeCode: text, accountManagerName: text, divisionName: text,
  divisionCode: text, hqName: text, employeeName: text, startDate: day, endDate: day,
}) {}

export class AccountManagerCategoryMap extends record('zentro.sfa.crm.data.AccountManagerCategoryMap', {
  id: text, category: text, categoryName: text, endDate: day, accountManagerCode: text, startDate: day,
}) {}

export class AccountManagerData extends record('zentro.sfa.crm.data.AccountManagerData', {
  employeeCode: text, employeeName: text, reportTo: text, divisionCode: text, hqCode: text,
}) {}

export class CustomerAcccountManagerMap extends record('zentro.sfa.crm.data.CustomerAcccountManagerMap', {
  id: integer, customerCode: text, accountManagerCode: text, divisionCode: text, startDate: day, endDate: day,
}) {}

export class CustAccMrgMap extends record('zentro.sfa.crm.data.CustAccMrgMap', {
  id: integer, customerCode: text, accountManagerCode: text, divisionCode: text, noofvisitpermonth: integer, $: C,
}) {}

export class DealerAcmMap extends record('zentro.sfa.crm.data.DealerAcmMap', {
  id: bigInteger, dealerCode: text, acmCode: text, endDate: boolean, startDate: day,
}, { dates: 'text' }) {}

export class DealerStockistMap extends record('zentro.sfa.crm.data.DealerStockistMap', {
  id: bigInteger, dealerCode: text, stockistCode: text, accountManagerCode: text, startDate: day, endDate: day,
}) {}

export class HeadQuaterStationMap extends record('zentro.sfa.common.data.HeadQuaterStationMap', {
  id: text, hqCode: text, hqName: text, stationName: text, stationType: text, startDate: day, endDate: day,
  status: text,
}) {}

export class StationMapping extends record('zentro.sfa.common.data.StationMapping', {
  id: text, hqcode: text, rolecode: text, groupcode: text, travelstation: text, visitcount: integer, startdate: day,
  enddate: day,
}) {}
