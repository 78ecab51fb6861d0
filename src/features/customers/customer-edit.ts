import { addressOf, type FieldSettings } from '../../business/parties/master-rules.ts'
import type { FrameworkContext } from '../../framework/context.ts'
import { getFirstDateOfMonth, getOpenEndDate, getToday } from '../../framework/days.ts'
import { copyBusinessData } from '../../framework/record.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import type { Position } from '../../platform/index.ts'
import { ifPrecise, positionOf, positionTexts } from '../../platform/places.ts'
import { CustomerGroupingData } from '../../records/call-planning.ts'
import { EmailAddress, Phone } from '../../records/contact.ts'
import { Customer, CustomerAnniversary, CustomerAvailableTime, CustomerEducation } from '../../records/customers.ts'
import { DealerCustomerMap, DealerDetail } from '../../records/dealers.ts'
import {
  endsEarly,
  type FieldCheck,
  ifChanged,
  missing,
  when,
  wrongDigits,
  wrongEmail,
  wrongMobile,
} from '../../shell/widgets/field-checks.ts'
import type { Sent } from './customer-master.ts'
import { CustomerEntry } from './entries.ts'

const lacks = missing<CustomerEntry>

/** These checks hold while no mobile number is entered: who has one can be asked for the rest. */
const unlessReached = (checks: readonly FieldCheck<CustomerEntry>[]): FieldCheck<CustomerEntry>[] =>
  checks.map(([field, isWrong, message]) => [field, entry => !entry.phone && isWrong(entry), message])

/** `before` is the doctor who is changed. */
export function customerEditChecks(
  settings: FieldSettings,
  before?: CustomerEntry,
  today = getToday(),
): FieldCheck<CustomerEntry>[] {
  const isNew = !before
  const demanded = (name: string, field: keyof CustomerEntry & string, message: string): FieldCheck<CustomerEntry>[] =>
    when(settings.demands(name), lacks(field, message))
  const later = (field: 'dateOfBirth' | 'anniversary'): FieldCheck<CustomerEntry> => [
    field,
    ({ [field]: date }) => !!date && date > today,
    'DOB date should not be greaterthan today date.',
  ]
  return [
    lacks('customerName', 'Please Enter Customer Name in customer Details'),
    ...when(settings.names('Doctor Type'), lacks('customerType', 'Please select Customer Type')),
    ...ifChanged<CustomerEntry>(before, wrongEmail('email')),
    ...ifChanged(before, ...wrongMobile<CustomerEntry>('phone')),
    ...unlessReached(demanded('Gender', 'gender', 'Please select Gender')),
    ...unlessReached(demanded('Specialization', 'specialityCode', 'Please select Specialization')),
    ...demanded('DOB', 'dateOfBirth', 'Please select  DOB'),
    later('dateOfBirth'),
    ...demanded('DOA', 'anniversary', 'Please select  DOA'),
    later('anniversary'),
    ...when(isNew, lacks('groupID', 'Please select Customer Group')),
    ...demanded('Potential', 'potential', 'Please enter Potential'),
    ...demanded('Reg.No', 'registrationNo', 'Please enter Reg.No'),
    ...demanded('Qualification', 'qualification', 'Please enter Qualification'),
    ...demanded('Marital', 'maritalStatus', 'Please select Marital'),
    ...demanded('Time', 'availableTime', 'Please select available time'),
    lacks('countryCode', 'Please select country Name in Customer Address'),
    lacks('stateCode', 'Please select state Name'),
    ...when(settings.hasDistricts, lacks('districtCode', 'Please Select The District Name')),
    lacks('cityCode', 'Please select city Name'),
    lacks('locationCode', 'Please select area Name'),
    lacks('address', 'Please enter address'),
    lacks('pincode', 'Please enter pincode'),
    ...wrongDigits<CustomerEntry>('pincode', 6, 'Pin Code should be in 6 digits ', 'Pin Code  should Be Numeric '),
    ...when<FieldCheck<CustomerEntry>>(isNew, [
      'startDate',
      ({ startDate }) => !!startDate && startDate < today,
      'Start date should not be less than today date.',
    ]),
    endsEarly('startDate', 'endDate', 'End date should not be less than start date.'),
    lacks('chemists', 'Please select Chemist '),
  ]
}

