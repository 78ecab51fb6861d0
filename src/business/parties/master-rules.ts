import type { FrameworkContext } from '../../framework/context.ts'
import { record, text } from '../../framework/record.ts'
import { SystemParameterData } from '../../framework/records/foundation.ts'
import { PostalAddress } from '../../records/contact.ts'
import { mobileNumberValidator } from '../../toolkit/text-field.ts'

/** Where a party is to be found, as masters ask for it: by its code out of a list, or by a name that is typed. */
export const placeProperties = {
  countryCode: text,
  stateCode: text,
  districtCode: text,
  cityCode: text,
  cityName: text,
  locationCode: text,
  locationName: text,
  address: text,
  landmark: text,
  pincode: text,
}

/** Stands for the area in a city whose areas nobody has listed. */
export const noArea = 'NAR01'

/** What is entered in a master's page; each kind adds its own. */
export class PlacedEntry extends record('placed-entry', placeProperties) {}

/** The entered address; its city and area are codes, or names where they are typed. */
export const addressOf = (entry: Omit<Pick<PlacedEntry, keyof typeof placeProperties>, 'landmark'>): PostalAddress =>
  new PostalAddress().with({
    country: entry.countryCode,
    state: entry.stateCode,
    district: entry.districtCode,
    city: entry.cityCode ?? entry.cityName,
    location: entry.locationCode ?? entry.locationName,
    address1: entry.address,
    postalCode: entry.pincode,
  })

/** A fault that an entry may have: the field in which it lies, whether it is there, and what the user reads. */
export type Check<E> = readonly [field: keyof E & string, isWrong: (entry: E) => boolean, message: string]

export const findFault = <E>(entry: E, checks: readonly Check<E>[]): Check<E> | undefined =>
  checks.find(([, isWrong]) => isWrong(entry))

/** Nothing, blanks only, or an empty list. */
const isEmpty = (value: unknown): boolean =>
  Array.isArray(value) ? !value.length : value === undefined || value === null || !String(value).trim()

const textOf = (value: unknown): string => String(value ?? '').trim()

export const missing = <E>(field: keyof E & string, message: string): Check<E> => [
  field,
  entry => isEmpty(entry[field]),
  message,
]

/** The checks that hold in this case only. */
export const when = <E>(holds: boolean, ...checks: Check<E>[]): Check<E>[] => (holds ? checks : [])

export const isEmail = (address: string): boolean =>
  /^[a-zA-Z0-9._%+-]+@[a-zA-Z0-9.-]+\.(?:[a-zA-Z]{2,10})$/.test(address)

export const wrongEmail = <E>(field: keyof E & string): Check<E> => [
  field,
  entry => !isEmpty(entry[field]) && !isEmail(textOf(entry[field])),
  'Invalid E-mail format',
]

/** A number that, once it is given, has so many digits and nothing else. */
export const wrongDigits = <E>(
  field: keyof E & string,
  length: number,
  wrongLength: string,
  notNumeric: string,
): Check<E>[] => [
  [field, entry => /^\d+$/.test(textOf(entry[field])) && textOf(entry[field]).length !== length, wrongLength],
  [field, entry => /\D/.test(textOf(entry[field])), notNumeric],
]

/** Told while the number is typed. */
export const mobileFault = (number: string): string | undefined => mobileNumberValidator(number)[0]

export const wrongMobile = <E>(field: keyof E & string): Check<E>[] =>
  wrongDigits(field, 10, 'Mobile No. should be in 10 digits ', 'Mobile No. should Be Numeric ')

/** Which fields of a master the firm wants to see and to have filled in; it comes with the answer that opens the page. */
export class FieldSettings {
  readonly #required: string
  readonly #mandatory: string
  readonly hasDistricts: boolean
  readonly hasPictures: boolean

  constructor(answer: FrameworkContext) {
    // The phone answers the settings as data, the server as lists.
    const value = (key: string): string =>
      (answer.output(SystemParameterData, key) ?? answer.list(SystemParameterData, key)[0])?.value ?? ''
    this.#required = value('REQUIRED_FIELDS')
    this.#mandatory = value('MANTATORY_FIELDS')
    this.hasDistricts = value('SYSTEM_PARAMTER_LIST').toLowerCase() === 'true'
    this.hasPictures = value('CAMERA_PANEL_DISABLE_SYSPARAM').toLowerCase() !== 'true'
  }

  shows(name: string): boolean {
    return this.#required.includes(name)
  }

  /** What isn't shown can't be demanded. */
  demands(name: string): boolean {
    return this.shows(name) && this.names(name)
  }

  /** For what is always shown. */
  names(name: string): boolean {
    return this.#mandatory.includes(name)
  }
}
