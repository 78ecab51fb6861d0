import { formatDate, parseDate } from './dates.ts'
import { Decimal } from './decimal.ts'

/** How a property's values are typed, stored and sent. */
export type Kind =
  | 'text'
  | 'integer'
  | 'long'
  | 'bigInteger'
  | 'double'
  | 'decimal'
  | 'boolean'
  | 'date'
  | 'day'
  | 'timestamp'
  | 'record'
  | 'list'
  | 'map'

interface Prop<T = unknown> {
  kind: Kind
  /** Key in map, text form, JSON and table, when it is not the property's name. */
  key?: string
  /** Key in the text form, when it is another one again. */
  textKey?: string
  /** Name by which it sorts in the RPC form, when its own sorts elsewhere. */
  rpc?: string
  /** Not in the text form, only read from it, or only written. */
  text?: false | 'read' | 'write'
  /** The text writer looks only there; "either" excepts a property from the class's `typedOnly`. */
  from?: 'field' | 'map' | 'either'
  /** No column of the local table. */
  column?: false
  /** A further effect of the setter. */
  set?: (record: BusinessData, value: unknown) => void
  /** Carries the type only. */
  readonly type?: T
}

type DateForm = 'ms' | 'text'

export const text: Prop<string> = { kind: 'text' }
export const integer: Prop<number> = { kind: 'integer' }
/** Of at most 64 bits. */
export const long: Prop<bigint> = { kind: 'long' }
export const bigInteger: Prop<bigint> = { kind: 'bigInteger' }
export const double: Prop<number> = { kind: 'double' }
export const decimal: Prop<Decimal> = { kind: 'decimal' }
export const boolean: Prop<boolean> = { kind: 'boolean' }
export const date: Prop<Date> = { kind: 'date' }
/** A date without a time. Tables and answers are read as the day that was meant where it was stored. */
export const day: Prop<Date> = { kind: 'day' }
/** A day that the text writer takes from the property map alone. */
export const mapDay: Prop<Date> = { kind: 'day', from: 'map' }
export const timestamp: Prop<Date> = { kind: 'timestamp' }
export const map: Prop<Map<string, unknown>> = { kind: 'map' }
export const recordOf = <T extends BusinessData>(): Prop<T> => ({ kind: 'record' })
export const listOf = <T>(): Prop<T[]> => ({ kind: 'list' })
/** A property without a column of the local table. */
export const unstored = <T>(prop: Prop<T>): Prop<T> => ({ ...prop, column: false })
/** A property that the text writer takes from the typed field alone. */
export const fieldOnly = <T>(prop: Prop<T>): Prop<T> => ({ ...prop, from: 'field' })
/** A property that travels over RPC and stands neither in the text form nor in a table. */
export const rpcOnly = <T>(prop: Prop<T>): Prop<T> => ({ ...prop, text: false, column: false })

const baseProps = {
  createdBy: text,
  createdOn: date,
  entityID: text,
  lastModifiedBy: text,
  lastModifiedOn: date,
  verifiedBy: text,
  verifiedOn: date,
  versionNo: integer,
} satisfies Record<string, Prop>

type BaseKey = keyof typeof baseProps
/** In the order of the RPC form. */
export const baseKeys = Object.keys(baseProps) as BaseKey[]

/** The three orders in which the server's records write their base properties. */
export const A = 'createdOn createdBy lastModifiedBy versionNo lastModifiedOn verifiedOn verifiedBy entityID'
export const B = 'createdBy verifiedOn lastModifiedOn lastModifiedBy entityID versionNo createdOn verifiedBy'
export const C = 'createdBy versionNo createdOn entityID lastModifiedOn verifiedBy verifiedOn lastModifiedBy'

/**
 * Properties in text order. `$` marks where the base properties stand and in which order (at the end in order B without it);
 * where they stand in two places, `$$` is the second.
 */
type Props = { [name: string]: Prop | string }

type Values<P> = {
  -readonly [K in keyof P as P[K] extends Prop ? K : never]: P[K] extends Prop<infer T> ? T | undefined : never
}

/** What departs from the rule in a class as a whole. */
interface RecordOptions {
  /** Keys without a column in the local table, in a class that shows much of other tables; true for a class without one. */
  unstored?: string | true
  /** Keys that have a column here, though not in the class that this one extends. */
  stored?: string
  /** The whole text order by key, for a class whose base properties don't stand together. */
  text?: string
  /** Own properties of the RPC form by key, when they are not all there. */
  rpc?: string
  /** Date form of own and base properties; "text" is dd/MM/yyyy HH:mm:ss. */
  dates?: DateForm
  baseDates?: DateForm | { [K in BaseKey]?: DateForm }
  /** The text writer looks at the typed fields only. */
  typedOnly?: true
  /** The server attaches no text of its own to these records. */
  enhanced?: false
  /** The text reader knows no base properties. It never knows those that the writer leaves out. */
  readsBase?: false
}

export interface ResolvedProp extends Prop {
  name: string
  key: string
  base: boolean
}

