// biome-ignore-all format: one class, a few lines
import { A, B, bigInteger, boolean, C, day, integer, record, recordOf, rpcOnly, text } from '../framework/record.ts'
import type { Contact } from './contact.ts'

export class Country extends record('zentro.common.osp.data.Country', {
  countryName: text, countryCode: text, regionCode: text, isoCode: text, currencyCode: text, calendar: text,
  status: text, companyCode: text,
}) {}

export class State extends record('zentro.common.osp.data.State', {
  stateCode: text, parentStateCode: text, stateName: text, language: text, countryCode: text, stateShortCode: text,
  calendar: text, countryName: text, status: text, calendarName: text, companyCode: text, $: A,
}, { typedOnly: true }) {}

export class StateCountry extends record('zentro.common.osp.data.StateCountry', {
  countryName: text, stateName: text, countryList: { ...text, text: 'write' }, $: A,
}, { typedOnly: true }) {}

export class Region extends record('zentro.common.osp.data.Region', {
  regionCode: text, regionName: text, $: A,
}, { typedOnly: true }) {}

export class District extends record('zentro.common.osp.data.District', {
  districtCode: text, districtName: text, stateCode: text, countryCode: text, calendarCode: text, companyCode: text,
  stateName: text, countryName: text, calenderName: text,
  $: 'createdBy createdOn verifiedOn lastModifiedOn lastModifiedBy entityID versionNo verifiedBy',
}) {}

export class City extends record('zentro.common.osp.data.City', {
  districtCode: text, districtName: text, cityCode: text, cityName: text, countryCode: text, stateCode: text,
  countryName: text, calendar: text, stateName: text, calendarName: text, companyCode: text,
}) {}

export class Location extends record('zentro.common.osp.data.Location', {
  districtCode: { ...text, from: 'either' }, districtName: { ...text, from: 'either' }, areaCode: text,
  locationName: text, countryCode: text, stateCode: text, cityCode: text, postalCode: text, areaName: text,
  areaCount: text, locationCount: text, postalCount: text, countryName: text, stateName: text, cityName: text, $: A,
  companyCode: text,
}, { typedOnly: true }) {}

export class Currency extends record('zentro.common.osp.data.Currency', {
  currencyCode: text, currencyName: text, currencyCountry: text, currencySymbol: text, integerName: text,
  decimalName: text, noOfDecimal: text, $: A,
}, { typedOnly: true }) {}

export class Company extends record('zentro.common.osp.data.Company', {
  companyCode: text, companyName: text, brNumber: text, financialMonthStart: text, financialMonthEnd: text,
  isGroupCompany: boolean, status: text, parentCompanyCode: text, effectiveDate: day, endDate: day, $: B,
  financialMonthStartName: text, financialMonthEndName: text, contact: rpcOnly(recordOf<Contact>()),
}) {}

export class CompanyAddress extends record('zentro.common.osp.data.CompanyAddress', {
  companyCode: text, addressType: text, address: text, $: A,
}, { typedOnly: true }) {}

export class CompanyContact extends record('zentro.common.osp.data.CompanyContact', {
  companyCode: text, contactPersonCode: text, contactPersonName: text, designation: text, department: text,
  division: text, responsibleFor: text, signatory: text, $: A,
}, { typedOnly: true }) {}

export class CompanyDivision extends record('zentro.common.osp.data.CompanyDivision', {
  companyCode: text, companyName: text, divisionCode: text, divisionName: text, status: text, effectiveDate: day,
  endDate: day, isChecked: boolean, $: A,
}, { typedOnly: true }) {}

export class CompanyDepartment extends record('zentro.common.osp.data.CompanyDepartment', {
  companyCode: text, divisionCode: text, departmentCode: text, departmentName: text, $: A,
}, { typedOnly: true }) {}

export class CompanySection extends record('zentro.common.osp.data.CompanySection', {
  companyCode: text, divisionCode: text, departmentCode: text, sectionCode: text, sectionName: text, $: A,
}, { typedOnly: true }) {}

export class Branch extends record('zentro.common.osp.data.Branch', {
  branchCode: text, branchName: text, branchType: text, parentBranch: text, calenderName: text, calenderCode: text,
  status: text, branchTypeName: text, parentBranchName: text, startDate: day, endDate: day, $: C,
}) {}

export class BranchDivisionMap extends record('zentro.common.osp.data.BranchDivisionMap', {
  companyCode: text, divisionCode: text, branchCode: text, $: A,
}, { typedOnly: true }) {}

export class BranchOperationUnits extends record('zentro.common.osp.data.BranchOperationUnits', {
  companyCode: text, divisionCode: text, companyName: text, divisionName: text, status: text, id: bigInteger,
  branchCode: text, startDate: day, endDate: day, $: C,
}) {}

export class OSPCommonData extends record('zentro.common.osp.data.OSPCommonData', {
  companyCode: text, divisionCode: text, countryCode: text, stateCode: text,
  districtCode: { ...text, key: 'DistrictCode', textKey: 'districtCode' }, cityCode: text, locationCode: text, $: '',
}, { typedOnly: true }) {}

export class HeadQuarters extends record('zentro.sfa.osp.data.HeadQuarters', {
  hqCode: text, hqName: text, countryCode: text, stateCode: text, status: text, metroType: text, stateName: text,
  countryName: text, metroTypeName: text, effectiveDate: day, endDate: day, $: B, location: text, latitude: text,
  longitude: text, distance: integer,
}) {}

export class Territory extends record('zentro.sfa.osp.data.Territory', {
  id: integer, divisionCode: text, territoryCode: text, territoryName: text, description: text, territoryType: text,
  status: text,
}) {}

export class TerritoryNode extends record('zentro.sfa.osp.data.TerritoryNode', {
  id: integer, territoryCode: text, nodeCode: text, nodeName: text, status: text,
}) {}

export class TerritoryHierarchy extends record('zentro.sfa.osp.data.TerritoryHierarchy', {
  id: text, territoryCode: text, nodeCode: text, childnodeCode: text, nodeType: text,
}) {}

export class TerritoryLocation extends record('zentro.sfa.osp.data.TerritoryLocation', {
  id: text, territoryCode: text, nodeCode: text, countryCode: text, stateCode: text, cityCode: text, locationCode: text,
}) {}

export class EmployeeTerritoryMap extends record('zentro.sfa.osp.data.EmployeeTerritoryMap', {
  id: text, territoryCode: text, employeeCode: text,
}) {}

export class HQBasedPerson extends record('zentro.sfa.common.data.HQBasedPerson', {
  divisionName: text, divisionCode: text, stateName: text, stateCode: text, territoryCode: text, territoryName: text,
  noofperson: integer, year: integer, month: integer, id: text, $: B, startDate: day, endDate: day,
}) {}
