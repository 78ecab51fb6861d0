// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, day, decimal, integer, record, text } from '../framework/record.ts'

export class Customer extends record('zentro.sfa.crm.data.Customer', {
  accountManagerCode: text, accountManagerName: text, address: text, anniversarydate: day, area: text,
  association: text, olviId: { ...text, rpc: 'b' }, checkboxDoctor: boolean, city: text, cityCode: text, cityName: text,
  clinicAddress: text, clinicName: text, consulationFee: decimal, coreTypeName: text, country: text, countryCode: text,
  countryName: text, cstNumber: text, customerCategory: text, customerCode: text, customerName: text,
  customerRating: text, customerType: text, dateOfBirth: day, districtCode: text, districtName: text, division: text,
  edit: text, email: text, empCode: text, empName: text, employeeRole: text, endDate: day, gender: text,
  hospitalAccreditation: text, hq: text, imageView: text, kol: boolean, latitude: text, location: text,
  locationCode: text, locationName: text, longitude: text, lplusOneName: text, lplusTwoName: text, maritalStatus: text,
  opd: integer, phone: text, postel: text, potential: integer, potentialMonth: decimal, practiceType: text,
  qualification: text, registrationNo: text, regular: boolean, speciality: text, specialityCode: text, startDate: day,
  state: text, stateCode: text, stateName: text, status: text, tinNumber: text, visitCount: integer,
}, {
  unstored: 'accountManagerCode accountManagerName address anniversarydate area olviId checkboxDoctor city '
    + 'cityCode cityName consulationFee coreTypeName country countryCode countryName cstNumber '
    + 'districtCode districtName division edit email empCode empName employeeRole hq imageView kol '
    + 'locationCode locationName lplusOneName lplusTwoName opd phone postel potentialMonth regular state '
    + 'stateCode stateName tinNumber visitCount',
}) {}

export class CustomerAnniversary extends record('zentro.sfa.crm.data.CustomerAnniversary', {
  id: text, customerCode: text, typeOfAnniversary: text, description: text, anniversaryDate: day, $: C,
}) {}

export class CustomerAvailableTime extends record('zentro.sfa.crm.data.CustomerAvailableTime', {
  id: text, customerCode: text, companyCode: text, dayOfWeek: text, startTime: text, endTime: text, $: C,
}) {}

export class CustomerCompany extends record('zentro.sfa.crm.data.CustomerCompany', {
  id: integer, customerCode: text, companyCode: text, brnNumber: text, companyName: text, typeOfOwnership: text,
  status: text, startDate: day, endDate: day, $: C,
}) {}

export class CustomerContact extends record('zentro.sfa.crm.data.CustomerContact', {
  designation: text, customerCode: text, mobileNo: text, area: text, contactNo: text, emailID: text,
  alternateEmailId: text, socialMediaId: text, address: text, city: text, state: text, country: text, weekholiday: text,
  pincode: integer, $: C, contactPersonName: text, Id: text,
}) {}

export class CustomerContactPerson extends record('zentro.sfa.crm.data.CustomerContactPerson', {
  id: text, customerCode: text, companyCode: text, contactCode: text, purpose: text, signatory: text,
  contactPersonName: text, phoneNo: text, mobileNo: text, emailID: text, remarks: text, $: C,
}) {}

export class CustomerEducation extends record('zentro.sfa.crm.data.CustomerEducation', {
  id: text, customerCode: text, courseName: text, description: text, university: text, country: text, grade: text,
  percentageScored: text, yearsOfExperience: integer, keySkills: text, techincalSkills: text, yearOfCompletion: integer,
  startDate: day, endDate: day, $: C,
}) {}

export class CustomerBrandPref extends record('zentro.sfa.crm.data.CustomerBrandPref', {
  customerCode: text, EmployeeName: text, speciality: text, brandCode: text, doesLike: text, description: text,
  id: text, $: 'createdBy', startDate: day, endDate: day, customername: text, brandName: text,
  $$: 'verifiedOn lastModifiedOn lastModifiedBy entityID versionNo createdOn verifiedBy', accMgrCode: text,
  checkBoxSpeciality: boolean, userText: text,
}) {}

export class CustomerClassification extends record('zentro.sfa.crm.data.CustomerClassification', {
  customerCode: text, customerRating: text, areaOfInterest: text, ppQuadrant: text, $: C,
}) {}

