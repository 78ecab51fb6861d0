import { SyncDetails } from '../src/framework/records/sync.ts'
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
