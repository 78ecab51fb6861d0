import type { RecordMaker } from '../framework/wire.ts'

/** Loads all record classes, which only records from outside need. The server names those of uploaded tables by bean ids. */
export async function loadRecords(): Promise<RecordMaker> {
  const { createBean, createByClassName } = await import('./registry.ts')
  return name => createByClassName(name) ?? createBean({ module: 'SYNC' }, name)
}
