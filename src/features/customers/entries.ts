import { boolean, date, integer, listOf, record, text } from '../../framework/record.ts'
import type { CustomerContact, CustomerEducation } from '../../records/customers.ts'
import type { DealerDetail } from '../../records/dealers.ts'
import type { HospitalBedDetailsData, HospitalMasterData } from '../../records/hospitals.ts'
import { placeProperties } from '../../shell/master-rules.ts'

/** What stands in the forms, as long as it isn't saved. */

export class CustomerEntry extends record('customer-entry', {
  ...placeProperties,
  customerName: text,
  gender: text,
  specialityCode: text,
  dateOfBirth: date,
  anniversary: date,
  groupID: text,
  qualification: text,
  customerType: text,
  email: text,
  phone: text,
  potential: integer,
  registrationNo: text,
  maritalStatus: text,
  startDate: date,
  endDate: date,
  availableTime: text,
  practiceType: text,
  clinicName: text,
  sameAddress: boolean,
  photo: text,
  visitingCard: text,
  hospitals: listOf<HospitalMasterData>(),
  chemists: listOf<DealerDetail>(),
  education: listOf<CustomerEducation>(),
}) {}

export class HospitalEntry extends record('hospital-entry', {
  ...placeProperties,
  hospitalName: text,
  hospitalType: text,
  hospitalCategory: text,
  subCategory: text,
  groupID: text,
  totalNoOfBeds: integer,
  photo: text,
  contacts: listOf<CustomerContact>(),
  beds: listOf<HospitalBedDetailsData>(),
}) {}

export class ChemistEntry extends record('chemist-entry', {
  ...placeProperties,
  chemistName: text,
  contactPerson: text,
  endDate: date,
  isCFormAvail: boolean,
  tinNumber: text,
  tinDate: date,
  cstNumber: text,
  cstDate: date,
  phone: text,
  email: text,
}) {}
