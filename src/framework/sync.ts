import { SqlError } from '../platform/sql.ts'
import type { FrameworkContext } from './context.ts'
import type { Database } from './database.ts'
import { newRecordIdText } from './ids.ts'
import type { BusinessData, RecordMaker } from './record.ts'
import { byExample, insert, update } from './record-sql.ts'
import {
  type MobileSetupScript,
  SyncDeleteLog,
  SyncDetails,
  UserSyncExceptionHistory,
  UserSyncLog,
} from './records/sync.ts'
import type { ServiceRegistry } from './services.ts'
import { identifier, isIdentifier, Sql, sql } from './sql.ts'
import { columnsIn, isNoted, notesTable, quietly, readColumns, unsentRows, watch } from './sync-notes.ts'

/** The phone's side of a synchronisation. */
export interface SyncClient {
  db: Database
  make: RecordMaker
  services: ServiceRegistry
}

/** A table that could not be stored or collected; the others go on. */
export interface SyncFault {
  table: string
  error: Error
}

/** Besides the tables that the server defines. */
const ownTables = [
  notesTable,
  sql`create table if not exists fw_user_sync_log(id text primary key, userid text, employeecode text,
    lastserversynctime integer, lastsynctime integer, createdby text, createdon integer, entityid text,
    lastmodifiedby text, lastmodifiedon integer, verifiedby text, verifiedon integer, versionno integer)`,
]

const hasTable = async (db: Database, name: string): Promise<boolean> =>
  (await db.value(sql`select 1 from sqlite_master where type = 'table' and name = ${name}`)) !== null

/** Whether a first download has ever been completed, so that the phone can work on its own. */
export const checkLocalDatabase = async (db: Database): Promise<boolean> =>
  (await hasTable(db, 'fw_user_sync_log')) && (await db.value(sql`select 1 from fw_user_sync_log`)) !== null

/** The phone's log of its synchronisations; a server has none. */
export const querySyncLog = async (db: Database): Promise<UserSyncLog | undefined> =>
  (await checkLocalDatabase(db)) ? db.first(UserSyncLog, sql`select * from fw_user_sync_log`) : undefined

/** What the phone knows of each table's synchronisation. */
export const readSyncDetails = async (db: Database): Promise<SyncDetails[]> =>
  (await hasTable(db, 'fw_sync_details')) ? db.select(SyncDetails, sql`select * from fw_sync_details`) : []

export const isUpload = (entry: SyncDetails): boolean => entry.syncType === 'upload'

/**
 * From now on the database notes what is changed in the tables that are uploaded. Run when it is opened and when a
 * download may have brought tables. Answers those that can't be watched.
 */
export async function watchChanges(db: Database): Promise<SyncFault[]> {
  await db.write(ownTables)
  const entries = (await readSyncDetails(db)).filter(isUpload)
  if (!entries.length) return []
  const known = await db.rows(sql`select name, sql from sqlite_master where type = 'trigger'`)
  const triggers = new Map(known.map(trigger => [trigger.name, trigger.sql]))
  const tables = await readColumns(db)
  const faults: SyncFault[] = []
  const shares: TableShare[] = []
  for (const entry of entries) {
    try {
      const statements = watch(entry, await columnsIn(db, entry.tableName, tables), triggers)
      if (statements.length) shares.push({ entry, statements })
    } catch (error) {
      faults.push(fault(entry, error))
    }
  }
  if (shares.length) faults.push(...(await writeShares(db, shares)))
  return faults
}

/** What belongs to one table, and into one transaction. */
export interface TableShare {
  entry: SyncDetails
  statements: Sql[]
}

/** All in one transaction; when something is wrong with one of the tables, each in its own. */
export async function writeShares(db: Database, shares: TableShare[]): Promise<SyncFault[]> {
  try {
    await db.write(shares.flatMap(share => share.statements))
    return []
  } catch (error) {
    if (shares.length === 1 || !(error instanceof SqlError))
      return [fault(shares[0]?.entry ?? new SyncDetails(), error)]
    const faults: SyncFault[] = []
    for (const share of shares) faults.push(...(await writeShares(db, [share])))
    return faults
  }
}

