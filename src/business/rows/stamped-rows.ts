import { newBigIntegerRecordId, newNumericId, newPrefixedRecordId } from '../../framework/ids.ts'
import { type BusinessData, shapeOf } from '../../framework/record.ts'
import { insert, update } from '../../framework/record-sql.ts'
import type { Sql } from '../../framework/sql.ts'
import { is } from '../../framework/text.ts'

// Every row that is made or changed on the phone gets its stamps here, and a new one its id. These make the statements of a
// save: whoever saves collects them and writes them at once.

/** Who saves the rows, and whether as a draft's. A request's context can stand here, as it has the session. */
export interface Saving {
  /** Who makes or changes the rows, where they don't say so themselves. */
  session?: { employeeCode: string }
  /** A draft's rows stay on the phone until the call is final. */
  draft?: boolean
}

/** Stores a new row that has its key. It is the moment of its creation that sends it with the next upload. */
export function insertRow(
  table: string,
  row: BusinessData,
  { session, draft = false }: Saving = {},
  existing: 'replace' | 'ignore' = 'replace',
): Sql {
  if (session) row.createdBy = session.employeeCode
  row.createdOn = draft ? undefined : (row.createdOn ?? new Date())
  setColumn(row, 'clientcreatedon', new Date())
  return insert(table, row, existing)
}

/** Changes a row that stands: what `row` says of it. When it was made, and all else that it holds, stays. */
export function changeRow(table: string, row: BusinessData, key: string, { session, draft = false }: Saving = {}): Sql {
  if (session) row.lastModifiedBy = session.employeeCode
  setColumn(row, 'clientcreatedon', undefined)
  setColumn(row, 'clientlastmodifiedon', new Date())
  if (draft) row.lastModifiedOn = undefined
  return update(table, row.setPropertyValue('NOT_TO_SYNC', draft ? 'draft' : undefined), key)
}

const newIds: Partial<Record<string, (prefix: string) => unknown>> = {
  integer: newNumericId,
  bigInteger: newBigIntegerRecordId,
  text: newPrefixedRecordId,
}

/** Stores a new row that has no code of its own, or is a copy of another: it gets an id. */
export function insertNew(table: string, row: BusinessData, saving?: Saving, prefix = ''): Sql {
  const { props } = shapeOf(row)
  const id = props.find(({ key }) => is(key, 'id'))
  if (id) Object.assign(row, { [id.name]: newIds[id.kind]?.(prefix) })
  row.createdOn = undefined
  return insertRow(table, row, saving)
}

/** Stores many such rows, by their tables; entries that are empty are left out. */
export const insertAll = (saving: Saving, rows: Record<string, readonly (BusinessData | '' | undefined)[]>): Sql[] =>
  Object.entries(rows).flatMap(([table, list]) => list.flatMap(row => (row ? [insertNew(table, row, saving)] : [])))

/** Sets the column under the record's own spelling, if it has it. */
export function setColumn(row: BusinessData, column: string, value: unknown): void {
  const key = row.columnList.find(name => is(name, column))
  if (key) Object.assign(row, { [key]: value })
}
