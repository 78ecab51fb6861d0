/*
 * Checks what a user enters on a programme's forms and turns it into requests. The checks are
 * tables of a field, a test that is true when something is wrong, and the message for it. The
 * request functions rename the entry's fields to those of the records and add what the user isn't
 * asked for, such as the period, owner and status. They don't check anything themselves and store
 * nothing, so the checks belong before them and the sending after. The brand programme has only
 * checks here.
 */
import { getOpenEndDate, getToday } from '../../framework/days.ts'
import { newBigIntegerRecordId, newNumericId } from '../../framework/ids.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import { PostalAddress } from '../../records/contact.ts'
import { Customer, CustomerContact, CustomerImageMap } from '../../records/customers.ts'
import { HospitalMasterData } from '../../records/hospitals.ts'
import { PurchaseOrderMaster } from '../../records/orders.ts'
import type { EmployeeDetail } from '../../records/people.ts'
import { CustomerAcccountManagerMap } from '../../records/territories.ts'
import { type FieldCheck, missing } from '../../shell/widgets/field-checks.ts'
import type { Sent } from './customer-master.ts'
import type {
  BrandProgrammeEntry,
  ProgrammeCustomerEntry,
  ProgrammeHospitalEntry,
  ProgrammeOrderEntry,
} from './entries.ts'
import { containsDigit, containsSpace, containsSpecialCharacter } from './text-checks.ts'

// A client's programme: its doctors, its hospitals, and what it gives to the doctors.

/** A text that holds what it mustn't. */
const wrongText = <E>(field: keyof E & string, contains: (text: string) => boolean, message: string): FieldCheck<E> => [
  field,
  entry => contains(String(entry[field] ?? '')),
  message,
]

/**
 * Fixes the type of the entry, so that a field name it doesn't have fails to compile. It changes
 * nothing at run time.
 */
const noDoctor = missing<ProgrammeCustomerEntry>

/**
 * A text that isn't there counts as empty for the checks on its characters, so only the check for
 * a missing value speaks of it. Of the two checks on hospitals, the first is for an entry that has
 * no list at all.
 */
export const programmeCustomerChecks: FieldCheck<ProgrammeCustomerEntry>[] = [
  noDoctor('customerName', 'Please enter Doctor Name'),
  wrongText('customerName', containsSpecialCharacter, 'The Special characters are not allowed in Doctor Name'),
  wrongText('customerName', containsDigit, 'The Number is not allowed in Doctor Name'),
  noDoctor('specialityCode', 'Please select Speciality'),
  noDoctor('customerCode', 'Please enter Soravi code'),
  wrongText('customerCode', containsSpecialCharacter, 'The Special characters are not allowed in Soravi code'),
  wrongText('customerCode', containsSpace, 'The Space is not allowed in Soravi code'),
  noDoctor('engagement', 'Please select  engagement'),
  ['hospitals', ({ hospitals }) => !hospitals, 'Please add hospital mapping by click on add image'],
  noDoctor('hospitals', 'Please add atleast one hospital on hospital mapping '),
]

/** The doctor is to be found at the first of the hospitals. `placeId` names the place in the user's territory. */
export function programmeCustomerRequest(
  entry: ProgrammeCustomerEntry,
  specialities: readonly ListValue[],
  { accountManagerCode, divisionID: divisionCode }: EmployeeDetail,
  placeId = newNumericId(),
): Sent {
  const { customerName, customerCode, specialityCode, engagement, visits, hospitals = [] } = entry
  // With no hospital an empty one stands in, so the address is made without codes instead of
  // failing here.
  const [{ countryCode, stateCode, cityCode, locationCode, pincode } = new HospitalMasterData()] = hospitals
  // Shared by the doctor and his place in the territory, so that both begin and end on the same
  // days.
  const period = { startDate: getToday(), endDate: getOpenEndDate() }
  // The doctor's code is what ties the three records together: it is the customer's code, the
  // map's customer and the owner of the address. The speciality's description is looked up by its
  // code and stays undefined if the list doesn't have it.
  return {
    data: {
      CUSTOMER: new Customer().with({
        customerName,
        customerCode,
        specialityCode,
        speciality: specialities.find(({ code }) => code === specialityCode)?.description,
        customerCategory: engagement,
        customerRating: visits,
        ...period,
      }),
      CUST_ACCMGR_MAP: new CustomerAcccountManagerMap().with({
        id: placeId,
        customerCode,
        accountManagerCode,
        divisionCode,
        ...period,
      }),
      POSTAL_ADDRESS: new PostalAddress().with({
        id: newBigIntegerRecordId(),
        addressOwnerID: customerCode,
        addressOwnerType: 'Customer',
        country: countryCode,
        state: stateCode,
        city: cityCode,
        location: locationCode,
        postalCode: pincode,
      }),
    },
    lists: { HOSPITAL_MAPPING_LIST: hospitals },
  }
}

const noHospital = missing<ProgrammeHospitalEntry>

/**
 * The name must be there, but the phone may be left out: an empty one passes both checks on its
 * length. Otherwise it needs 10 to 12 characters, so 9 fail the first check and 13 the second.
 */
