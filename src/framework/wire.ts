import type { SqlValue } from '../platform/sql.ts'
import { FrameworkContext, headerKeys, ReturnMessage, ReturnStatus, type WireList } from './context.ts'
import { dayOf } from './dates.ts'
import { Decimal } from './decimal.ts'
import { BusinessData, type Kind, type RecordClass, type ResolvedProp, record, text, valueFromText } from './record.ts'
import { toSqlValue } from './sql.ts'

/** Makes the record of a class name, or null for a name that nobody knows. */
export type RecordMaker = (className: string) => BusinessData | null

interface TypedJsonValue {
  _type?: string
  _simpleName?: string
  _value?: unknown
}

export class StatusCodeDetails extends record('StatusCodeDetails', { statusCode: text }) {}

const tags: Partial<Record<Kind, string>> = {
  text: 'java.lang.string',
  integer: 'java.lang.integer',
  long: 'java.lang.long',
  bigInteger: 'java.math.biginteger',
  double: 'java.lang.double',
  decimal: 'java.math.bigdecimal',
  boolean: 'java.lang.boolean',
  date: 'java.util.date',
  day: 'java.util.date',
  timestamp: 'java.sql.timestamp',
}

const shapeOf = (value: BusinessData) => (value.constructor as unknown as RecordClass).shape

function kindOf(value: unknown): Kind {
  if (value instanceof Date) return 'date'
  if (value instanceof Decimal) return 'decimal'
  if (typeof value === 'boolean') return 'boolean'
  if (typeof value === 'bigint') return 'bigInteger'
  if (typeof value === 'number')
    return !Number.isInteger(value) ? 'double' : Math.abs(value) < 2 ** 31 ? 'integer' : 'long'
  return 'text'
}

const cleaned = (value: string): string =>
  value
    .replace(/[\r\n]/g, ' ')
    .replaceAll("'", 'SINGLE_QUOTE')
    .replaceAll('"', 'DOUBLE_QUOTE')
const restored = (value: string): string => value.replaceAll('SINGLE_QUOTE', "'").replaceAll('DOUBLE_QUOTE', '"')

function typedValue(value: unknown, kind = kindOf(value)): TypedJsonValue {
  if (value instanceof BusinessData) {
    const { wireName } = shapeOf(value)
    return { _type: wireName, _value: { _value: recordArray(value), _simpleName: wireName } }
  }
  if (Array.isArray(value)) {
    const name = value[0] instanceof BusinessData ? shapeOf(value[0]).wireName : ''
    const records = value.filter(v => v instanceof BusinessData).map(recordArray)
    return { _type: 'arraylist', _simpleName: name, _value: { _value: records, _simpleName: name } }
  }
  if (value instanceof Map) return { _type: 'java.util.hashmap', _value: mapObject(value) }
  const plain = value instanceof Date ? String(value.getTime()) : String(value)
  return { _value: cleaned(plain), _type: tags[kind] ?? 'java.lang.string' }
}

function recordArray(source: BusinessData): Record<string, TypedJsonValue>[] {
  const { byKey } = shapeOf(source)
  return [...source.propertyMap].map(([key, value]) => ({ [key]: typedValue(value, byKey.get(key)?.kind) }))
}

const mapObject = (map: ReadonlyMap<string, unknown>): Record<string, TypedJsonValue> =>
  Object.fromEntries(
    [...map].filter(e => e[1] !== null && e[1] !== undefined).map(([key, value]) => [key, typedValue(value)]),
  )

/** The request as the JSON web service takes it; an answer names its messages differently. */
export function writeEnvelope(context: FrameworkContext, answer = false): string {
  const { returnCode, returnMsg, messages } = context.returnStatus
  const header: Record<string, unknown> = {}
  for (const key of headerKeys) if (context.header[key] !== undefined) header[key] = context.header[key]
  if (context.passwordChangeRequired) header.passwordChangeRequired = 'true'
  header.returnStatus = {
    returnCode,
    returnMsg,
    [answer ? 'returnMessage' : 'messageList']: messages.map(m =>
      answer ? { id: 0, rollBackRequired: false, markAsFailure: false, ...m.fields } : m.fields,
    ),
  }
  return JSON.stringify({
    _header: header,
    _REQUEST_DATA: mapObject(context.inputData),
    _REQUEST_LIST_DATA: mapObject(context.inputListData),
    _RESPONSE_DATA: mapObject(context.outputData),
    _RESPONSE_LIST_DATA: mapObject(context.outputListData),
  })
}

