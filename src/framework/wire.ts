import type { SqlValue } from '../platform/sql.ts'
import { type FrameworkContext, headerKeys, ReturnStatus, type WireList } from './context.ts'
import { BusinessData, type Kind, type RecordMaker, record, shapeOf, text } from './record.ts'
import { ReturnMessage } from './records/foundation.ts'
import { toSqlValue } from './sql.ts'
import { is } from './text.ts'
import { kindOf, parseJson, readPlain } from './wire-values.ts'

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

/** The request as the JSON web service takes it. */
export const writeRequest = (context: FrameworkContext): string =>
  writeEnvelope(context, { messageList: context.returnStatus.messages.map(message => message.fields) })

/** The answer of the JSON web service, which names its messages differently. */
export const writeAnswer = (context: FrameworkContext): string =>
  writeEnvelope(context, {
    returnMessage: context.returnStatus.messages.map(({ fields }) => ({
      id: 0,
      rollBackRequired: false,
      markAsFailure: false,
      ...fields,
    })),
  })

function writeEnvelope(context: FrameworkContext, messages: Record<string, unknown>): string {
  const { returnCode, returnMsg } = context.returnStatus
  const header: Record<string, unknown> = {}
  for (const key of headerKeys) if (context.header[key] !== undefined) header[key] = context.header[key]
  if (context.passwordChangeRequired) header.passwordChangeRequired = 'true'
  header.returnStatus = { returnCode, returnMsg, ...messages }
  return JSON.stringify({
    _header: header,
    _REQUEST_DATA: mapObject(context.inputData),
    _REQUEST_LIST_DATA: mapObject(context.inputListData),
    _RESPONSE_DATA: mapObject(context.outputData),
    _RESPONSE_LIST_DATA: mapObject(context.outputListData),
  })
}

/** An answer leaves the other values of the header as the request had them. */
const answeredKeys = headerKeys.filter(key => !['serviceId', 'appId', 'roleCode'].includes(key))

/** An answer with a message that lacks one of these can't be read. */
const messageKeys = ['id', 'rollBackRequired', 'markAsFailure']

type Message = Record<string, unknown>

/** Reads a request into the context; throws when the text is none, and then nothing of the context has changed. */
export const readRequest = (source: string, context: FrameworkContext, make: RecordMaker): void =>
  readEnvelope(source, context, make, headerKeys, status => (status.messageList ?? []) as Message[])

/** Reads an answer into the context of its request; throws when the text is none, and then nothing of it has changed. */
export const readAnswer = (source: string, context: FrameworkContext, make: RecordMaker): void =>
  readEnvelope(source, context, make, answeredKeys, status => {
    const messages = (status.returnMessage ?? []) as Message[]
    if (messages.some(message => messageKeys.some(key => message[key] === undefined)))
      throw new Error('a message of the answer is not complete')
    return messages
  })

function readEnvelope(
  source: string,
  context: FrameworkContext,
  make: RecordMaker,
  keys: readonly (typeof headerKeys)[number][],
  messagesIn: (status: Record<string, unknown>) => Message[],
): void {
  const envelope = parseJson(source) as Record<string, unknown>
  const header = envelope?._header as Record<string, unknown> | undefined
  const status = header?.returnStatus as Record<string, unknown> | undefined
  if (!header || typeof header !== 'object' || !status) throw new Error('the text has no header')
  const messages = messagesIn(status)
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
  for (const key of keys) {
    const value = header[key] ?? undefined
    context.header[key] = value === undefined ? undefined : String(value)
  }
  context.passwordChangeRequired = is(String(header.passwordChangeRequired), 'true')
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
    const isList = tag.includes('arraylist')
    if ((!isList || listIn(items).length) && !make(name))
      console.error(`${key} was left out: the client doesn't know the class "${name}"`)
    if (isList) return listIn(items).flatMap(item => readRecord(name, item, make) ?? [])
    return readRecord(name, items, make)
  }
  const plain = String(value)
  if (plain.trim() === '') return undefined
  const kind = tag ? kindOfTag(tag) : kindOf(value)
  return (wanted ?? kind) === 'text' ? restored(plain) : readPlain(key, plain, kind, wanted)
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
