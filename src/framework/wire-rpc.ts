import { FrameworkContext, ReturnStatus } from './context.ts'
import { BusinessData, baseKeys, type Kind, type RecordMaker, type ResolvedProp, shapeOf } from './record.ts'
import { ReturnMessage } from './records/foundation.ts'
import { kindOf, parseJson, readPlain } from './wire-values.ts'

// The RPC form: the context and every record as a list of values in the fixed order of their fields.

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
        ...baseKeys.map(name => encode(value[name])),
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
  if (!made) {
    console.error(`A record of ${key} was left out: the client doesn't know the class "${value}"`)
    return undefined
  }
  const { rpcOrder, options, byKey } = shapeOf(made)
  const values = [...(source as { values: unknown[] }).values]
  if (options.enhanced !== false) made.enhancedText = values.shift() as string | null
  for (const { name, kind } of [...rpcOrder, ...baseKeys.map(key => byKey.get(key) as ResolvedProp)]) {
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
// biome-ignore format: short words
const rpcFields = [
  'passwordChangeRequired', 'action', 'appId', 'channelID', 'clientType', '', 'dataSource', '', 'entity', 'entityId',
  'inputData', '', 'inputListData', 'language', 'logReferenceID', 'logSource', 'module', '', 'outputData',
  'outputListData', '', 'requestID', '', '', 'returnStatus', 'roleCode', 'securiryKey', 'sequence', 'serviceId',
  'sessionID', 'sourceAppClientID', 'sourceAppHostID', 'sourceAppID', 'sourceAppServiceID', 'sourceAppUserID',
  'sourceID', '', 'sourceMachine', '', 'state', 'tracking1', 'tracking2', 'tracking3', 'userID',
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