/** What the answer tells of the doctor who is changed, as his form shows it. */
export function customerEntryOf(answer: FrameworkContext): CustomerEntry | undefined {
  const customer = answer.output(Customer, 'SELECTED_CUSTOMER_DETAILS')
  if (!customer) return undefined
  return copyBusinessData(customer, new CustomerEntry()).with({
    pincode: customer.postel,
    anniversary: customer.anniversarydate,
    availableTime: answer.output(CustomerAvailableTime, 'CUSTOMER_AVAILABLE_TIME_BEAN')?.startTime,
    chemists: answer.list(DealerDetail, 'ALREADY_CUSTOMER_CHEMIST_MAPPED_DETAILS_LIST'),
    education: answer.list(CustomerEducation, 'CUSTOMER_EDUCATION_BEAN'),
  })
}

interface EditAbout {
  specialities: readonly ListValue[]
  position: Position | undefined
  /** The doctor who is changed, and the chemists that were mapped. */
  stored?: { customer: Customer; chemists: readonly DealerDetail[] } | undefined
}

const chemistMap = (dealerCode: string | undefined, startDate: Date | undefined, endDate: Date | undefined) =>
  new DealerCustomerMap().with({ dealerCode, startDate, endDate }).setPropertyValue('SCREEN_MAP_TYPE', 'Chemist')

/** What the server gets: a new doctor, or the changes of one that it knows, with what has ended. */
export function customerEditRequest(
  entry: CustomerEntry,
  { specialities, position, stored }: EditAbout,
  now = new Date(),
): Sent {
  const month = getFirstDateOfMonth(now)
  const open = getOpenEndDate()
  const { customerName, customerType, dateOfBirth, potential, chemists = [], education = [] } = entry
  // Where the firm doesn't ask for them, a new doctor counts from this month on.
  const { startDate = stored ? undefined : now, endDate = stored ? undefined : open } = entry
  // Where he was found at first; the next call is checked against it.
  const place = positionOf(stored?.customer ?? {}) ?? ifPrecise(position)
  const customer = new Customer().with({
    customerName,
    customerType,
    dateOfBirth,
    potential,
    endDate,
    customerCode: stored?.customer.customerCode,
    startDate: startDate && getFirstDateOfMonth(startDate),
    speciality: specialities.find(({ code }) => code === entry.specialityCode)?.description ?? '',
    ...(place && positionTexts(place)),
    // An empty text clears what the server has.
    gender: entry.gender ?? '',
    specialityCode: entry.specialityCode ?? '',
    registrationNo: entry.registrationNo ?? '',
    qualification: entry.qualification ?? '',
    maritalStatus: entry.maritalStatus ?? '',
    email: entry.email ?? '',
    clinicName: entry.clinicName ?? '',
    practiceType: entry.practiceType ?? '',
  })

  // A contact that was emptied ends now.
  const addressOwnerType = 'Customer'
  const period = stored ? { endDate: open } : { startDate: month, endDate: open }
  const ended = stored && { addressOwnerType, endDate: now }
  const email = entry.email ? { addressOwnerType, emailID: entry.email, ...period } : ended
  const phone = entry.phone ? { addressOwnerType, phoneNo: entry.phone, ...period } : ended
  const isFilled = ({ university, courseName }: CustomerEducation) => Boolean(university && courseName)
  const removed = (stored?.chemists ?? []).filter(
    ({ dealerCode }) => !chemists.some(chemist => chemist.dealerCode === dealerCode),
  )
  const { groupID } = entry
  return {
    data: {
      CUSTOMER: customer,
      POSTAL_ADDRESS: addressOf(entry).with({ addressOwnerType, addressType: 'Present' }),
      EMAIL_ADDRESS: email && new EmailAddress().with(email),
      PHONE: phone && new Phone().with(phone),
      CUSTOMER_ANNIVERSARY_BEAN: new CustomerAnniversary().with({ anniversaryDate: entry.anniversary }),
      CUSTOMER_AVAILABLE_TIME_BEAN: new CustomerAvailableTime().with({ startTime: entry.availableTime }),
      CUSTOMER_GROUP_MAPPING_DATA: groupID ? new CustomerGroupingData().with({ groupID }) : undefined,
    },
    lists: {
      CUSTOMER_EDUCATION_BEAN: stored
        ? education.map(row =>
            copyBusinessData(row, new CustomerEducation()).with({
              endDate: row.id && !row.university && !row.courseName ? now : open,
            }),
          )
        : education.filter(isFilled),
      CUSTOMER_CHEMIST_MAPPING: [
        ...chemists.map(({ dealerCode, startDate, endDate }) =>
          stored ? chemistMap(dealerCode, startDate ?? month, endDate ?? open) : chemistMap(dealerCode, month, open),
        ),
        ...removed.map(({ dealerCode, startDate }) => chemistMap(dealerCode, startDate, now)),
      ],
    },
  }
}