export class CustomerProductPref extends record('zentro.sfa.crm.data.CustomerProductPref', {
  customerCode: text, productCode: text, doesLike: text, description: text, id: integer,
}) {}

export class CustomerQuadrant extends record('zentro.sfa.crm.data.CustomerQuadrant', {
  id: integer, customerCode: text, quadrantType: text, quadrantDescription: text, quadrant: text, xValue: text,
  yValue: text, quadrantPeriod: text,
}) {}

export class CustomerSegment extends record('zentro.sfa.crm.data.CustomerSegment', {
  id: integer, customerCode: text, segmentCode: text,
}) {}

export class CustomerTag extends record('zentro.sfa.crm.data.CustomerTag', {
  id: text, customerCode: text, tagID: text,
}) {}

export class CustomerTagging extends record('zentro.sfa.crm.data.CustomerTagging', {
  accountManagerName: text, accountManagercode: text, areaCode: text, areaName: text, cityCode: text, cityName: text,
  countryCode: text, countryName: text, customerCode: text, customerName: text, customerTag: text,
  customerTagName: text, divisionName: text, divisioncode: text, employeeCode: text, employeeName: text, endDate: day,
  fileName: text, hqCode: text, hqName: text, id: text, roleCode: text, roleName: text, speciality: text,
  startDate: day, stateCode: text, stateName: text,
}, { baseDates: 'text' }) {}

export class CustomerImageMap extends record('zentro.sfa.crm.data.CustomerImageMap', {
  id: bigInteger, ownerid: text, ownerType: text, imageTo: text, imagePath: text, localFilePath: text, startDate: day,
  endDate: day,
}) {}

export class CustomerHospitalMap extends record('zentro.sfa.crm.data.CustomerHospitalMap', {
  id: text, customerCode: text, hospitalCode: text, accountManagerCode: text, startDate: day, endData: day,
}) {}

export class ChemistMasterUpload extends record('zentro.sfa.crm.data.ChemistMasterUpload', {
  chemistName: text, dealerType: text, category: text, dealerStatus: text, country: text, state: text, city: text,
  postalCode: integer, location: text, remarks: text, fileId: text, uploadStatus: text, emailId: text, phoneNo: text,
  chemistCode: text, startDate: day, endDate: day,
}) {}

export class CustomerMasterUploadData extends record('zentro.sfa.crm.data.CustomerMasterUploadData', {
  customerCode: text, customerName: text, gender: text, qualification: text, registrationNo: text, speciality: text,
  status: text, city: text, state: text, country: text, postalCode: text, location: text, addressType: text,
  emailId: text, remarks: text, uploadStatus: text, fileId: text, startDate: day, endDate: day, dateOfBirth: day,
  phoneNo: { ...text, text: false }, $: C,
}) {}

export class PostalAddressData extends record('zentro.sfa.crm.data.PostalAddressData', {
  addressOwnerType: text, addressOwnerID: text, addressType: text, usage: text, address1: text, address2: text,
  landmark: text, location: text, city: text, state: text, district: text, country: text, postalCode: text,
  longitude: text, latitude: text, remarks: text, status: text, id: bigInteger, startDate: day, endDate: day, $: B,
  locationName: text, cityName: text, stateName: text, countryName: text,
}) {}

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
  employeename: text, limitAmount: decimal, startdate: day, enddate: day, $: C,
}) {}

export class CustomerGroupPatchUpload extends record('zentro.sfa.common.data.CustomerGroupPatchUpload', {
  empCode: text, stationName: text, GroupName: text, stationType: text, customerCode: text, remarks: text, id: text,
  $: C, uploadStatus: text, fileId: text, accountManagerCode: text,
}) {}

export class CustomerWisePotentialData extends record('zentro.sfa.common.data.CustomerWisePotentialData', {
  id: text, empCode: text, empName: text, divCode: text, divName: text, hqCode: text, hqName: text, customerCode: text,
  customerName: text, speciality: text, productCode: text, productName: text, brandCode: text, brandName: text,
  rcpaQty: bigInteger, potentialQty: bigInteger, orderedQty: bigInteger, stateName: text, accCode: text,
  startDate: day, endDate: day, $: C, status: text, remarks: text,
}) {}
