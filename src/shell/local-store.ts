import { FrameworkContext } from '../framework/context.ts'
import type { BusinessData } from '../framework/record.ts'
import { readEnvelope, writeEnvelope } from '../framework/wire.ts'
import { phone } from './phone.ts'

/** Keeps one record under the name, with all its properties, over restarts. */
export const runLocalStore = (name: string, record: BusinessData): Promise<void> =>
  phone.store.set(name, writeEnvelope(new FrameworkContext().addInputData(name, record)))

export async function runLocalQuery<T extends BusinessData>(name: string, Class: new () => T): Promise<T | undefined> {
  const stored = await phone.store.get(name)
  if (!stored) return undefined
  const context = new FrameworkContext()
  readEnvelope(stored, context, () => new Class())
  return context.input(Class, name)
}
