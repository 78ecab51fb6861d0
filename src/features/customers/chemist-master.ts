import { defaultCategory } from '../../business/orders/order-terms.ts'
import { addressOf, type FieldSettings } from '../../business/parties/master-rules.ts'
import { getFirstDateOfMonth, getOpenEndDate, getToday } from '../../framework/days.ts'
import { copyBusinessData } from '../../framework/record.ts'
import { EmailAddress, Phone } from '../../records/contact.ts'
import { DealerContact, DealerDetail } from '../../records/dealers.ts'
import {
  type FieldCheck,
  ifChanged,
  missing,
  when,
  wrongDigits,
  wrongEmail,
  wrongMobile,
} from '../../shell/widgets/field-checks.ts'
import type { Sent } from './customer-master.ts'
import { ChemistEntry } from './entries.ts'

const lacks = missing<ChemistEntry>

/** `before` is the chemist who is changed. */
export function chemistChecks(
  settings: FieldSettings,
  before?: ChemistEntry,
  today = getToday(),
): FieldCheck<ChemistEntry>[] {
  const demanded = (name: string, field: keyof ChemistEntry & string, message: string): FieldCheck<ChemistEntry>[] =>
    when(settings.demands(name), lacks(field, message))
  return [
    lacks('chemistName', 'Please enter chemist name in chemist details'),
    ...demanded('Contact Person', 'contactPerson', 'Please enter contact person name'),
    ['endDate', ({ endDate }) => !!endDate && endDate < today, 'End date should not be less than today date.'],
    lacks('countryCode', 'Please select country name in chemist address'),
    lacks('stateCode', 'Please select state Name'),
    ...when(settings.hasDistricts, lacks('districtCode', 'Please select district name')),
    lacks('cityCode', 'Please select city'),
    lacks('locationCode', 'Please select area '),
    lacks('address', 'Please enter address'),
    lacks('pincode', 'Please enter pincode'),
    ...wrongDigits<ChemistEntry>(
      'pincode',
      6,
      'The pin code. should be in 6 digits ',
      'The pin code should Be Numeric ',
    ),
    ...demanded('E-Mail', 'email', 'Please enter email id'),
    ...ifChanged<ChemistEntry>(before, wrongEmail('email')),
    ...demanded('Mobile No', 'phone', 'Please enter mobile number'),
    ...ifChanged(before, ...wrongMobile<ChemistEntry>('phone')),
  ]
}

/** A stored chemist as its form shows it. The server keeps the contact person and the e-mail in fields of other names. */
export const chemistEntryOf = (chemist: DealerDetail): ChemistEntry =>
  copyBusinessData(chemist, new ChemistEntry()).with({
    chemistName: chemist.dealerName,
    contactPerson: chemist.dealerTypeCode,
    landmark: chemist.area,
    email: chemist.brnNumber,
  })

/** What the server gets: a new chemist, or the changes of the stored one, with what has ended. */
export function chemistRequest(entry: ChemistEntry, stored?: DealerDetail, now = new Date()): Sent {
  const { chemistName: dealerName, endDate, tinDate, cstDate, isCFormAvail = false } = entry
  // An empty text clears what the server has.
  const cleared = stored ? '' : undefined
  const { tinNumber = cleared, cstNumber = cleared, contactPerson = cleared } = entry
  const chemist = new DealerDetail().with({
    dealerName,
    endDate,
    tinNumber,
    tinDate,
    cstNumber,
    cstDate,
    isCFormAvail,
    category: stored?.category || defaultCategory,
    ...(stored ? { dealerCode: stored.dealerCode } : { dealerType: 'Chemist', startDate: getFirstDateOfMonth(now) }),
  })
  const addressOwnerType = 'Chemist'
  const open = getOpenEndDate()
  const ended = stored && { endDate: now }
  const phone = entry.phone ? { addressOwnerType, phoneNo: entry.phone, endDate: open } : ended
  const email = entry.email ? { addressOwnerType, emailID: entry.email, endDate: open } : ended
  const data = {
    CHEMIST_SAVE_DETAILS: chemist,
    CHEMIST_ADDRESS_DETAILS: addressOf(entry).with({
      addressOwnerType,
      addressType: 'Present',
      landmark: entry.landmark,
    }),
    CHEMIST_PHONE_DETAILS: phone && new Phone().with(phone),
    CHEMIST_EMAIL_DETAILS: email && new EmailAddress().with(email),
    CHEMIST_CONTACT_PERSON_DETAILS: new DealerContact().with({ personName: contactPerson }),
  }
  return { data, lists: {} }
}
