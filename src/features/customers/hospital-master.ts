import { addressOf, type FieldSettings } from '../../business/parties/master-rules.ts'
import { getFirstDateOfMonth, getOpenEndDate } from '../../framework/days.ts'
import type { Position } from '../../platform/index.ts'
import { positionTexts } from '../../platform/places.ts'
import type { CustomerGroupingData } from '../../records/call-planning.ts'
import { type CustomerContact, CustomerImageMap } from '../../records/customers.ts'
import { HospitalMasterData } from '../../records/hospitals.ts'
import type { EmployeeDetail } from '../../records/people.ts'
import { CustomerAcccountManagerMap } from '../../records/territories.ts'
import { type FieldCheck, findFault, missing, when, wrongDigits, wrongEmail } from '../../shell/widgets/field-checks.ts'
import type { Sent } from './customer-master.ts'
import type { HospitalEntry } from './entries.ts'

/** How a hospital's address is asked: by names that are typed, out of lists, in short out of lists, or only its state. */
export type HospitalAddress = 'typed' | 'listed' | 'short' | 'state'

const lacks = missing<HospitalEntry>

const addressChecks: Record<HospitalAddress, FieldCheck<HospitalEntry>[]> = {
  typed: [
    lacks('cityName', 'Please Enter The City Name'),
    lacks('locationName', 'Please Enter The Area Name'),
    lacks('address', 'Please Select Address'),
    lacks('pincode', 'Please Enter the Pincode Number'),
    ...wrongDigits<HospitalEntry>(
      'pincode',
      6,
      'Pincode should be in 6 digits in Hospital Address',
      'Pincode should be Numeric in Hospital Address',
    ),
  ],
  listed: [
    lacks('cityCode', 'Please Select The City Name'),
    lacks('locationCode', 'Please Select The Area Name'),
    lacks('address', 'Please Select Address'),
    lacks('pincode', 'Please Select Pincode'),
  ],
  short: [
    lacks('cityCode', 'Please Select The City Name'),
    lacks('locationCode', 'Please Select The Area Name'),
    lacks('pincode', 'Please Select Pincode'),
  ],
  state: [],
}

const contactChecks: FieldCheck<CustomerContact>[] = [
  ...wrongDigits<CustomerContact>('mobileNo', 10, 'Mobile should be in 10 digits ', 'Mobile should be Numeric '),
  wrongEmail('emailID'),
]

const sameBedType = 'Bed type is already added Please select different Bed type in Bed details '

export function hospitalChecks(settings: FieldSettings, address: HospitalAddress): FieldCheck<HospitalEntry>[] {
  const demanded = (name: string, field: keyof HospitalEntry & string, message: string): FieldCheck<HospitalEntry>[] =>
    when(settings.demands(name), lacks(field, message))
  return [
    ...demanded('Hospital Name', 'hospitalName', 'Please Enter Hospital Name'),
    ...demanded('Type', 'hospitalType', 'Please Select Hospital Type'),
    ...demanded('Hospital Category', 'hospitalCategory', 'Please Select Hospital Category'),
    ...demanded('Sub Category', 'subCategory', 'Please Select Hospital SubCategory'),
    ...demanded('Hospital Route', 'groupID', 'Please Select Hospital Grouping'),
    lacks('countryCode', 'Please Select Country Name'),
    lacks('stateCode', 'Please Select State Name'),
    ...when(settings.hasDistricts, lacks('districtCode', 'Please Select The District Name')),
    ...addressChecks[address],
    ...contactChecks.map(
      (check): FieldCheck<HospitalEntry> => [
        'contacts',
        ({ contacts = [] }) => contacts.some(contact => findFault(contact, [check])),
        check[2],
      ],
    ),
    [
      'beds',
      ({ beds = [] }) => {
        const types = beds.flatMap(({ bedType }) => bedType ?? [])
        return new Set(types).size < types.length
      },
      sameBedType,
    ],
  ]
}

interface HospitalAbout {
  employee: EmployeeDetail
  position: Position | undefined
  /** The group in which the hospital is visited. */
  route?: CustomerGroupingData | undefined
  /** Where the server has the picture, when it has been sent already. */
  imagePath?: string | undefined
}

export function hospitalRequest(
  entry: HospitalEntry,
  { employee, position, route, imagePath }: HospitalAbout,
  now = new Date(),
): Sent {
  const { hospitalName, hospitalType, hospitalCategory, subCategory, totalNoOfBeds, photo } = entry
  const period = { startDate: getFirstDateOfMonth(now), endDate: getOpenEndDate() }
  const { divisionID: divisionCode, accountManagerCode } = employee
  return {
    data: {
      HOSPITAL_MASTER: new HospitalMasterData().with({
        hospitalName,
        hospitalType,
        hospitalCategory,
        subCategory,
        totalNoOfBeds,
        ...period,
        ...(position && positionTexts(position)),
      }),
      POSTAL_ADDRESS_DETAILS: addressOf(entry).with({ addressOwnerType: 'Hospital' }),
      CUST_ACCMGR_MAP: new CustomerAcccountManagerMap().with({
        divisionCode,
        accountManagerCode,
        createdOn: now,
        ...period,
      }),
      HOSPITAL_GROUPING_DETAILS: route,
      CUSTOMER_IMAGES: photo ? new CustomerImageMap().with({ localFilePath: photo, imagePath }) : undefined,
    },
    lists: {
      CUSTOMER_CONTACT_DETAILS: entry.contacts,
      HOSPITAL_CATEGORY_DETAILS: entry.beds?.filter(({ numberOfBed }) => numberOfBed !== undefined),
    },
  }
}