/** Header values that an answer leaves as the request had them. */
const kept = new Set(['serviceId', 'appId', 'roleCode'])

/** Numbers of more digits than the parser keeps are read as texts. */
const parseJson = (source: string): unknown =>
  JSON.parse(
    /[:,[\s-]\d[\d.]{15}/.test(source)
      ? source.replace(/"(?:[^"\\]|\\.)*"|-?\d[\d.eE+-]{15,}/g, found => (found[0] === '"' ? found : `"${found}"`))
      : source,
  )

/** What an answer's messages always say; one without them is none of this service. */
const messageKeys = ['id', 'rollBackRequired', 'markAsFailure']

/** Reads an envelope into the context; throws when it is none, and then nothing of the context has changed. */
export function readEnvelope(source: string, context: FrameworkContext, make: RecordMaker, answer = true): void {
  const envelope = parseJson(source) as Record<string, unknown>
  const header = envelope?._header as Record<string, unknown> | undefined
  const status = header?.returnStatus as Record<string, unknown> | undefined
  if (!header || typeof header !== 'object' || !status) throw new Error('the answer has no header')
  const messages = (status[answer ? 'returnMessage' : 'messageList'] ?? []) as Record<string, unknown>[]
  if (answer && messages.some(message => messageKeys.some(key => message[key] === undefined)))
    throw new Error('a message of the answer is not complete')
  const maps = {
    _REQUEST_DATA: context.inputData,
    _REQUEST_LIST_DATA: context.inputListData,
    _RESPONSE_DATA: context.outputData,
    _RESPONSE_LIST_DATA: context.outputListData,
  } as Record<string, Map<string, unknown>>
  const { wireLists } = context
  if (wireLists) {
    for (const [key, list] of Object.entries((envelope._RESPONSE_LIST_DATA ?? {}) as Record<string, TypedJsonValue>))
      wireLists.set(key, wireList(list))
    delete envelope._RESPONSE_LIST_DATA
  }
  const read = Object.entries(maps).map(([key, target]) => [target, readMap(envelope[key], make)] as const)
  const returnStatus = new ReturnStatus(String(status.returnCode ?? ''), status.returnMsg as string | undefined)
  returnStatus.messages = messages.map(m => Object.assign(new ReturnMessage(), m))
  for (const key of headerKeys)
    if (!answer || !kept.has(key)) context.header[key] = header[key] === undefined ? undefined : String(header[key])
  context.passwordChangeRequired = header.passwordChangeRequired === 'true'
  context.returnStatus = returnStatus
  for (const [target, values] of read) for (const [key, value] of values) target.set(key, value)
}

function readMap(source: unknown, make: RecordMaker): Map<string, unknown> {
  const map = new Map<string, unknown>()
  for (const [key, value] of Object.entries((source ?? {}) as Record<string, TypedJsonValue>)) {
    const found = readTyped(key, value, make)
    if (found !== undefined) map.set(key, found)
  }
  return map
}

const listIn = <T>(value: unknown): T[] => (Array.isArray(value) ? value : [])

/** Nested forms are told by their structure: a class name may well contain "date" or "long". */
function readTyped(key: string, source: TypedJsonValue | null, make: RecordMaker, wanted?: Kind): unknown {
  const { _type = '', _value: value } = source ?? {}
  const tag = _type.toLowerCase()
  if (value === undefined || value === null) return undefined
  if (typeof value === 'object') {
    if (tag.includes('hashmap')) return readMap(value, make)
    const { _value: items, _simpleName: name = '' } = value as TypedJsonValue
    if (tag.includes('arraylist')) return listIn(items).flatMap(item => readRecord(name, item, make) ?? [])
    return readRecord(name, items, make)
  }
  const plain = String(value)
  if (plain.trim() === '') return undefined
  const kind = tag ? kindOfTag(tag) : kindOf(value)
  return (wanted ?? kind) === 'text' ? restored(plain) : readPlain(key, plain, kind, wanted)
}

/**
 * A value is what its property is, whatever it was sent as; without a property it is what it was sent as. One that can't
 * be read is left out, so that it costs nothing but itself.
 */
