import { SqlError } from '../platform/sql.ts'
import type { FrameworkContext } from './context.ts'
import type { Database } from './database.ts'
import { newRecordIdText } from './ids.ts'
import type { BusinessData, RecordMaker } from './record.ts'
import { insert } from './record-sql.ts'
import { SyncDeleteLog, SyncDetails, UserSyncExceptionHistory, UserSyncLog } from './records/sync.ts'
import type { ServiceRegistry } from './services.ts'
import { identifier, isIdentifier, type Sql, sql } from './sql.ts'
import { columnsIn, isNoted, notesTable, readColumns, watch } from './sync-notes.ts'

/** The phone's side of a synchronisation. */
export interface SyncClient {
  db: Database
  make: RecordMaker
  services: ServiceRegistry
  /** The tables in which users enter something, whether the server takes them or not, with the columns that name a row. */
  filledTables?: Readonly<Record<string, string>>
}

/** A table that could not be stored or collected; the others go on. */
export interface SyncFault {
  table: string
  error: Error
}

/** Besides the tables that the server defines. */
const ownTables = [
  notesTable,
  // What the server's scripts have done in downloads of which none has come to its end yet.
  sql`create table if not exists fw_sync_scripts(script text primary key)`,
  // The columns by which the client itself names the rows of the tables that users fill.
  sql`create table if not exists fw_sync_keys(tablename text primary key collate nocase, uniquecolumn text)`,
  sql`create table if not exists fw_user_sync_log(id text primary key, userid text,
    lastserversynctime integer, lastsynctime integer)`,
]

const hasTable = async (db: Database, name: string): Promise<boolean> =>
  (await db.value(sql`select 1 from sqlite_master where type = 'table' and name = ${name}`)) !== null

/** Whether a first download has ever been completed, so that the phone can work on its own. */
export const checkLocalDatabase = async (db: Database): Promise<boolean> =>
  (await hasTable(db, 'fw_user_sync_log')) && (await db.value(sql`select 1 from fw_user_sync_log`)) !== null

/**
 * The phone's last synchronisation; a server has none. Of a user id with capital letters, phones may hold an older row beside
 * it, as an earlier version named that otherwise.
 */
export const querySyncLog = async (db: Database): Promise<UserSyncLog | undefined> =>
  (await checkLocalDatabase(db))
    ? db.first(UserSyncLog, sql`select * from fw_user_sync_log order by rowid desc`)
    : undefined

const readSyncDetails = async (db: Database, which: Sql): Promise<SyncDetails[]> =>
  (await hasTable(db, 'fw_sync_details'))
    ? db.select(
        SyncDetails,
        // Where the server doesn't say what names a row, the table's primary key does, or else the client's own key. Of
        // tables that only the firm knows, it is the first unique index.
        sql`select *, coalesce(nullif(uniquecolumn, ''), (
            select group_concat(name) from (select name from pragma_table_info(tablename) where pk order by pk)
          ), (
            select own.uniquecolumn from fw_sync_keys own where own.tablename = fw_sync_details.tablename
          ), (
            select group_concat(name) from pragma_index_info((
              select name from pragma_index_list(tablename) where "unique" and not partial order by seq desc limit 1))
          )) as uniquecolumn from fw_sync_details where ${which}`,
      )
    : []

/** The tables that the server takes. */
export const readUploads = (db: Database): Promise<SyncDetails[]> => readSyncDetails(db, sql`synctype = 'upload'`)

/** The tables that have come from the server, with the time of the latest rows. */
export const readDownloads = (db: Database): Promise<SyncDetails[]> =>
  readSyncDetails(db, sql`synctype is not 'upload'`)

/** The tables whose changes are noted: those that the server takes, and the `filled` ones, for which it may name no upload. */
export async function readWatched(db: Database, filled: SyncClient['filledTables'] = {}): Promise<SyncDetails[]> {
  const uploads = await readUploads(db)
  const names = uploads.map(({ tableName }) => tableName?.toLowerCase())
  const others = sql`select name as tablename, value as uniquecolumn
    from json_each(${JSON.stringify(filled)}) join sqlite_master on sqlite_master.type = 'table' and lower(name) = key
    where key not in (${names})`
  return [...uploads, ...(await db.select(SyncDetails, others))]
}

/**
 * From now on the database notes what is changed in these tables. Run when it is opened and when a download may have brought
 * tables. Answers those that can't be watched.
 */
export async function watchChanges(db: Database, filled?: SyncClient['filledTables']): Promise<SyncFault[]> {
  const keys = sql`insert or replace into fw_sync_keys select key, value from json_each(${JSON.stringify(filled ?? {})})
    except select tablename, uniquecolumn from fw_sync_keys`
  await db.write([...ownTables, keys])
  const entries = await readWatched(db, filled)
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

/**
 * Repeats the server's deletions, but for those in tables or by columns that the phone lacks. What the user made or changed
 * since the last upload stays, and so does everything in a table whose changes can't be noted for want of a key.
 */
export async function applyDeleteLog(context: FrameworkContext, db: Database): Promise<void> {
  const uploads = new Map((await readUploads(db)).map(e => [e.tableName?.toLowerCase(), e]))
  const tables = await readColumns(db)
  const deletions = context.list(SyncDeleteLog, 'SYNC_DELETE_LOG_LIST').flatMap(log => {
    const { tablename, uniqueIdColumn, uniqueIdValue } = log
    if (!isIdentifier(tablename) || !isIdentifier(uniqueIdColumn) || uniqueIdValue === undefined) return []
    const upload = uploads.get(tablename.toLowerCase())
    const needed = [uniqueIdColumn, ...(upload ? (upload.uniqueColumn ?? '').split(',') : [])]
    const known = tables.get(tablename.toLowerCase())
    if (!needed.every(name => known?.includes(name.toLowerCase()))) return []
    const rows = sql`delete from ${identifier(tablename)} where ${identifier(uniqueIdColumn)} = ${uniqueIdValue}`
    return upload ? sql`${rows} and not ${isNoted(upload, tablename)}` : rows
  })
  await db.write(deletions)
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
