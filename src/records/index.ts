import type { RecordMaker } from '../framework/record.ts'

/** Loads all record classes, for what comes from outside. Servers name the rows of uploaded tables by bean ids. */
export async function loadRecords(): Promise<RecordMaker> {
  const { createBean, createByClassName } = await import('./registry.ts')
  return name => createByClassName(name) ?? createBean({ module: 'SYNC' }, name)
}
