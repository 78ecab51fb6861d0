import { addressOf, type FieldSettings, placeProperties } from '../../business/parties/master-rules.ts'
import { newPicture } from '../../business/pictures/new-picture.ts'
import { getFirstDateOfMonth, getMonthYearText, getOpenEndDate } from '../../framework/days.ts'
import { type BusinessData, date, listOf, record, text } from '../../framework/record.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import { is } from '../../framework/text.ts'
import type { Position } from '../../platform/index.ts'
import { positionTexts } from '../../platform/places.ts'
import { CustomerGroupMapping } from '../../records/call-planning.ts'
import { DealerContactPersonDetailsData } from '../../records/calls.ts'
import { EmailAddress, Phone } from '../../records/contact.ts'
import { CustomerImageMap } from '../../records/customers.ts'
import { DealerContact, DealerCustomerMap, DealerDetail } from '../../records/dealers.ts'
import type { HospitalMasterData } from '../../records/hospitals.ts'
import type { StockistMasterData } from '../../records/stockists.ts'
import {
  type FieldCheck,
  missing,
  when,
  wrongDigits,
  wrongEmail,
  wrongMobile,
} from '../../shell/widgets/field-checks.ts'

export type TradeParty = 'Retailer' | 'Dealer' | 'Customer'

/** What stands in the form of a new party, as long as it isn't saved. */
export class PartyEntry extends record('party-entry', {
  ...placeProperties,
  partyName: text,
  uniqueId: text,
  careOf: text,
  registrationNo: text,
  typeCode: text,
  decidingAuthority: text,
  groupID: text,
  contactPerson: text,
  contacts: listOf<DealerContactPersonDetailsData>(),
  photo: text,
  phone: text,
  email: text,
  gstin: text,
  gstDate: date,
  stockists: listOf<StockistMasterData>(),
  hospitals: listOf<HospitalMasterData>(),
  subDealers: listOf<DealerDetail>(),
}) {}

/** What the firm wants of its parties beside the fields. */
export interface PartyRules {
  /** The city and the area are typed where the phone works on its own. */
  typed: boolean
  types: readonly ListValue[]
  /** Retailers and customers name who delivers to them; it may be left open. */
  stockists: 'demanded' | 'offered' | undefined
  hospitals: boolean
  picture: boolean
}

const lacks = missing<PartyEntry>

export function partyChecks(
  party: TradeParty,
  settings: FieldSettings,
  { typed, types, stockists, hospitals, picture }: PartyRules,
): FieldCheck<PartyEntry>[] {
  const isCustomer = party === 'Customer'
  const isDealer = party === 'Dealer'
  const isCalledCustomer = ({ typeCode }: PartyEntry): boolean =>
    types.some(({ code, description }) => code === typeCode && is(description, 'customer'))
  return [
    ...when(settings.demands(`${party} Name`), lacks('partyName', `Please enter ${party} name`)),
    ...when(settings.demands(`${party} Type`), lacks('typeCode', `Please select ${party}Type`)),
    ...when(!isDealer, lacks('groupID', 'Please select group')),
    ...when(isCustomer && picture, lacks('photo', 'Please Upload the Customer Image')),
    ...when(isCustomer && settings.shows('Unique ID Number'), lacks('uniqueId', 'Please Enter UniqueID')),
    ...when<FieldCheck<PartyEntry>>(isCustomer && settings.shows('Deciding Authority'), [
      'decidingAuthority',
      entry => !entry.decidingAuthority && isCalledCustomer(entry),
      'Please Select DecidingAuthority Person',
    ]),
    lacks('countryCode', 'Please select country Name'),
    lacks('stateCode', 'Please select state Name'),
    ...when(isDealer && settings.hasDistricts, lacks('districtCode', 'Please Select The District Name')),
    ...(typed
      ? [lacks('cityName', 'Please Enter city Name'), lacks('locationName', 'Please Enter area Name')]
      : [lacks('cityCode', 'Please select city Name'), lacks('locationCode', 'Please select area Name')]),
    lacks('address', 'Please enter address'),
    lacks('pincode', 'Please enter pincode'),
    ...wrongDigits<PartyEntry>('pincode', 6, 'pin No. should be in 6 digits ', 'pin No. should Be Numeric '),
    lacks('phone', 'Please enter MobileNumber'),
    ...wrongMobile<PartyEntry>('phone'),
    wrongEmail('email'),
    ...when(!isDealer && stockists === 'demanded', lacks('stockists', 'Please select stockist')),
    ...when(isDealer && hospitals, lacks('hospitals', 'Please select Hospital')),
  ]
}

/** Whom the party belongs to, and where the phone is. */
export interface PartyAbout {
  employeeCode: string | undefined
  accountManagerCode: string | undefined
  position: Position | undefined
  /** What the firm calls the chosen type of party. */
  typeName?: string | undefined
  /** Where the server has the picture, when it has been sent already. */
  imagePath?: string | undefined
}

/** What saves a new party, on the phone or on the server. */
export function partyRequest(
  party: TradeParty,
  entry: PartyEntry,
  { employeeCode: createdBy, accountManagerCode: accountmanagerCode, position, typeName, imagePath }: PartyAbout,
  now = new Date(),
): { data: Record<string, BusinessData | undefined>; lists: Record<string, BusinessData[] | undefined> } {
  const { phone: phoneNo, email: emailID, photo, groupID, contactPerson, contacts = [] } = entry
  const made = { createdOn: now, createdBy }
  const period = { startDate: getFirstDateOfMonth(now), endDate: getOpenEndDate() }
  const person = contactPerson && new DealerContactPersonDetailsData().with({ contactpersonname: contactPerson })
  return {
    data: {
      DEALERCUSTOMERMAP: new DealerCustomerMap().with({ accountmanagerCode, ...period }),
      CUSTOMER_GROUPING_MAP: groupID
        ? new CustomerGroupMapping().with({
            groupID,
            status: 'Active',
            ...period,
            effectiveMonth: getMonthYearText(now),
          })
        : undefined,
      DEALER_DETAIL: new DealerDetail().with({
        ...made,
        ...period,
        status: 'New',
        dealerName: entry.partyName,
        dealerType: entry.typeCode,
        uniqueIdNumber: entry.uniqueId,
        place: entry.careOf,
        brnNumber: entry.registrationNo,
        decidingAuthority: entry.decidingAuthority,
        tinNumber: entry.gstin,
        tinDate: entry.gstDate,
        ...(position && positionTexts(position)),
      }),
      DEALER_CONTACT: new DealerContact().with(made).setPropertyValue('SCREEN_TYPE', party),
      EMAIL_ADDRESS: new EmailAddress().with({ emailID }),
      PHONE: new Phone().with({ phoneNo }),
      POSTAL_ADDRESS: addressOf(entry).with({ landmark: entry.landmark }),
      DEALER_IMAGE_DETAILS: photo
        ? newPicture(typeName, photo, imagePath).setPropertyValue('PRIMARY_KEY', 'id')
        : new CustomerImageMap(),
    },
    lists: {
      HOSPITAL_MAPPING_LIST: entry.hospitals,
      SUB_DEALER_MAP_LIST: entry.subDealers,
      RETAILER_STOCKIST_MAP_INPUT_DATA: entry.stockists ?? [],
      DEALER_CONTACT_PERSON_DETAILS: person ? [person] : contacts,
    },
  }
}