function readPlain(key: string, plain: string, sent: Kind, wanted?: Kind): unknown {
  try {
    const kind = wanted ?? sent
    switch (kind) {
      case 'integer':
      case 'long':
      case 'bigInteger': {
        const digits = wholeDigits(plain)
        const isExact = Number.isSafeInteger(Number(digits))
        if (wanted === 'integer' && !isExact) throw new RangeError(`"${plain}" is too long`)
        return isExact && (kind === 'integer' || (!wanted && kind === 'long')) ? Number(digits) : BigInt(digits)
      }
      case 'date':
      case 'day':
      case 'timestamp': {
        const [text, form] = /[/:]/.test(plain) ? [plain, 'text' as const] : [wholeDigits(plain)]
        const date = valueFromText(text, form ? 'timestamp' : 'date', form) as Date
        return kind === 'day' ? dayOf(date) : date
      }
      case 'record':
      case 'list':
      case 'map':
        throw new RangeError(`"${plain}" is no ${kind}`)
      default:
        return valueFromText(plain, kind)
    }
  } catch (error) {
    console.error(`${key} was left out: ${(error as Error).message}`)
    return undefined
  }
}

/** Some servers send whole numbers as "5.0" or "5E3". */
function wholeDigits(plain: string): string {
  if (/^-?\d+$/.test(plain)) return plain
  const number = Decimal.from(plain)
  const whole = number.round(0)
  if (whole.compare(number)) throw new RangeError(`"${plain}" is no whole number`)
  return String(whole)
}

function wireList(source: TypedJsonValue | null): WireList {
  const items = listIn<Record<string, TypedJsonValue>[]>((source?._value as TypedJsonValue | undefined)?._value)
  return {
    length: items.length,
    records: Class => items.flatMap(item => (readRecord('', item, () => new Class()) as never) ?? []),
    rows(known) {
      const names = new Map(known.map(name => [name.toLowerCase(), name]))
      const columns: string[] = []
      const places = new Map<string, number>()
      const placeOf = (key: string): number => {
        const name = names.get(key.toLowerCase())
        const place = name ? columns.push(name) - 1 : -1
        places.set(key, place)
        return place
      }
      const rows = items.map(item => {
        const row: SqlValue[] = []
        for (const member of item)
          for (const key in member) {
            const place = places.get(key) ?? placeOf(key)
            if (place < 0) continue
            while (row.length < place) row.push(null)
            row[place] = columnValue(key, member[key] as TypedJsonValue)
          }
        return row
      })
      return { columns, rows }
    },
  }
}

/** What a table keeps of a plain value: counts and dates as numbers, everything else as its text. */
function columnValue(key: string, { _type: tag = '', _value: value }: TypedJsonValue): SqlValue {
  if (value === undefined || value === null || typeof value === 'object') return null
  const plain = String(value)
  if (plain.trim() === '') return null
  const kind = kindOfTag(tag.toLowerCase())
  switch (kind) {
    case 'text':
      return restored(plain)
    case 'integer':
    case 'long':
    case 'date':
      return Number.isSafeInteger(Number(plain)) ? Number(plain) : toSqlValue(readPlain(key, plain, kind))
    default:
      return plain
  }
}

function readRecord(className: string, source: unknown, make: RecordMaker): BusinessData | undefined {
  const made = make(className)
  if (!made || !Array.isArray(source)) return undefined
  const { byKey } = shapeOf(made)
  for (const member of source as Record<string, TypedJsonValue>[])
    for (const key in member) {
      const value = readTyped(key, member[key] ?? null, make, byKey.get(key)?.kind)
      if (value !== undefined) made.setPropertyValue(key, value)
    }
  return made
}

/** Exact type first, then by what the tag contains, as server versions write tags differently. */
function kindOfTag(tag: string): Kind {
  if (tag === 'java.lang.integer') return 'integer'
  if (tag.includes('boolean')) return 'boolean'
  if (tag.includes('string')) return 'text'
  if (tag.includes('date') || tag.includes('timestamp')) return 'date'
  if (tag.includes('bigdecimal')) return 'decimal'
  if (tag.includes('biginteger')) return 'bigInteger'
  if (tag.includes('long')) return 'long'
  if (tag.includes('float') || tag.includes('double')) return 'double'
  return 'text'
}

// The RPC form: the context and every record as a list of values in the fixed order of their fields.

const baseOrder = [
  'createdBy',
  'createdOn',
  'entityID',
  'lastModifiedBy',
  'lastModifiedOn',
  'verifiedBy',
  'verifiedOn',
  'versionNo',
] as const