/** The rows of an upload entry's table that the server has to get. */
async function collectUploadRows(db: Database, make: RecordMaker, entry: SyncDetails): Promise<BusinessData[]> {
  const name = entry.className ?? ''
  if (!make(name)) throw new TypeError(`This version of the client doesn't know "${name}" and can't send it.`)
  const columns = await columnsIn(db, entry.tableName)
  return db.select(() => make(name) as BusinessData, unsentRows(entry), [...columns, 'SYNC_BEFORE'].join(' '))
}

/** What one upload sends. */
interface Upload {
  began: Date
  /** The last change that may be among the rows. */
  upTo: number
  /** The tables that could be read. */
  entries: SyncDetails[]
  deleted: SyncDeleteLog[]
  faults: SyncFault[]
}

/** Puts the changed rows of the entries' tables into the request, each list under its entry's `hashmapKey`. */
export async function collectUpload(
  { db, make }: Pick<SyncClient, 'db' | 'make'>,
  request: FrameworkContext,
  entries: SyncDetails[],
): Promise<Upload> {
  const began = new Date()
  const deleted = await db.select(SyncDeleteLog, byExample('fw_sync_delete_log', new SyncDeleteLog()))
  if (deleted.length) request.addInputListData('SYNC_DELETE_LOG_LIST', deleted)
  const noted = await db.rows(
    sql`select tablename, max(number) as number from fw_sync_unsent where not isdraft group by tablename`,
  )
  const changed = new Set(noted.map(table => table.tablename))
  const upTo = noted.reduce((last, table) => Math.max(last, Number(table.number)), 0)
  const upload: Upload = { began, upTo, entries: [], deleted, faults: [] }
  for (const entry of entries)
    try {
      const rows = changed.has(entry.tableName ?? '') ? await collectUploadRows(db, make, entry) : []
      if (rows.length) request.addInputListData(entry.hashmapKey ?? '', rows)
      upload.entries.push(entry)
    } catch (error) {
      upload.faults.push(fault(entry, error))
    }
  return upload
}

/** After the server's answer: what it took is sent. `keepsTimes` leaves the times of the tables as they are. */
export async function finishUpload(
  db: Database,
  { began, upTo, entries, deleted }: Upload,
  refused: (entry: SyncDetails) => boolean,
  keepsTimes = false,
): Promise<void> {
  const taken = entries.filter(entry => !refused(entry))
  const times = { lastSyncTime: began, lastServerSyncTime: began }
  await db.write([
    sql`delete from fw_sync_unsent where number <= ${upTo} and not isdraft
      and tablename in (${taken.map(entry => entry.tableName)})`,
    ...(keepsTimes ? [] : updateSyncDetails(taken.map(({ name }) => new SyncDetails().with({ name, ...times })))),
    sql`delete from fw_sync_delete_log where id in (${deleted.map(d => d.id)})`,
  ])
}

/** Writes the times of the named entries, each name once; a time that is absent leaves its column as it was. */
function updateSyncDetails(entries: SyncDetails[]): Sql[] {
  const done = new Set<string | undefined>([undefined])
  return entries.flatMap(({ name, lastServerSyncTime, lastSyncTime }) => {
    if (done.has(name)) return []
    done.add(name)
    return update('fw_sync_details', new SyncDetails().with({ name, lastServerSyncTime, lastSyncTime }), 'name')
  })
}

/**
 * The note that rows which the server may hold are deleted here. It stands before their deletion, in its transaction; the
 * next upload repeats that on the server. It counts as newer than the rows, whatever the clock says.
 */
export function logSyncDelete({ tablename, uniqueIdColumn, uniqueIdValue, userId }: SyncDeleteLog): Sql {
  return sql`insert into fw_sync_delete_log(id, tablename, uniqueidcolumn, uniqueidvalue, userid, createdby, createdon)
    select ${newRecordIdText()}, ${tablename}, ${uniqueIdColumn}, ${uniqueIdValue}, ${userId}, ${userId},
      max(${new Date()}, ifnull(1 + max(max(ifnull(createdon, 0), ifnull(lastmodifiedon, 0))), 0))
    from ${identifier(tablename)} where ${identifier(uniqueIdColumn)} = ${uniqueIdValue}`
}

