import { placeProperties } from '../../business/parties/master-rules.ts'
import { boolean, date, decimal, integer, listOf, record, text } from '../../framework/record.ts'
import type { CustomerContact, CustomerEducation } from '../../records/customers.ts'
import type { DealerDetail } from '../../records/dealers.ts'
import type {
  ChemistDetailsFGData,
  CompetitorsPrescribedMonth,
  CurrentProductSupportData,
} from '../../records/doctor-profiles.ts'
import type { HospitalBedDetailsData, HospitalMasterData } from '../../records/hospitals.ts'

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

/** A doctor of a client's programme, which has codes of its own. */
export class ProgrammeCustomerEntry extends record('programme-customer-entry', {
  customerName: text,
  specialityCode: text,
  customerCode: text,
  engagement: text,
  visits: text,
  hospitals: listOf<HospitalMasterData>(),
}) {}

/** A doctor's figures for the programme. */
export class ProfileEntry extends record('profile-entry', {
  opd: integer,
  consulationFee: decimal,
  phone: text,
  regular: boolean,
  kol: boolean,
  competitors: listOf<CompetitorsPrescribedMonth>(),
  products: listOf<CurrentProductSupportData>(),
  shares: listOf<ChemistDetailsFGData>(),
  chemistType: text,
  potentialMonth: decimal,
}) {}

/** A hospital of a client's programme with the people who decide. */
export class ProgrammeHospitalEntry extends record('programme-hospital-entry', {
  ...placeProperties,
  accountName: text,
  decider: text,
  deciderPhone: text,
  buyer: text,
  buyerPhone: text,
}) {}

/** A picture of a paper, and what it is about. */
export class ProgrammeDocument extends record('programme-document', { localFilePath: text, remarks: text }) {}

/** What a doctor of the programme was given, and what came of it. */
export class ProgrammeOrderEntry extends record('programme-order-entry', {
  rxUpdate: text,
  supportValue: decimal,
  metDate: date,
  documents: listOf<ProgrammeDocument>(),
}) {}

/** What a doctor's part in a brand programme has come to. */
export class BrandProgrammeEntry extends record('brand-programme-entry', {
  metDate: date,
  pharmacies: integer,
  prescriptions: integer,
  engaged: text,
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
