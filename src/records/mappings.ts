// biome-ignore-all format: one class, a few lines
import { B, bigInteger, C, date, decimal, integer, record, text } from '../framework/record.ts'

export class CandCmapping extends record('zentro.sfa.common.data.CandCmapping', {
  id: text, employeeCode: text, customerName: text, dealerName: text, remarks: text, fileid: text, uploadStatus: text,
  $: C,
}) {}

export class CustomerAndChemistMapping extends record('zentro.sfa.common.data.CustomerAndChemistMapping', {
  id: text, employeecode: text, accountmanagercode: text, customercode: text, dealercode: text, remarks: text,
  fileid: text, uploadstatus: text,
}) {}

export class CustomerCreditLimitData extends record('zentro.sfa.common.data.CustomerCreditLimitData', {
  id: text, partycode: text, partytype: text, dealercode: text, employeecode: text, dealername: text,
  employeename: text, limitAmount: decimal, startdate: date, enddate: date, $: C,
}) {}

export class CustomerGroupPatchUpload extends record('zentro.sfa.common.data.CustomerGroupPatchUpload', {
  empCode: text, stationName: text, GroupName: text, stationType: text, customerCode: text, remarks: text, id: text,
  $: C, uploadStatus: text, fileId: text, accountManagerCode: text,
}) {}

export class CustomerWisePotentialData extends record('zentro.sfa.common.data.CustomerWisePotentialData', {
  id: text, empCode: text, empName: text, divCode: text, divName: text, hqCode: text, hqName: text, customerCode: text,
  customerName: text, speciality: text, productCode: text, productName: text, brandCode: text, brandName: text,
  rcpaQty: bigInteger, potentialQty: bigInteger, orderedQty: bigInteger, stateName: text, accCode: text,
  startDate: date, endDate: date, $: C, status: text, remarks: text,
}) {}

export class DealerFavouriteProductDetails extends record('zentro.sfa.common.data.DealerFavouriteProductDetails', {
  id: text, dealerCode: text, dealerName: text, customerCode: text, customerName: text, acmCode: text, acmName: text,
  status: text, productCode: text, productName: text, startDate: date, endDate: date,
}) {}

export class GradeDetails extends record('zentro.sfa.common.data.GradeDetails', {
  Id: text, roleId: text, roleName: text, startingPercentage: decimal, endingPercentage: decimal, grade: text,
  startDate: date, endDate: date, $: B, addButton: text,
}) {}

export class HQBasedPerson extends record('zentro.sfa.common.data.HQBasedPerson', {
  divisionName: text, divisionCode: text, stateName: text, stateCode: text, territoryCode: text, territoryName: text,
  noofperson: integer, year: integer, month: integer, id: text, $: B, startDate: date, endDate: date,
}) {}

export class HeadQuaterStationMap extends record('zentro.sfa.common.data.HeadQuaterStationMap', {
  id: text, hqCode: text, hqName: text, stationName: text, stationType: text, startDate: date, endDate: date,
  status: text,
}) {}

export class StationMapping extends record('zentro.sfa.common.data.StationMapping', {
  id: text, hqcode: text, rolecode: text, groupcode: text, travelstation: text, visitcount: integer, startdate: date,
  enddate: date,
}) {}
