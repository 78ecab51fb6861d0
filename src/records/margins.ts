// biome-ignore-all format: one class, a few lines
import { B, boolean, day, decimal, record, text } from '../framework/record.ts'

export class MarginMaster extends record('zentro.erp.sales.data.MarginMaster', {
  id: text, approverCode: text, ApproverId: { ...text, rpc: 'approverId' }, hierarchyLevel: text, approverStatus: text,
  approvarName: text, customerType: text, customerTypeName: text, countryName: text, groupName: text, groupId: text,
  stateName: text, countryCode: text, stateCode: text, percentage: decimal, description: text, status: text,
  startDate: day, endDate: day, $: B, isCFormAvail: boolean,
}) {}

export class PreferredCustomerMarginData extends record('zentro.erp.sales.data.PreferredCustomerMarginData', {
  id: text, partyType: text, partyCode: text, margin: decimal, target: decimal, groupName: text, groupId: text,
  retailerCode: text, retailerName: text, stockistCode: text, stockistName: text, countryCode: text, countryName: text,
  stateCode: text, stateName: text, cityCode: text, cityName: text, locationCode: text, locationName: text,
  partyName: text, startDate: day, endDate: day,
}) {}
