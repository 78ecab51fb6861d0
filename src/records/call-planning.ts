// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, day, integer, record, rpcOnly, text, unstored } from '../framework/record.ts'

export class CallPlanningMappingData extends record('zentro.sfa.callplanning.data.CallPlanningMappingData', {
  accountManagerCode: text, accountManagerName: text, divisionCode: text, divisionName: text, partyCode: text,
  partyName: text, partyType: text, speciality: text, qualification: text, address: text, visitCount: text,
  plannedCount: integer, countryCode: text, countryName: text, stateCode: text, stateName: text, cityCode: text,
  cityName: text, areaCode: text, areaName: text, dealerCode: text, dealerName: text, address1: text, groupID: text,
  groupName: text, employeeCode: text, employeeName: text, attendeeCode: text, attendeeID: text, attendeeType: text,
  attendeeName: text, eventID: text, jccName: text, startDate: day, groupType: unstored(text),
  registrationNo: unstored(text), effectiveMonth: unstored(text), dayType: unstored(text), checkBox: unstored(boolean),
  stationName: unstored(text),
}, { enhanced: false }) {}

export class CallPlannerDayWise extends record('zentro.sfa.callplanning.data.CallPlannerDayWise', {
  id: text, employeeCode: text, employeeName: text, accountManagerCode: text, accountManagerName: text,
  deletedCustomer: text, insertCustomer: text, deletedCustomerCode: text, insertCustomerCode: text, givenBy: text,
  remarks: text, givenDate: day, startDate: day,
}) {}

export class WeeklyPlanner extends record('zentro.sfa.callplanning.data.WeeklyPlanner', {
  id: text, Accountmanagercode: text, groupid: text, Day: text, dayCode: text, Week: text, weekCode: text,
  Startdate: day, Enddate: day, $: B, groupName: text, employeeCode: text, employeeName: text, hqName: text,
  divisionName: text, accountManagerName: text, divisionCode: text, addButton: text, planDate: text,
}) {}

export class SampleInputData extends record('zentro.sfa.callplanning.data.SampleInputData', {
  accountManageCode: { ...text, key: 'accountManageCode ' }, attendeeCode: { ...text, key: 'attendeeCode ' },
  customerCode: { ...text, key: 'customerCode ' }, customerName: { ...text, key: 'customerName ' },
  visitCount: { ...integer, key: 'visitCount ' }, speciality: { ...text, key: 'speciality ' },
  itemCode: { ...text, key: 'itemCode ' }, itemName: { ...text, key: 'itemName ' },
  itemTypeCode: { ...text, key: 'itemTypeCode ' }, availableQuantity: { ...integer, key: 'availableQuantity ' },
  issueQuantity: { ...integer, key: 'issueQuantity ' }, divisionCode: { ...text, key: 'divisionCode ' }, eventID: text,
  totalQuantity: { ...integer, key: 'totalQuantity ' }, month: integer, year: integer, planedDate: day, $: B,
  plannedQuantity: integer, oldPlannedQuantity: integer, flagValue: integer, itemNameQuantity: text,
  itemDetail: rpcOnly(text),
}, { enhanced: false }) {}

export class CallPlannerLockData extends record('zentro.sfa.callplanning.data.CallPlannerLockData', {
  id: text, requestorCode: text, requestedTo: text, month: text, year: integer, status: text, requestedDate: day,
  validFrom: day, validTo: day,
}) {}

export class CallPlanningLockConfig extends record('zentro.sfa.callplanning.data.CallPlanningLockConfig', {
  id: text, roleCode: text, roleName: text, divisionCode: text, divisionName: text, configDate: integer,
  startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class CustomerGroupingData extends record('zentro.sfa.callplanning.data.CustomerGroupingData', {
  groupType: text, id: integer, effectiveMonth: text, accountManagerCode: text, divisionCode: text, groupID: text,
  groupName: text, employeeCode: text, employeeName: text, hqName: text, status: text, approvalStatus: text,
  approvalStatusColumn: text, accountManagerName: text, divisionName: text, isnewCellDisabler: boolean,
  dealerCode: text, dealerName: text, approvalStatusId: bigInteger, startDate: day, endDate: day, $: B,
  location: text, latitude: text, longitude: text, hqStationCode: text, hqStationName: text, stationType: text,
}) {}

export class CustomerGroupMapping extends record('zentro.sfa.callplanning.data.CustomerGroupMapping', {
  id: integer, groupID: text, customerCode: text, effectiveMonth: text, status: text, startDate: day, endDate: day,
  approvalStatus: text, approvalStatusColumn: text,
}) {}
