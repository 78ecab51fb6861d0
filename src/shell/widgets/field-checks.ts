import { mobileNumberValidator } from '../../toolkit/text-field.ts'

/** A fault that an entry may have: the field in which it lies, whether it is there, and what the user reads. */
export type FieldCheck<E> = readonly [field: keyof E & string, isWrong: (entry: E) => boolean, message: string]

export const findFault = <E>(entry: E, checks: readonly FieldCheck<E>[]): FieldCheck<E> | undefined =>
  checks.find(([, isWrong]) => isWrong(entry))

/** Nothing, blanks only, or an empty list. */
const isEmpty = (value: unknown): boolean =>
  Array.isArray(value) ? !value.length : value === undefined || value === null || !String(value).trim()

const textOf = (value: unknown): string => String(value ?? '').trim()

export const missing = <E>(field: keyof E & string, message: string): FieldCheck<E> => [
  field,
  entry => isEmpty(entry[field]),
  message,
]

/** A range of days whose end lies before its start. */
export const endsEarly = <E>(start: keyof E & string, end: keyof E & string, message: string): FieldCheck<E> => [
  end,
  entry => Number(entry[end]) < Number(entry[start]),
  message,
]

/** The checks, or fields, that there are in this case only. */
export const when = <T>(holds: boolean, ...items: T[]): T[] => (holds ? items : [])

/** The checks, but only of what the user has changed: what stood there before may be a landline that another form takes. */
export const ifChanged = <E>(before: E | undefined, ...checks: FieldCheck<E>[]): FieldCheck<E>[] =>
  checks.map(([field, isWrong, message]) => [
    field,
    entry => entry[field] !== before?.[field] && isWrong(entry),
    message,
  ])

export const isEmail = (address: string): boolean => /^[\w.%+-]+@[a-z\d.-]+\.[a-z]{2,10}$/i.test(address)

export const wrongEmail = <E>(field: keyof E & string): FieldCheck<E> => [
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
): FieldCheck<E>[] => [
  [field, entry => /^\d+$/.test(textOf(entry[field])) && textOf(entry[field]).length !== length, wrongLength],
  [field, entry => /\D/.test(textOf(entry[field])), notNumeric],
]

/** Told while the number is typed. */
export const mobileFault = (number: string): string | undefined => mobileNumberValidator(number)[0]

export const wrongMobile = <E>(field: keyof E & string): FieldCheck<E>[] =>
  wrongDigits(field, 10, 'Mobile No. should be in 10 digits ', 'Mobile No. should Be Numeric ')
