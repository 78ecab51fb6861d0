import type { Decimal } from '../../framework/decimal.ts'
import type { BusinessData } from '../../framework/record.ts'
import type { AnyWidget } from '../../toolkit/panel.ts'

/** The kinds of fields, and what each gives. */
export interface Values {
  text: string
  /** Several lines. */
  lines: string
  phone: string
  email: string
  /** A whole number that is kept as text, such as a pin code. */
  digits: string
  /** How many. */
  count: bigint
  /** How many, in records that keep a small number. */
  number: number
  date: Date
  /** Of a day, such as "09:30". */
  time: string
  /** An amount; zero counts as not entered. */
  rupees: Decimal
  /** An amount without paise; zero is one. */
  wholeRupees: Decimal
  /** An amount with or without paise; zero is one. */
  amount: Decimal
  check: boolean
  /** The code of a record that is chosen from a list. */
  choice: string
  /** One of a few that stand side by side. */
  options: string
  /** The path of a photo. */
  picture: string
  /** Records that a part of the caller's own holds, such as a list of contacts. */
  records: BusinessData[]
}

export interface Common<V> {
  /** Stands at the top of the field once it is filled, from the start where the hint says something else. */
  label?: string
  hint?: string
  /** Marked with a star; so it is when its text has one, or when it may not be left empty. */
  required?: boolean
  /** What the user reads when the field is left empty; it may be without this. */
  missing?: string
  /** What is wrong with a value, in words. */
  check?: (value: V) => string | undefined
}

interface Extras {
  text: { upper?: boolean }
  /**
   * The properties of the choices that are shown and, when it isn't the field's own key, kept. `find` opens a search that
   * may offer others.
   */
  choice: { shows: string; keeps?: string; find?: () => void }
  /** What the user reads, by the value that is kept. */
  options: { options: Record<string, string> }
  /** In a section that opens and closes; only taken now, not out of the phone's gallery. */
  picture: { section?: boolean; cameraOnly?: boolean }
  records: { part: FormPart<BusinessData[]> }
}

export type KeyOf<R, V> = { [P in keyof R]-?: NonNullable<R[P]> extends V ? P : never }[keyof R] & string

/** One field as data: what it asks, and under which key its value stands in the record. */
export type FormField<R> = {
  [K in keyof Values]: Common<Values[K]> & { kind: K; key: KeyOf<R, Values[K]> } & (K extends keyof Extras
      ? Extras[K]
      : object)
}[keyof Values]

export type FieldOf<K extends keyof Values> = FormField<Record<string, Values[K]>> & { kind: K }

/** What a form needs of each of its parts. */
export interface FormPart<V = unknown> {
  widget: AnyWidget
  get: () => V | null | undefined
  set: (value: V | null) => void
  enable: (enabled: boolean) => void
  mark: (why: string) => void
  /** Why what stands there can't be read, in words. As a value it would be empty, and a save would erase what was stored. */
  unreadable?: () => string
  onChange: (run: () => void) => void
  offer?: (choices: readonly BusinessData[]) => void
}
