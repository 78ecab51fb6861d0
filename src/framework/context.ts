import type { ResultRows } from '../platform/sql.ts'
import { BusinessData, copyBusinessData } from './record.ts'
import { ReturnMessage } from './records/foundation.ts'

export const SUCCESS = '00000'
export const REFUSED = '99999'
export const NO_CONNECTIVITY = 'NO_CONNECTIVITY'
export const NO_SERVER_CONNECTION = 'NO_SERVER_CONNECTION'
/** The server wants a new login. */
export const SESSION_ENDED = 'SESSION_ENDED'
/** The password is wrong, or the user may not work any more. */
export const LOGIN_REFUSED = 'LOGIN_REFUSED'
/** A message with this code marks the answer to an earlier try of the same save. */
export const ANSWERED_BEFORE = 'ANSWERED_BEFORE'

export class ReturnStatus {
  returnCode: string
  returnMsg: string | undefined
  messages: ReturnMessage[] = []
  constructor(returnCode = SUCCESS, returnMsg?: string) {
    this.returnCode = returnCode
    this.returnMsg = returnMsg
  }
}

/** Who asks. The phone fills it from the login, the server from the caller's session. */
export interface Session {
  userId: string
  employeeCode: string
  userName: string
  roleCode: string
  entityId: string
}

export const nobody: Session = { userId: '', employeeCode: '', userName: '', roleCode: '', entityId: '' }

/** The header texts in the order in which the JSON form writes them. */
// biome-ignore format: short words
export const headerKeys = [
  'userID', 'sessionID', 'tracking3', 'channelID', 'state', 'sourceAppID', 'sourceAppUserID', 'action', 'module',
  'sourceAppServiceID', 'sourceAppHostID', 'sourceAppClientID', 'requestID', 'tracking1', 'logSource',
  'logReferenceID', 'tracking2', 'sequence', 'appId', 'entityId', 'serviceId', 'language', 'roleCode', 'dataSource',
  'securiryKey', 'entity', 'sourceID', 'sourceMachine', 'clientType',
] as const

type Header = { [K in (typeof headerKeys)[number]]?: string | undefined }

type Maker<T> = new () => T

/** A list as it came, for whoever stores its rows without making records. */
export interface WireList {
  readonly length: number
  records<T extends BusinessData>(make: Maker<T>): T[]
  /** The values of the known columns that occur, compared in any letter case; a row may end before the last column. */
  rows(known: readonly string[]): ResultRows
}

/** One request and its answer: the caller fills it, a local service or the server answers in it. */
export class FrameworkContext {
  readonly header: Header = {}
  passwordChangeRequired = false
  readonly inputData = new Map<string, unknown>()
  readonly inputListData = new Map<string, BusinessData[]>()
  readonly outputData = new Map<string, unknown>()
  readonly outputListData = new Map<string, BusinessData[]>()
  returnStatus = new ReturnStatus()
  /** A map set here takes the answered lists in place of `outputListData`, and no record is made until one is asked for. */
  wireLists: Map<string, WireList> | undefined
  /** Never sent. */
  session: Session = nobody

  constructor(header: Header = {}) {
    Object.assign(this.header, header)
  }

  get module(): string {
    return this.header.module ?? ''
  }

  /** The operation asked for: the service id, or the action where only that is set. */
  get operation(): string {
    return this.header.serviceId || this.header.action || ''
  }

  get code(): string {
    return this.returnStatus.returnCode
  }

  get ok(): boolean {
    return this.code === SUCCESS
  }

  /** The server hasn't answered; it may have done what it was asked for all the same. */
  get isUnanswered(): boolean {
    return this.code === NO_CONNECTIVITY || this.code === NO_SERVER_CONNECTION
  }

  get message(): string {
    return this.returnStatus.returnMsg ?? ''
  }

  addInputData(key: string, value: unknown): this {
    this.inputData.set(key, value)
    return this
  }

  addInputListData(key: string, list: BusinessData[]): this {
    this.inputListData.set(key, list)
    return this
  }

  addOutputData(key: string, value: unknown): this {
    this.outputData.set(key, value)
    return this
  }

  addOutputListData(key: string, list: BusinessData[]): this {
    this.outputListData.set(key, list)
    return this
  }

  input<T extends BusinessData>(Class: Maker<T>, key: string): T | undefined {
    return as(Class, this.inputData.get(key))
  }

  inputList<T extends BusinessData>(Class: Maker<T>, key: string): T[] {
    return (this.inputListData.get(key) ?? []).flatMap(r => as(Class, r) ?? [])
  }

  /** An answered record. */
  output<T extends BusinessData>(Class: Maker<T>, key: string): T | undefined {
    return as(Class, this.outputData.get(key))
  }

  /** An answered list; empty when the answer has none. */
  list<T extends BusinessData>(Class: Maker<T>, key: string): T[] {
    const unread = this.wireLists?.get(key)
    return unread ? unread.records(Class) : (this.outputListData.get(key) ?? []).flatMap(r => as(Class, r) ?? [])
  }

  /** Tells the user something beside the outcome; the request goes on. */
  notify(message: string): void {
    this.returnStatus.messages.push(new ReturnMessage().with({ message }))
  }

  /** Ends the request with a message for the user and a code that its caller knows, which needn't be a refusal. */
  end(message: string, code: string): void {
    const { messages } = this.returnStatus
    this.returnStatus = Object.assign(new ReturnStatus(code, message), { messages })
  }

  /** Ends the request with a message for the user. */
  refuse(message: string, code = REFUSED): void {
    this.end(message, code)
  }
}

/** A record that came under a neighbouring class (base or extended) is read as the one asked for. */
function as<T extends BusinessData>(Class: Maker<T>, value: unknown): T | undefined {
  if (value instanceof Class) return value
  return value instanceof BusinessData ? copyBusinessData(value, new Class()) : undefined
}
