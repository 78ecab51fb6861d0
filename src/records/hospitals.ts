// biome-ignore-all format: one class, a few lines
import { bigInteger, day, decimal, integer, record, text } from '../framework/record.ts'

export class HospitalMasterData extends record('zentro.sfa.common.data.HospitalMasterData', {
  bedType: text, cityCode: text, cityName: text, contactNo: text, contactPersonName: text, countryCode: text,
  countryName: text, customerCode: text, customerName: text, designation: text, districtCode: text, districtName: text,
  emailID: text, endDate: day, hospitalCategory: text, hospitalId: text, hospitalImage: text, hospitalName: text,
  hospitalType: text, id: text, latitude: text, locationCode: text, locationName: text, longitude: text, mobileNo: text,
  numberOfBed: text, pincode: text, place: text, postel: text, speciality: text, startDate: day, stateCode: text,
  stateName: text, status: text, subCategory: text, totalNoOfBeds: integer,
}) {}

export class HospitalBedDetailsData extends record('zentro.sfa.common.data.HospitalBedDetailsData', {
  id: bigInteger, hospitalCode: text, bedType: text, bedTypeCode: text, numberOfBed: integer,
}, { baseDates: { verifiedOn: 'text', lastModifiedOn: 'text' } }) {}

export class HospitalPfsMapping extends record('zentro.sfa.common.data.HospitalPfsMapping', {
  id: text, hospitalCode: text, hospitalName: text, rate: decimal, potential: integer, base: integer, productCode: text,
  productName: text, status: text, startDate: day, endDate: day,
}, { dates: 'text' }) {}