/** What a class knows of itself, worked out when it is first asked for. */
export interface Shape {
  wireName: string
  options: RecordOptions
  props: ResolvedProp[]
  /** Own and base properties by key. */
  byKey: Map<string, ResolvedProp>
  textOrder: ResolvedProp[]
  /** What the text reader knows, by its key there. */
  textKeys: Map<string, ResolvedProp>
  rpcOrder: ResolvedProp[]
  columns: readonly string[]
}

export interface RecordClass<T extends BusinessData = BusinessData> {
  new (): T
  readonly wireName: string
  readonly shape: Shape
}

/** What the record's class knows of itself. */
export const shapeOf = (record: BusinessData): Shape => (record.constructor as unknown as RecordClass).shape

/** Makes the record of a class name, or null for a name that nobody knows. */
export type RecordMaker = (className: string) => BusinessData | null

const recordPattern = 'dd/MM/yyyy HH:mm:ss'
const formatRecordDate = (date: Date): string => formatDate(date, recordPattern)

/**
 * The base of every record. A value stands twice: as a typed field and in the property map, which generic code
 * (tables, JSON, synchronisation) works on and which may hold more than the class knows.
 */
export class BusinessData {
  static readonly wireName: string = ''
  static readonly shape: Shape = resolveShape('', {}, {}, undefined)

  declare createdBy: string | undefined
  declare createdOn: Date | undefined
  declare entityID: string | undefined
  declare lastModifiedBy: string | undefined
  declare lastModifiedOn: Date | undefined
  declare verifiedBy: string | undefined
  declare verifiedOn: Date | undefined
  declare versionNo: number | undefined

  readonly fields: Record<string, unknown> = {}
  readonly propertyMap = new Map<string, unknown>()
  columnList: readonly string[] = shapeOf(this).columns
  /** A text that the server attached; sent back unchanged. */
  enhancedText: string | null = null

  getPropertyValue(key: string): unknown {
    return this.propertyMap.get(key)
  }

  /** Puts the value into the property map only. */
  setPropertyValue(key: string, value: unknown): this {
    if (value === undefined || value === null) this.propertyMap.delete(key)
    else this.propertyMap.set(key, value)
    return this
  }

  /** Sets several properties at once. */
  with(values: Partial<this>): this {
    return Object.assign(this, values)
  }

  getKeyValue(): string {
    const { textOrder, options } = shapeOf(this)
    let out = ''
    for (const prop of textOrder) {
      if (prop.text === false || prop.text === 'read') continue
      const value = this.#forText(prop, options)
      if (value === undefined || value === null) continue
      out += `${prop.textKey ?? prop.key}=${valueText(value, prop.kind, dateForm(prop, options))};`
    }
    return out
  }

  setKeyValue(source: string): void {
    const { textKeys, options } = shapeOf(this)
    for (const piece of source.split(';')) {
      const [key = '', value = ''] = piece.split('=')
      const prop = textKeys.get(key)
      if (!prop) continue
      Object.assign(this, { [prop.name]: valueFromText(value, prop.kind, dateForm(prop, options)) })
    }
  }

  #forText(prop: ResolvedProp, options: RecordOptions): unknown {
    const field = this.fields[prop.name]
    const from = prop.from ?? (options.typedOnly ? 'field' : 'either')
    if (from === 'field') return field
    const entry = this.propertyMap.get(prop.key)
    if (from === 'map') return entry
    return prop.base ? (field ?? entry) : (entry ?? field)
  }
}

function dateForm({ base, name }: ResolvedProp, { dates = 'ms', baseDates = dates }: RecordOptions): DateForm {
  if (!base) return dates
  return typeof baseDates === 'string' ? baseDates : (baseDates[name as BaseKey] ?? dates)
}

function valueText(value: unknown, kind: Kind, form: DateForm): string {
  if (!(value instanceof Date)) return String(value)
  if (kind === 'timestamp') return formatDate(value, 'yyyy-MM-dd HH:mm:ss.SSS')
  return form === 'text' ? formatRecordDate(value) : String(value.getTime())
}

function readDate(value: string, form: DateForm): Date | undefined {
  if (form === 'text') return parseDate(value, recordPattern)
  return /^[+-]?\d+$/.test(value) ? new Date(Number(value)) : undefined
}

function wholeNumber(value: string, bits?: number): bigint {
  const number = /^[+-]?\d+$/.test(value) ? BigInt(value) : undefined
  if (number === undefined || (bits && BigInt.asIntN(bits, number) !== number))
    throw new RangeError(`"${value}" is no whole number${bits ? ` of ${bits} bits` : ''}`)
  return number
}

