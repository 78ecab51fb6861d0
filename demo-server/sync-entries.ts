import type { FrameworkContext } from '../src/framework/context.ts'
import type { BusinessData } from '../src/framework/record.ts'
import { SyncDetails } from '../src/framework/records/sync.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { type Table, type TableName, tables, words } from './tables.ts'

const listNames: Partial<Record<TableName, string>> = {
  fw_system_parameter: '_SYSTEM_PARAMTER_LIST',
  fw_sync_delete_log: 'SYNC_DELETE_LOG_LIST',
}
/** The name of the table's list in a request. */
export const listOf = (name: TableName): string => listNames[name] ?? `${name.toUpperCase()}_LIST`

export const entryOf = (name: TableName, table: Table, part = ''): SyncDetails =>
  new SyncDetails().with({
    name: name + part,
    hashmapKey: listOf(name) + part,
    className: table.rows.wireName,
    tableName: name,
    syncType: 'download',
    uniqueColumn: words(table.key).join(),
  })

/** The phones' list of what they upload. */
export const uploadEntries = (): SyncDetails[] =>
  (Object.entries(tables) as [TableName, Table][]).flatMap(([name, table], i) =>
    table.group
      ? entryOf(name, table).with({ id: i + 1, name: `${name}_upload`, serviceId: table.group, syncType: 'upload' })
      : [],
  )

/** The phones get these rows again, as something else has come from one of them. */
export const tellAgain = (name: TableName, which: Sql): Sql =>
  sql`update ${new Sql(name)} set syncstamp = syncstamp where ${which}`

/** Takes rows out of what a phone has sent. */
export function leaveOut(context: FrameworkContext, name: TableName, refused: ReadonlySet<BusinessData>): void {
  const sent = context.inputListData.get(listOf(name))
  if (sent && refused.size)
    context.inputListData.set(
      listOf(name),
      sent.filter(record => !refused.has(record)),
    )
}
