import { SqlError } from '../platform/sql.ts'
import type { FrameworkContext } from './context.ts'
import type { Database } from './database.ts'
import { newRecordIdText } from './ids.ts'
import type { BusinessData, RecordMaker } from './record.ts'
import { type MobileSetupScript, SyncDeleteLog, SyncDetails, UserSyncExceptionHistory } from './records/sync.ts'
import type { ServiceRegistry } from './services.ts'
import { byExample, identifier, insert, isIdentifier, join, Sql, sql, toSqlValue, update } from './sql.ts'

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

/**
 * Besides the tables that the server defines, the phone remembers in which state the server has the rows that look as if
 * they had been changed here.
 */
const ownTables = [
  sql`create table if not exists fw_sync_received(tablename text, rowkey text, createdon integer,
    lastmodifiedon integer, primary key(tablename, rowkey)) without rowid`,
  sql`create table if not exists fw_user_sync_log(id text primary key, userid text, employeecode text,
    lastserversynctime integer, lastsynctime integer, createdby text, createdon integer, entityid text,
    lastmodifiedby text, lastmodifiedon integer, verifiedby text, verifiedon integer, versionno integer)`,
]

const hasTable = async (db: Database, name: string): Promise<boolean> =>
  (await db.value(sql`select 1 from sqlite_master where type = 'table' and name = ${name}`)) !== null

/** Whether a first download has ever been completed, so that the phone can work on its own. */
export const checkLocalDatabase = async (db: Database): Promise<boolean> =>
  (await hasTable(db, 'fw_user_sync_log')) && (await db.value(sql`select 1 from fw_user_sync_log`)) !== null

/**
 * What the phone knows of each table's synchronisation. An upload that lies ahead was made under a wrong clock, and counts
 * as made now.
 */
export async function readSyncDetails(db: Database): Promise<SyncDetails[]> {
  await db.write(ownTables)
  if (!(await hasTable(db, 'fw_sync_details'))) return []
  const entries = await db.select(SyncDetails, sql`select * from fw_sync_details`)
  const servers = entries.map(entry => (isUpload(entry) ? 0 : (entry.lastServerSyncTime?.getTime() ?? 0)))
  const now = new Date(servers.reduce((last, time) => Math.max(last, time), Date.now()))
  for (const entry of entries) if (entry.lastSyncTime && entry.lastSyncTime > now) entry.lastSyncTime = now
  return entries
}

export const isUpload = (entry: SyncDetails): boolean => entry.syncType === 'upload'

const keyNames = ({ uniqueColumn = '' }: SyncDetails): string[] => uniqueColumn.split(',').filter(Boolean)

/** The text that names a row of the entry's table among all others. */
export function keyOf(entry: SyncDetails, column: (name: string) => Sql): Sql {
  const names = keyNames(entry)
  if (!names.length) throw new RangeError(`${entry.tableName} has no key`)
  return sql`(${join(
    names.map(name => sql`ifnull(${column(name)}, '')`),
    " || '|' || ",
  )} || '')`
}

export const columnOf =
  (alias: string) =>
  (name: string): Sql =>
    sql`${identifier(alias)}.${identifier(name)}`

const day = 86_400_000

/**
 * Perhaps created or changed since the last upload, by the stamps alone: clocks are set back, and rows are stamped some time
 * before they are written. States are remembered for two days, as the clock may be set back after that, too.
 */
export function looksChanged({ lastSyncTime }: SyncDetails, createdOn: Sql, lastModifiedOn: Sql, days = 1): Sql {
  if (!lastSyncTime) return sql`true`
  const since = lastSyncTime.getTime() - days * day
  return sql`(${createdOn} >= ${since} or ${lastModifiedOn} >= ${since})`
}

/** The row differs from what the server has, as far as the phone knows. */
function unsent(entry: SyncDetails, alias: string): Sql {
  const column = columnOf(alias)
  const stamps = [column('createdon'), column('lastmodifiedon')] as const
  return sql`(${looksChanged(entry, ...stamps)} and not exists (
    select 1 from fw_sync_received r where r.tablename = ${entry.tableName} and r.rowkey = ${keyOf(entry, column)}
    and r.createdon is ${stamps[0]} and r.lastmodifiedon is ${stamps[1]}))`
}

/** What no answer of the server may touch: unsent rows, and drafts, which have no creation stamp. */
export const mine = (entry: SyncDetails, alias: string): Sql =>
  sql`(${columnOf(alias)('createdon')} is null or ifnull(${unsent(entry, alias)}, false))`

/**
 * The rows of an upload entry's table that the server has to get: those created or changed since its last upload, or all
 * when it has had none.
 */