function encode(value: unknown): unknown {
  if (value === undefined || value === null) return null
  if (typeof value === 'string' || typeof value === 'boolean') return value
  if (Array.isArray(value)) return value.map(encode)
  if (value instanceof Map) return { map: [...value].map(([key, item]) => [key, encode(item)]) }
  if (value instanceof BusinessData) {
    const { rpcOrder, wireName, options, byKey } = shapeOf(value)
    const own = rpcOrder.map(prop => encode((value as unknown as Record<string, unknown>)[prop.name]))
    const free = new Map([...value.propertyMap].filter(([key]) => !byKey.has(key)))
    return {
      of: wireName,
      values: [
        ...(options.enhanced === false ? [] : [value.enhancedText]),
        ...own,
        ...baseOrder.map(name => encode(value[name])),
        encode(free),
      ],
    }
  }
  const kind = kindOf(value)
  return { [kind]: value instanceof Date ? String(value.getTime()) : String(value) }
}

function decode(source: unknown, make: RecordMaker, key = '', wanted?: Kind): unknown {
  if (source === undefined || source === null) return undefined
  if (typeof source !== 'object') return decodePlain(key, source, kindOf(source), wanted)
  if (Array.isArray(source)) return source.map(item => decode(item, make, key)).filter(item => item !== undefined)
  const [[kind, value] = ['', '']] = Object.entries(source)
  if (kind === 'map')
    return new Map((value as [string, unknown][]).map(([key, item]) => [key, decode(item, make, key)]))
  if (kind !== 'of') return decodePlain(key, value, kind as Kind, wanted)
  const made = make(String(value))
  if (!made) return undefined
  const { rpcOrder, options, byKey } = shapeOf(made)
  const values = [...(source as { values: unknown[] }).values]
  if (options.enhanced !== false) made.enhancedText = values.shift() as string | null
  for (const { name, kind } of [...rpcOrder, ...baseOrder.map(key => byKey.get(key) as ResolvedProp)]) {
    const item = decode(values.shift(), make, name, kind)
    if (item !== undefined) Object.assign(made, { [name]: item })
  }
  for (const [key, item] of (decode(values.shift(), make) as Map<string, unknown> | undefined) ?? [])
    made.setPropertyValue(key, item)
  return made
}

const decodePlain = (key: string, value: unknown, sent: Kind, wanted = sent): unknown =>
  wanted === 'text' ? String(value) : readPlain(key, String(value), sent, wanted)

/** The 44 fields of a context in the order of their names; those without a role here are carried as nulls. */
const rpcFields = [
  'passwordChangeRequired',
  'action',
  'appId',
  'channelID',
  'clientType',
  '',
  'dataSource',
  '',
  'entity',
  'entityId',
  'inputData',
  '',
  'inputListData',
  'language',
  'logReferenceID',
  'logSource',
  'module',
  '',
  'outputData',
  'outputListData',
  '',
  'requestID',
  '',
  '',
  'returnStatus',
  'roleCode',
  'securiryKey',
  'sequence',
  'serviceId',
  'sessionID',
  'sourceAppClientID',
  'sourceAppHostID',
  'sourceAppID',
  'sourceAppServiceID',
  'sourceAppUserID',
  'sourceID',
  '',
  'sourceMachine',
  '',
  'state',
  'tracking1',
  'tracking2',
  'tracking3',
  'userId',
] as const

export function writeRpc(context: FrameworkContext): string {
  const { returnCode, returnMsg, messages } = context.returnStatus
  const special: Record<string, unknown> = {
    passwordChangeRequired: context.passwordChangeRequired,
    inputData: context.inputData,
    inputListData: context.inputListData,
    outputData: context.outputData,
    outputListData: context.outputListData,
    returnStatus: [returnCode, returnMsg ?? '', messages],
  }
  return JSON.stringify(
    rpcFields.map(name => encode(special[name] ?? (context.header as Record<string, unknown>)[name])),
  )
}

/** A new context, as the other side sent it. */
export function readRpc(source: string, make: RecordMaker): FrameworkContext {
  const values = parseJson(source) as unknown[]
  if (!Array.isArray(values) || values.length !== rpcFields.length) throw new Error('no request context')
  const makeAny: RecordMaker = name => (name === ReturnMessage.wireName ? new ReturnMessage() : make(name))
  const context = new FrameworkContext()
  for (const [i, name] of rpcFields.entries()) {
    const value = decode(values[i], makeAny)
    if (name === 'passwordChangeRequired') context.passwordChangeRequired = value === true
    else if (name === 'returnStatus') {
      const [code, message, messages] = value as [string, string, ReturnMessage[]]
      context.returnStatus = new ReturnStatus(code, message || undefined)
      context.returnStatus.messages = messages
    } else if (value instanceof Map) {
      for (const [key, item] of value) (context[name as 'inputData'] as Map<string, unknown>).set(key, item)
    } else if (name && typeof value === 'string') Object.assign(context.header, { [name]: value })
  }
  return context
}
