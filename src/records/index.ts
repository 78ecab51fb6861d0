import type { RecordMaker } from '../framework/wire.ts'

/** Loads all record classes, which only what comes from outside needs. Servers name uploaded tables' rows by bean ids. */
export async function loadRecords(): Promise<RecordMaker> {
  const { createBean, createByClassName } = await import('./registry.ts')
  return name => createByClassName(name) ?? createBean({ module: 'SYNC' }, name)
}
