import type { FrameworkContext } from '../framework/context.ts'
import type { Database } from '../framework/database.ts'
import { byExample } from '../framework/record-sql.ts'
import { ListValue } from '../framework/records/foundation.ts'
import { sql } from '../framework/sql.ts'

/** The values of a list from which the user chooses, in their order. */
export const listValues = (db: Database, domain: string): Promise<ListValue[]> =>
  likeExample(db, new ListValue().with({ domain }))

const likeExample = (db: Database, example: ListValue) =>
  db.select(ListValue, sql`${byExample('fw_list_value', example)} order by cast(orderbyvalue as integer)`)

/** Answers the values like the example "LIST_VALUE", under "QUERY_DATA_LIST" and under "<domain>_LIST". */
export async function loadListValues(context: FrameworkContext, db: Database): Promise<void> {
  const example = context.input(ListValue, 'LIST_VALUE') ?? new ListValue()
  const values = await likeExample(db, example)
  context.addOutputListData('QUERY_DATA_LIST', values)
  if (example.domain) context.addOutputListData(`${example.domain}_LIST`, values)
}
