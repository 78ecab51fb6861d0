import type { RecordMaker } from '../framework/wire.ts'

/** Loads all record classes, which only records from outside need. */
export const loadRecords = async (): Promise<RecordMaker> => (await import('./registry.ts')).createByClassName
