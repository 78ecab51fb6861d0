import { FrameworkContext } from '../framework/context.ts'
import type { BusinessData } from '../framework/record.ts'
import { readAnswer, writeRequest } from '../framework/wire.ts'
import { phone } from './phone.ts'

/** The record's text, with all its properties and lists. */
export const writeRecord = (record: BusinessData): string =>
  writeRequest(new FrameworkContext().addInputData('RECORD', record))

export function readRecord<T extends BusinessData>(text: string, Class: new () => T): T {
  const context = new FrameworkContext()
  readAnswer(text, context, () => new Class())
  return [...context.inputData.values()][0] as T
}

/** Keeps one record under the name over restarts. */
export const runLocalStore = (name: string, record: BusinessData): Promise<void> =>
  phone.store.set(name, writeRecord(record))

export async function runLocalQuery<T extends BusinessData>(name: string, Class: new () => T): Promise<T | undefined> {
  const text = await phone.store.get(name)
  return text ? readRecord(text, Class) : undefined
}
