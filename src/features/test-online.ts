import { vi } from 'vitest'
import type { Rows } from '../../demo-server/test-firm.ts'
import { FrameworkContext } from '../framework/context.ts'
import { clientParts, getSession, startClient } from '../framework/execute.ts'
import { BusinessData, cloneBusinessData } from '../framework/record.ts'
import { readRequest, writeAnswer } from '../framework/wire.ts'
import { loadRecords } from '../records/index.ts'
import { phone } from '../shell/phone.ts'
import { pageNavigator } from '../toolkit/navigator.ts'
import { PageContainer } from '../toolkit/page.ts'
import { type Settings, startCalls } from './calls/screens/test-call.ts'
import { features } from './index.ts'

/** The records and lists of a request by their keys, as a server reads them, also those that stand where it answers. */
export type Sent = Record<string, unknown>

/** The records and lists of an answer with the columns that a firm's own server has for them. */
type Answered = Record<string, string>

/** By operations; some answer more or less by what they are sent. */
export type Columns = Record<string, Answered | ((asked: FrameworkContext) => Answered)>

/** Leaves those columns in the answer. What isn't named stays whole. */
function cutAnswer(answer: FrameworkContext, columns: Columns): void {
  const { operation, outputData, outputListData } = answer
  const answered = columns[operation] ?? {}
  for (const [key, names] of Object.entries(typeof answered === 'function' ? answered(answer) : answered)) {
    const known = names.toLowerCase().split(' ')
    const cut = (record: BusinessData): BusinessData => {
      const copy = cloneBusinessData(record)
      for (const name of record.propertyMap.keys())
        if (!known.includes(name.toLowerCase())) copy.propertyMap.delete(name)
      return copy
    }
    const list = outputListData.get(key)
    if (list) outputListData.set(key, list.map(cut))
    const record = outputData.get(key)
    if (record instanceof BusinessData) outputData.set(key, cut(record))
  }
}

/**
 * For tests in the browser, after `startCalls`: from here on the client asks for everything, and its own services answer in
 * a server's place, with these columns. The answer tells what was sent last with an operation.
 */
export async function workOnline(columns: Columns = {}): Promise<(operation: string) => Sent | undefined> {
  Object.assign(document.getElementById('communication-mode') ?? {}, { value: 'ONLINE' })
  const records = await loadRecords()
  startClient({ ...clientParts(), records: async () => records, connectionType: () => 'wifi' })
  const sent = new Map<string, Sent>()
  vi.spyOn(window, 'fetch').mockImplementation(async (_, init) => {
    const read = (): FrameworkContext => {
      const context = new FrameworkContext()
      readRequest(String(init?.body), context, records)
      return context
    }
    // Services write into what they are given.
    const { operation, inputData, inputListData, outputData, outputListData } = read()
    sent.set(operation, Object.fromEntries([...inputData, ...inputListData, ...outputData, ...outputListData]))
    const context = read()
    context.session = getSession()
    const { services, database } = clientParts()
    const service = await services.find(context.module, context.operation)
    await service?.(context, await database())
    cutAnswer(context, columns)
    return new Response(writeAnswer(context))
  })
  return operation => sent.get(operation)
}

class Home extends PageContainer {}

/** The same with the client started, on a phone with a camera that knows where it is. */
export async function startOnline(
  rows: Rows,
  settings: Settings = {},
  columns: Columns = {},
  employee = 1,
): ReturnType<typeof workOnline> {
  await startCalls(rows, settings, employee, features)
  const picture = async () => 'taken.jpg'
  const place = { latitude: 17.6, longitude: 77.5, accuracy: 1, time: Date.now() }
  Object.assign(phone, {
    camera: { takePicture: picture, pickPicture: picture },
    transfer: { upload: async () => ({ ok: true, answer: 'sent.jpg' }) },
    files: { read: async () => undefined, find: async () => null },
    position: { current: async () => place, watch: () => () => {} },
  })
  pageNavigator.setHomePage(new Home('HOME'))
  pageNavigator.showHomePage()
  return workOnline(columns)
}
