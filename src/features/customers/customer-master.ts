import { addressOf, type FieldSettings } from '../../business/parties/master-rules.ts'
import { getFirstDateOfMonth, getOpenEndDate } from '../../framework/days.ts'
import type { BusinessData } from '../../framework/record.ts'
import type { ListValue } from '../../framework/records/foundation.ts'
import type { Position } from '../../platform/index.ts'
import { ifPrecise, positionTexts } from '../../platform/places.ts'
import { EmailAddress, Phone } from '../../records/contact.ts'
import { Customer, CustomerEducation, CustomerImageMap } from '../../records/customers.ts'
import {
  type FieldCheck,
  missing,
  when,
  wrongDigits,
  wrongEmail,
  wrongMobile,
} from '../../shell/widgets/field-checks.ts'
import type { CustomerEntry } from './entries.ts'

const lacks = missing<CustomerEntry>

/** What has to be mended before a new doctor can be saved; `online` ones have their city and area from lists. */
export function customerMasterChecks(settings: FieldSettings, online: boolean): FieldCheck<CustomerEntry>[] {
  const demanded = (name: string, field: keyof CustomerEntry & string, message: string): FieldCheck<CustomerEntry>[] =>
    when(settings.demands(name), lacks(field, message))
  return [
    ...when(
      settings.hasPictures && settings.names('Customer Image'),
      lacks('photo', 'Please upload customer photo in customer images'),
    ),
    ...demanded('Customer Name', 'customerName', 'Please Enter Customer Name in customer Details'),
    ...demanded('Gender', 'gender', 'Please select the Gender in customer Details'),
    ...demanded('Customer Type', 'customerType', 'Please select Customer Type in customer Details'),
    ...demanded('Specialization', 'specialityCode', 'Please select Customer Specialization in customer Details'),
    ...demanded('Qualification', 'qualification', 'Please Enter Customer Qualification in customer Details'),
    ...demanded('Potential', 'potential', 'Please Enter Customer Potential in customer Details'),
    ...demanded('Reg.No', 'registrationNo', 'Please Enter Reg.No in customer Details'),
    ...demanded('Marital', 'maritalStatus', 'Please select Customer Marital Status in customer Details'),
    ...demanded('DOB', 'dateOfBirth', 'Please select DOB in customer Details'),
    ...demanded('DOA', 'anniversary', 'Please select DOA in customer Details'),
    wrongEmail('email'),
    ...wrongMobile<CustomerEntry>('phone'),
    ...when(settings.shows('Customer Type'), lacks('customerType', 'Please select Customer Type')),
    lacks('countryCode', 'Please select country Name in Customer Address'),
    lacks('stateCode', 'Please select state Name'),
    ...when(settings.hasDistricts, lacks('districtCode', 'Please Select The District Name')),
    ...(online
      ? [
          lacks('cityCode', 'Please select city Name'),
          lacks('locationCode', 'Please select area Name'),
          lacks('pincode', 'Please enter pincode'),
        ]
      : [
          lacks('cityName', 'Please Enter  city Name'),
          lacks('locationName', 'Please enter AreaName'),
          lacks('pincode', 'Please enter pincode'),
          ...wrongDigits<CustomerEntry>(
            'pincode',
            6,
            'Pincode should be in 6 digits in Customer Address',
            'Pincode should be Numeric in Customer Address',
          ),
        ]),
    lacks('hospitals', 'Please select Hospital'),
  ]
}

/** What `request` takes beside the service's name. */
export interface Sent {
  data: Record<string, BusinessData | undefined>
  lists: Record<string, readonly BusinessData[] | undefined>
}

const picture = (path: string | undefined, imagePath?: string): CustomerImageMap | undefined =>
  path ? new CustomerImageMap().with({ localFilePath: path, imagePath }) : undefined

export interface CustomerAbout {
  specialities: readonly ListValue[]
  position: Position | undefined
  /** Where the server has the pictures, when they have been sent already. */
  sent?: { photo?: string | undefined; visitingCard?: string | undefined }
}

export function customerMasterRequest(
  entry: CustomerEntry,
  { specialities, position, sent = {} }: CustomerAbout,
  now = new Date(),
): Sent {
  const { customerName, gender, specialityCode, customerType, qualification, potential } = entry
  const { registrationNo, maritalStatus, dateOfBirth, anniversary: anniversarydate } = entry
  const place = ifPrecise(position)
  const customer = new Customer().with({
    customerName,
    gender,
    specialityCode,
    customerType,
    qualification,
    potential,
    registrationNo,
    maritalStatus,
    dateOfBirth,
    anniversarydate,
    speciality: specialities.find(({ code }) => code === specialityCode)?.description,
    startDate: getFirstDateOfMonth(now),
    endDate: getOpenEndDate(),
    status: 'New',
    ...(place && positionTexts(place)),
  })
  const addressOwnerType = 'Customer'
  return {
    data: {
      CUSTOMER: customer,
      POSTAL_ADDRESS: addressOf(entry).with({ addressOwnerType, addressType: 'Permanent' }),
      PHONE: entry.phone ? new Phone().with({ addressOwnerType, phoneNo: entry.phone }) : undefined,
      EMAIL_ADDRESS: entry.email ? new EmailAddress().with({ addressOwnerType, emailID: entry.email }) : undefined,
      CUSTOMER_IMAGES: picture(entry.photo, sent.photo),
      VISITINGCARD_IMAGES: picture(entry.visitingCard, sent.visitingCard),
    },
    lists: {
      CUSTOMER_EDUCATION_BEAN: qualification
        ? [new CustomerEducation().with({ courseName: qualification })]
        : undefined,
      HOSPITAL_MAPPING_LIST: entry.hospitals,
    },
  }
}