const person = (
  field: 'decider' | 'buyer',
  phone: 'deciderPhone' | 'buyerPhone',
  name: string,
  phoneName: string,
): FieldCheck<ProgrammeHospitalEntry>[] => [
  noHospital(field, `Please enter ${name} Name`),
  wrongText(field, containsSpecialCharacter, `${name} name not allow special characters`),
  [
    phone,
    ({ [phone]: number = '' }) => !!number && number.length < 10,
    `${phoneName} Mob.No should be minimus 10 digits`,
  ],
  [phone, ({ [phone]: number = '' }) => number.length > 12, `${phoneName} Mob.No should not be more than 12 digits`],
]

/**
 * The two persons go through the same four checks, each with its own fields and wording.
 */
export const programmeHospitalChecks: FieldCheck<ProgrammeHospitalEntry>[] = [
  noHospital('accountName', 'Please enter Account Name'),
  wrongText('accountName', containsSpecialCharacter, 'Account Name not allow special characters'),
  noHospital('stateCode', 'Please select state'),
  noHospital('cityCode', 'Please select city'),
  ...person('decider', 'deciderPhone', 'Key Decision Maker', 'key Decision Maker'),
  ...person('buyer', 'buyerPhone', 'Purchase Manager', 'Purchase Manager'),
]

/** `place` is the name of the city. */
export function programmeHospitalRequest(
  entry: ProgrammeHospitalEntry,
  place: string | undefined,
  { accountManagerCode }: EmployeeDetail,
): Sent {
  // None of the records made here carries an id of the hospital, unlike the doctor's request,
  // where the user enters the code.
  const { accountName: hospitalName, countryCode: country, stateCode: state, cityCode: city } = entry
  // The designation is what tells the two contacts apart. Both are sent, and a phone that wasn't
  // entered stays undefined.
  const contact = (designation: string, contactPersonName?: string, mobileNo?: string) =>
    new CustomerContact().with({ designation, contactPersonName, mobileNo })
  const period = { startDate: getToday(), endDate: getOpenEndDate() }
  return {
    data: {
      HOSPITAL_MASTER_DATA: new HospitalMasterData().with({
        hospitalName,
        place,
        status: 'New',
        ...period,
      }),
      HOSPITAL_EMPLOYEE_MAP_DATA: new CustomerAcccountManagerMap().with({ accountManagerCode, ...period }),
      HOSPITAL_ADDRESS: new PostalAddress().with({
        addressType: 'Permanent',
        country,
        state,
        city,
        status: 'Active',
        location: 'NA',
        postalCode: 'NA',
      }),
    },
    lists: {
      CONTACT_LIST: [
        contact('KEYDECISIONMAKER', entry.decider, entry.deciderPhone),
        contact('PURCHASEMANAGER', entry.buyer, entry.buyerPhone),
      ],
    },
  }
}

/**
 * A function, so that the present moment is taken when the checks are made and not when the module
 * loads; a caller can also pass a fixed one. A missing date counts as now and so isn't in the
 * future, which leaves it to the first check. The limits themselves still pass: 99 pharmacies and
 * 999 prescriptions are accepted, 100 and 1000 are not.
 */
export const brandProgrammeChecks = (now = new Date()): FieldCheck<BrandProgrammeEntry>[] => [
  missing('metDate', 'Please select Dr Met Date'),
  ['metDate', ({ metDate = now }) => metDate > now, 'Please select current date /past date'],
  ['pharmacies', ({ pharmacies = 0 }) => pharmacies > 99, 'More than 2 digits not allowed in no.of pharmacies'],
  missing('prescriptions', 'Please enter No.of prescriptions generated'),
  [
    'prescriptions',
    ({ prescriptions = 0 }) => prescriptions > 999,
    'More than 3 digits not allowed in  prescriptions generated ',
  ],
]

const noOrder = missing<ProgrammeOrderEntry>

/**
 * A missing support value becomes NaN, which isn't below 0, so only the check for a missing value
 * reports it; -5 is reported by the one after. Documents may be left out, but one without a local
 * file is enough to stop the order.
 */
export const programmeOrderChecks = (now = new Date()): FieldCheck<ProgrammeOrderEntry>[] => [
  noOrder('rxUpdate', 'Please enter RX Update.'),
  noOrder('supportValue', 'Please enter Support In Value.'),
  ['supportValue', ({ supportValue }) => Number(supportValue) < 0, 'Please enter Support In Value.'],
  noOrder('metDate', 'Please select Dr. metdate.'),
  ['metDate', ({ metDate }) => !!metDate && metDate > now, 'The Dr.met date is not allowed future date.'],
  // Remarks are kept with the picture that they are about.
  [
    'documents',
    ({ documents = [] }) => documents.some(({ localFilePath }) => !localFilePath),
    'Please take a picture first.',
  ],
]

/**
 * The order goes to the party as a customer, under the code that the caller passes, which may be
 * undefined.
 */
export function programmeOrderRequest(entry: ProgrammeOrderEntry, partyCode: string | undefined): Sent {
  // The update on prescriptions travels as the order's location remarks, and the support as its
  // value. If no documents were entered, the list below stays undefined and isn't an empty one.
  const { rxUpdate: locationRemarks, supportValue: orderValue, metDate: orderDate, documents } = entry
  return {
    data: {
      CUSTOMER_ORDER: new PurchaseOrderMaster().with({
        partyType: 'Customer',
        partyCode,
        orderDate,
        orderValue,
        locationRemarks,
      }),
    },
    lists: {
      DOCUMENT_LIST: documents?.map(({ localFilePath, remarks }) =>
        new CustomerImageMap().with({ localFilePath }).setPropertyValue('remarks', remarks),
      ),
    },
  }
}
