// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, decimal, integer, record, text } from '../framework/record.ts'

export class DealerDetail extends record('zentro.erp.sales.data.DealerDetail', {
  accountManagerCode: text, accountManagerName: text, address: text, area: text, brnNumber: text, category: text,
  checkboxDoctor: boolean, city: text, cityCode: text, cityName: text, contactPersonName: text, country: text,
  countryCode: text, countryName: text, cstDate: day, cstNumber: text, dealerCode: text, dealerName: text,
  dealerType: text, dealerTypeCode: text, decidingAuthority: text, disabled: boolean, distributorCode: text,
  distributorName: text, district: text, districtCode: text, districtName: text, division: text, doctorCount: integer,
  email: text, endDate: day, fg: decimal, id: bigInteger, isCFormAvail: boolean, latitude: text, locationCode: text,
  locationName: text, longitude: text, phone: text, pincode: text, place: text, preferredRetailer: boolean,
  startDate: day, state: text, stateCode: text, stateName: text, status: text, tinDate: day, tinNumber: text,
  uniqueIdNumber: text,
}) {}

export class DealerBranch extends record('zentro.erp.sales.data.DealerBranch', {
  dealerCode: text, dealerBranchcode: text, headOffice: text, brnNumber: text, branchType: text,
}) {}

export class DealerContact extends record('zentro.erp.sales.data.DealerContact', {
  id: text, dealerCode: text, dealerBranchcode: text, personName: text, purpose: text, signatory: text, address1: text,
  address2: text, location: text, city: text, state: text, country: text, postalCode: text, phoneno1: text,
  phoneno2: text, mobileContactNumber1: text, mobileContactNumber2: text, emailid: text,
}) {}

export class DealerContactInfo extends record('zentro.erp.sales.data.DealerContactInfo', {
  dealerCode: text, faxNo: text, landMark: text, address1: text, address2: text, location: text, city: text,
  state: text, country: text, postalCode: text, phoneno1: text, phoneno2: text, mobileContactNumber1: text,
  mobileContactNumber2: text, emailid: text,
}) {}

export class CustomerBankAccountDetails extends record('zentro.erp.sales.data.CustomerBankAccountDetails', {
  id: text, accountNumber: text, partyCode: text, favourOfName: text, ifsc: text, bankDetails: text,
}) {}

export class DealerDecidingHistoryChange extends record('zentro.erp.sales.data.DealerDecidingHistoryChange', {
  id: text, dealerCode: text, authorityPerson: text, startDate: day, endDate: day,
}, { dates: 'text' }) {}

export class DealerCustomerMap extends record('zentro.erp.sales.data.DealerCustomerMap', {
  id: text, dealerCode: text, dealerBranchCode: text, customerCode: text, accountmanagerCode: text, speciality: text,
  gender: text, dealerName: text, customerName: text, address: text, countryCode: text, countryName: text,
  stateCode: text, stateName: text, cityCode: text, cityName: text, locationCode: text, locationName: text,
  startDate: day, endDate: day,
}) {}

export class DealerCustomerMapAUD extends record('zentro.erp.sales.data.DealerCustomerMapAUD', {
  processId: text, taskId: text, id: text, dealerCode: text, dealerBranchCode: text, customerCode: text,
  verifiedStatus: text,
}) {}

export class DealerSubDealerMap extends record('zentro.erp.sales.data.DealerSubDealerMap', {
  id: text, dealerCode: text, subDealerCode: text, startDate: day, endDate: day, $: C,
}) {}

export class ApprovalData extends record('zentro.erp.sales.data.ApprovalData', {
  id: bigInteger, partyType: text, partyCode: text, approverCode: text, approverStatus: text, hierarchyLevel: text,
  createrCode: text, createrName: text, partyName: text, address: text, location: text, city: text, state: text,
  pincode: text, createdDate: day, startDate: day, endDate: day, $: B, approvarName: text, divisionCode: text,
  divisionName: text,
}) {}

export class ApprovalRequiredDetails extends record('zentro.erp.sales.data.ApprovalRequiredDetails', {
  limit: integer, hirarchyLimit: text, approveLimit: text, approveLimitOriginal: text, flagInsert: boolean,
  isAdmin: boolean, isLPlusOneAdmin: boolean, original: text, $: '',
}) {}

export class DealerFavouriteProductDetails extends record('zentro.sfa.common.data.DealerFavouriteProductDetails', {
  id: text, dealerCode: text, dealerName: text, customerCode: text, customerName: text, acmCode: text, acmName: text,
  status: text, productCode: text, productName: text, startDate: day, endDate: day,
}) {}
