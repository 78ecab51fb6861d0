import type { FrameworkContext } from '../framework/context.ts'
import type { Database } from '../framework/database.ts'
import { newBigIntegerRecordId, newNumericId, newPrefixedRecordId } from '../framework/ids.ts'
import type { BusinessData, RecordClass } from '../framework/record.ts'
import { insert, type Sql, sql } from '../framework/sql.ts'
import { City, Location } from '../records/organisation.ts'

/** Stamps a new row, by which the next upload finds it. */
export const insertMade = (table: string, row: BusinessData, { session }: FrameworkContext): Sql =>
  insert(table, row.with({ createdBy: session.employeeCode, createdOn: new Date() }))

const newIds: Partial<Record<string, () => unknown>> = {
  integer: newNumericId,
  bigInteger: newBigIntegerRecordId,
  text: () => newPrefixedRecordId(''),
}

/** The same for a row that has no code of its own: it gets an id. */
export function insertNew(table: string, row: BusinessData, context: FrameworkContext): Sql {
  const { props } = (row.constructor as unknown as RecordClass).shape
  const id = props.find(({ key }) => key.toLowerCase() === 'id')
  if (id) Object.assign(row, { [id.name]: newIds[id.kind]?.() })
  return insertMade(table, row, context)
}

/**
 * The city of that name in the state, or of that code. One that nobody has entered before is new, and comes with the
 * statement that stores it.
 */
export async function cityOf(context: FrameworkContext, db: Database, named: City): Promise<[City, ...Sql[]]> {
  const { cityName, stateCode } = named
  const known = await db.first(
    City,
    sql`select * from osp_city where citycode = ${cityName}
      or (cityname = ${cityName} collate nocase and (statecode = ${stateCode} or ${stateCode} is null))`,
  )
  if (known) return [known]
  const city = named.with({ cityCode: newPrefixedRecordId('CITY') })
  return [city, insertMade('osp_city', city, context)]
}

/** The area of that name in the city, in the same way. */
export async function areaOf(context: FrameworkContext, db: Database, named: Location): Promise<[Location, ...Sql[]]> {
  const { areaName, cityCode } = named
  const known = await db.first(
    Location,
    sql`select * from osp_location where areacode = ${areaName}
      or (areaname = ${areaName} collate nocase and citycode = ${cityCode})`,
  )
  if (known) return [known]
  const area = named.with({ areaCode: newPrefixedRecordId('AREA') })
  return [area, insertMade('osp_location', area, context)]
}