/** Deletes rows here and, with the next upload, on the server, which learns by the employee code who did it. */
export const deleteRows = (userId: string, tablename: string, uniqueIdColumn: string, uniqueIdValue: string): Sql[] => [
  logSyncDelete(new SyncDeleteLog().with({ tablename, uniqueIdColumn, uniqueIdValue, userId })),
  sql`delete from ${identifier(tablename)} where ${identifier(uniqueIdColumn)} = ${uniqueIdValue}`,
]

/** Repeats the server's deletions. What the user made or changed since the last upload stays. */
export async function applyDeleteLog(context: FrameworkContext, db: Database): Promise<void> {
  const uploads = new Map((await readSyncDetails(db)).filter(isUpload).map(e => [e.tableName?.toLowerCase(), e]))
  const tables = await db.rows(sql`select lower(name) as name from sqlite_master where type = 'table'`)
  const known = new Set(tables.map(t => t.name))
  const deletions = context.list(SyncDeleteLog, 'SYNC_DELETE_LOG_LIST').flatMap(log => {
    const { tablename, uniqueIdColumn, uniqueIdValue } = log
    if (!isIdentifier(tablename) || !isIdentifier(uniqueIdColumn) || uniqueIdValue === undefined) return []
    if (!known.has(tablename.toLowerCase())) return []
    const upload = uploads.get(tablename.toLowerCase())
    const rows = sql`delete from ${identifier(tablename)} where ${identifier(uniqueIdColumn)} = ${uniqueIdValue}`
    return upload ? sql`${rows} and not ${isNoted(upload, tablename)}` : rows
  })
  await db.write(deletions)
}

/** Whether the script adds a column that the client has needed, and so has added, before it came. */
async function isDone(db: Database, script: string): Promise<boolean> {
  const [, table, column] = /^\W*alter\W+table\W+(\w+)\W+add\W+(?:column\W+)?(\w+)/i.exec(script) ?? []
  if (!column) return false
  const known = sql`select 1 from pragma_table_info(${table}) where name = ${column} collate nocase`
  return (await db.value(known)) !== null
}

/** All of the scripts, definitions before changes of rows, or none. */
export async function runSetupScripts(db: Database, scripts: MobileSetupScript[], times: Sql[]): Promise<void> {
  const order = (s: MobileSetupScript): number => (s.scriptType === 'DML' ? 1e9 : 0) + (s.execOrder ?? 0)
  const statements: Sql[] = []
  for (const { script = '' } of scripts.toSorted((a, b) => order(a) - order(b)))
    if (!(await isDone(db, script)))
      // The client may have made the table, too.
      statements.push(new Sql(script.replace(/^\W*create\W+table\W+(?!if\W)/i, '$&if not exists ')))
  try {
    await db.write(quietly([...statements, ...times]))
  } catch (error) {
    if (!(error instanceof SqlError) || error.code !== 'SQLITE_ERROR') throw error
    throw new SqlError('SETUP_FAILED', error.message)
  }
}

/** The entry's times, for which it gets its row in `fw_sync_details` when it has none. */
export function timesOf(entry: SyncDetails): Sql[] {
  entry.lastSyncTime = new Date()
  const { name, hashmapKey, className, tableName, syncType, uniqueColumn } = entry
  return [
    sql`insert into fw_sync_details(name, hashmapkey, classname, tablename, synctype, uniquecolumn)
      select ${name}, ${hashmapKey}, ${className}, ${tableName}, ${syncType}, ${uniqueColumn}
      where not exists (select 1 from fw_sync_details where name = ${name})`,
    ...updateSyncDetails([entry]),
  ]
}

/** Storage that is full or a database that is gone ends the run; what concerns one table alone doesn't. */
export function fault(entry: SyncDetails, error: unknown): SyncFault {
  if (error instanceof SqlError && !/^SQLITE_(ERROR|CONSTRAINT|MISMATCH)/.test(error.code)) throw error
  return { table: entry.tableName ?? '', error: error as Error }
}

/** Notes an exchange that didn't get through. */
export function syncFailure(context: FrameworkContext, syncType: string): Sql {
  const status = context.inputData.get('STATUS_CODE_DETAILS') as BusinessData | undefined
  const failure = new UserSyncExceptionHistory().with({
    id: newRecordIdText(),
    userId: context.header.userID,
    date: new Date(),
    massage: String(status?.getPropertyValue('statusCode') ?? context.code),
    syncType,
  })
  return insert('fw_user_sync_exception_history', failure)
}