/** Reads a value from its text; throws when a number or date doesn't fit. */
export function valueFromText(value: string, kind: Kind, form: DateForm = 'ms'): unknown {
  switch (kind) {
    case 'text':
      return value === '' ? undefined : value
    case 'boolean':
      return value.toLowerCase() === 'true'
    case 'integer':
      return Number(wholeNumber(value, 32))
    case 'long':
      return wholeNumber(value, 64)
    case 'bigInteger':
      return wholeNumber(value)
    case 'double':
      return Decimal.from(value).toNumber()
    case 'decimal':
      return Decimal.from(value)
    case 'timestamp':
    case 'day':
    case 'date': {
      const isWritten = kind === 'timestamp' && value.includes('-', 1)
      const found = isWritten ? parseDate(value, 'yyyy-MM-dd HH:mm:ss.SSS') : readDate(value, form)
      if (!found || Number.isNaN(found.getTime())) throw new RangeError(`"${value}" is no date`)
      return found
    }
    default:
      return value
  }
}

/** One record class: `class X extends record('…data.X', { id: text, count: integer }) {}`. */
export function record<P extends Props, T extends BusinessData = BusinessData>(
  wireName: string,
  props: P,
  options: RecordOptions = {},
  parent?: RecordClass<T>,
): RecordClass<T & Values<P>> {
  const Parent = (parent ?? BusinessData) as typeof BusinessData
  let shape: Shape | undefined
  const Made = class extends Parent {
    static override readonly wireName = wireName
    /** Every new record asks for it, so accessors are there in time and cost nothing in classes that nobody uses. */
    static override get shape(): Shape {
      if (!shape) {
        shape = resolveShape(wireName, props, options, parent?.shape)
        for (const [name, prop] of Object.entries(props))
          if (typeof prop !== 'string') defineAccessor(Made.prototype, name, prop.key ?? name, prop.set)
      }
      return shape
    }
  }
  return Made as unknown as RecordClass<T & Values<P>>
}

function defineAccessor(prototype: object, name: string, key: string, then?: Prop['set'], fieldFirst = false): void {
  Object.defineProperty(prototype, name, {
    configurable: true,
    get(this: BusinessData) {
      return fieldFirst
        ? (this.fields[name] ?? this.propertyMap.get(key))
        : (this.propertyMap.get(key) ?? this.fields[name])
    },
    set(this: BusinessData, value: unknown) {
      this.fields[name] = value ?? undefined
      this.setPropertyValue(key, value)
      then?.(this, value)
    },
  })
}
for (const name of baseKeys) defineAccessor(BusinessData.prototype, name, name, undefined, true)

function resolveShape(wireName: string, given: Props, options: RecordOptions, parent: Shape | undefined): Shape {
  const own = parent || given.$ !== undefined ? given : { ...given, $: B }
  const base = baseKeys.map((name): ResolvedProp => ({ ...(baseProps[name] as Prop), name, key: name, base: true }))
  const mine = Object.entries(own).flatMap(([name, prop]): ResolvedProp[] =>
    typeof prop === 'string' ? [] : [{ ...prop, name, key: prop.key ?? name, base: false }],
  )
  const props = [...(parent?.props.filter(p => !own[p.name]) ?? []), ...mine]
  const byKey = new Map([...base, ...props].map(p => [p.key, p]))
  const listed = (keys: string): ResolvedProp[] => keys.split(' ').flatMap(key => byKey.get(key) ?? [])
  const ordered = Object.entries(own).flatMap(([name, prop]) =>
    typeof prop === 'string' ? listed(prop) : mine.filter(p => p.name === name),
  )
  const inherited = parent?.textOrder.filter(p => !own[p.name]) ?? []
  const textOrder = options.text ? listed(options.text) : [...inherited, ...ordered]
  const readable = [...byKey.values()].filter(p =>
    p.base
      ? options.readsBase !== false && textOrder.some(o => o.key === p.key)
      : p.text !== false && p.text !== 'write',
  )
  const unstored = options.unstored === true ? props.map(p => p.key) : (options.unstored?.split(' ') ?? [])
  const hasColumn = ({ key, kind, column }: ResolvedProp): boolean =>
    options.stored?.split(' ').includes(key) ||
    (column !== false && !['record', 'list', 'map'].includes(kind) && !unstored.includes(key))
  const sortName = (p: ResolvedProp): string => p.rpc ?? p.name
  const sorted = options.rpc ? listed(options.rpc) : mine.toSorted((a, b) => (sortName(a) < sortName(b) ? -1 : 1))
  return {
    wireName,
    options,
    props,
    byKey,
    textOrder,
    textKeys: new Map(readable.map(p => [p.textKey ?? p.key, p])),
    rpcOrder: [...sorted, ...(parent?.rpcOrder ?? [])],
    columns: [...new Set([...props.filter(hasColumn).map(p => p.key), ...baseKeys])],
  }
}

/** Copies every property into the target; screens keep such a copy as the value before an edit. */
export function copyBusinessData<T extends BusinessData>(source: BusinessData, target: T): T {
  Object.assign(target.fields, source.fields)
  for (const [key, value] of source.propertyMap) target.propertyMap.set(key, value)
  return target
}

/** A copy of the record's own class, with the columns that it was read with. */
export function cloneBusinessData<T extends BusinessData>(source: T): T {
  const copy = copyBusinessData(source, new (source.constructor as new () => T)())
  copy.columnList = source.columnList
  return copy
}