export async function collectUploadRows(db: Database, make: RecordMaker, entry: SyncDetails): Promise<BusinessData[]> {
  const name = entry.className ?? ''
  if (!make(name)) throw new TypeError(`This version of the client doesn't know "${name}" and can't send it.`)
  const table = identifier(entry.tableName)
  const statement = sql`select * from ${table} where createdon is not null and ${unsent(entry, entry.tableName ?? '')}`
  const { columns } = await db.engine.query(sql`select * from ${table} limit 0`)
  return db.select(() => make(name) as BusinessData, statement, columns.join(' '))
}

/** What one upload sends. */
export interface Upload {
  began: Date
  /** The changed rows of each table. */
  rows: Map<SyncDetails, BusinessData[]>
  deleted: SyncDeleteLog[]
  faults: SyncFault[]
}

/** Puts the changed rows of the entries' tables into the request, each list under its entry's `hashmapKey`. */
export async function collectUpload(
  { db, make }: Pick<SyncClient, 'db' | 'make'>,
  request: FrameworkContext,
  entries: SyncDetails[],
): Promise<Upload> {
  const upload: Upload = { began: new Date(), rows: new Map(), deleted: [], faults: [] }
  upload.deleted = await db.select(SyncDeleteLog, byExample('fw_sync_delete_log', new SyncDeleteLog()))
  if (upload.deleted.length) request.addInputListData('SYNC_DELETE_LOG_LIST', upload.deleted)
  for (const entry of entries)
    try {
      const rows = await collectUploadRows(db, make, entry)
      if (rows.length) request.addInputListData(entry.hashmapKey ?? '', rows)
      upload.rows.set(entry, rows)
    } catch (error) {
      upload.faults.push(fault(entry, error))
    }
  return upload
}

/**
 * After the server's answer: it has what it took in the state in which that was sent, whatever has changed since.
 * `keepsTimes` leaves the times of the tables as they are.
 */
export async function finishUpload(
  db: Database,
  { began, rows, deleted }: Upload,
  refused: (entry: SyncDetails) => boolean,
  keepsTimes = false,
): Promise<void> {
  const taken = [...rows].filter(([entry]) => !refused(entry))
  const times = taken.map(([{ name, lastSyncTime = began }]) =>
    new SyncDetails().with({
      name,
      lastSyncTime: lastSyncTime > began ? lastSyncTime : began,
      lastServerSyncTime: began,
    }),
  )
  await db.write([
    ...taken.flatMap(([entry, list]) => (list.length ? noteSentRows(entry, list) : [])),
    ...(keepsTimes
      ? []
      : [
          ...updateSyncDetails(times),
          sql`delete from fw_sync_received where tablename in (${taken.map(([entry]) => entry.tableName)})
            and max(ifnull(createdon, 0), ifnull(lastmodifiedon, 0)) < ${began.getTime() - 2 * day}`,
        ]),
    sql`delete from fw_sync_delete_log where id in (${deleted.map(d => d.id)})`,
  ])
}

function noteSentRows(entry: SyncDetails, rows: BusinessData[]): Sql {
  const names = [...keyNames(entry), 'createdon', 'lastmodifiedon'].map(name => name.toLowerCase())
  const states = rows.map(({ propertyMap }) => {
    const values = new Map([...propertyMap].map(([key, value]) => [key.toLowerCase(), value]))
    return names.map(name => toSqlValue(values.get(name)))
  })
  const column = (name: string): Sql => new Sql(`(value->>${names.indexOf(name.toLowerCase())})`)
  return sql`insert or replace into fw_sync_received(tablename, rowkey, createdon, lastmodifiedon)
    select ${entry.tableName}, ${keyOf(entry, column)}, ${column('createdon')}, ${column('lastmodifiedon')}
    from json_each(${JSON.stringify(states)})`
}

/** Writes the times of the named entries, each name once; a time that is absent leaves its column as it was. */
export function updateSyncDetails(entries: SyncDetails[]): Sql[] {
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
    return upload ? sql`${rows} and not ${mine(upload, tablename)}` : rows
  })
  await db.write(deletions)
}

/** All of the scripts, definitions before changes of rows, or none. */
export async function runSetupScripts(db: Database, scripts: MobileSetupScript[], times: Sql[]): Promise<void> {
  const order = (s: MobileSetupScript): number => (s.scriptType === 'DML' ? 1e9 : 0) + (s.execOrder ?? 0)
  const statements = scripts.toSorted((a, b) => order(a) - order(b)).map(s => new Sql(s.script ?? ''))
  try {
    await db.write([...statements, ...times])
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
    userId: context.header.userId,
    date: new Date(),
    massage: String(status?.getPropertyValue('statusCode') ?? context.code),
    syncType,
  })
  return insert('fw_user_sync_exception_history', failure)
}
