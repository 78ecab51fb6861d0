import { SqlError } from '../platform/sql.ts'
import type { FrameworkContext } from './context.ts'
import type { Database } from './database.ts'
import { valuesOf } from './record-sql.ts'
import { CommonSyncData, MobileSetupScript, SyncDeleteLog, SyncDetails } from './records/sync.ts'
import { identifier, join, Sql, sql } from './sql.ts'
import {
  applyDeleteLog,
  fault,
  readWatched,
  type SyncClient,
  type SyncFault,
  type TableShare,
  writeShares,
} from './sync.ts'
import { columnOf, columnsIn, isNoted, quietly, readColumns } from './sync-notes.ts'
import { is } from './text.ts'

/** So many answers may wait for the database; more would fill the memory of a small phone. */
const mostWaiting = 8

/**
 * One download. Its answers are taken apart as they come, and what has gathered is written whenever the database is free:
 * on a slow line nothing is lost when it breaks, on a fast one the rows share a few large transactions.
 */
export class Download {
  /** The tables that could not be stored. */
  readonly faults: SyncFault[] = []
  readonly #client: SyncClient
  #watched: SyncDetails[] = []
  #tables = new Map<string, string[]>()
  /** What has been taken apart, by answers. */
  readonly #ready: TableShare[][] = []
  #writing = Promise.resolve()

  constructor(client: SyncClient) {
    this.#client = client
  }

  async begin(): Promise<void> {
    this.#watched = await readWatched(this.#client.db, this.#client.filledTables)
    this.#tables = await readColumns(this.#client.db)
  }

  /** Stores one answer: setup scripts first, deletions, then table by table. Later answers may come before it is written. */
  async applyDownload(context: FrameworkContext): Promise<void> {
    const entries = context.list(SyncDetails, 'SYNC_DOWNLOAD_DETAILS')
    const scripts = context.list(MobileSetupScript, 'MOBILE_SETUP_SCRIPTS')
    if (scripts.length) {
      await this.finishDownload()
      const entry = entries.find(e => e.hashmapKey === 'MOBILE_SETUP_SCRIPTS')
      await runSetupScripts(this.#client.db, scripts, entry ? timesOf(entry) : [])
      this.#tables = await readColumns(this.#client.db)
    }
    if (context.list(SyncDeleteLog, 'SYNC_DELETE_LOG_LIST').length) {
      await this.finishDownload()
      await applyDeleteLog(context, this.#client.db)
    }
    await this.#storeDownloadedTables(context, entries)
    if (this.#ready.length > mostWaiting) await this.finishDownload()
  }

  /** Resolves when everything is written. */
  finishDownload(): Promise<void> {
    return this.#writing
  }

  async #storeDownloadedTables(context: FrameworkContext, entries: SyncDetails[]): Promise<void> {
    const ignored = context.input(CommonSyncData, 'COMMON_SYNC_DATA')?.ignoreUpdateTables
    const seen = new Set(['MOBILE_SETUP_SCRIPTS', 'SYNC_DELETE_LOG_LIST'])
    const shares: TableShare[] = []
    for (const entry of entries) {
      const key = entry.hashmapKey ?? ''
      const present = !seen.has(key) && (context.wireLists?.has(key) || context.outputListData.has(key))
      seen.add(key)
      if (present && entry.executeUserService) {
        this.#write(shares.splice(0))
        await this.#runService(context, entry)
      } else
        try {
          // Of the password the phone keeps what the server has accepted last: a firm's own hashes may say nothing here.
          const stays = ignored?.has(entry.tableName ?? '') || is(entry.tableName, 'sec_user_security')
          const rows = present ? await this.#storeRows(context, entry, stays ? 'ignore' : 'replace') : []
          shares.push({ entry, statements: [...rows, ...timesOf(entry)] })
        } catch (error) {
          this.faults.push(fault(entry, error))
        }
    }
    this.#write(shares)
  }

  /**
   * What follows may rest on the service's work, so that its failure ends the run. Without their times, rows for a service
   * that this version doesn't know come again: a later one may.
   */
  async #runService(context: FrameworkContext, entry: SyncDetails): Promise<void> {
    const { db, services } = this.#client
    const id = entry.newSyncServiceId || entry.serviceId || ''
    const service = await services.find('SYNC', id)
    if (!service) return console.error(`This version of the client doesn't know the service ${id}.`)
    await this.finishDownload()
    await service(context, db)
    await db.write(timesOf(entry))
  }

  #write(shares: TableShare[]): void {
    this.#ready.push(shares)
    this.#writing = this.#writing.then(async () => {
      this.faults.push(...(await writeShares(this.#client.db, this.#ready.splice(0).flat())))
    })
    // Whoever waits for it next hears of its failure.
    this.#writing.catch(() => {})
  }

  /**
   * The statements that store the entry's rows, as one text that the database takes apart. Rows that the user has changed
   * and not yet sent, drafts, and rows that were deleted here stay as they are.
   */
  async #storeRows(
    context: FrameworkContext,
    { tableName = '', hashmapKey = '' }: SyncDetails,
    existing: 'ignore' | 'replace',
  ): Promise<Sql[]> {
    const table = identifier(tableName)
    const known = await columnsIn(this.#client.db, tableName, this.#tables)
    const { columns, rows } = rowsOf(context, hashmapKey, known)
    if (!rows.length) return []
    const field = (wanted: string): Sql => {
      const at = columns.indexOf(wanted.toLowerCase())
      return new Sql(at < 0 ? 'null' : `(new.value->>${at})`)
    }
    const watched = this.#watched.find(entry => is(entry.tableName, tableName))
    return quietly([
      sql`insert or ${new Sql(existing)} into ${table}(${new Sql(columns.join())})
        select ${join(columns.map(field), ',')} from json_each(${JSON.stringify(rows)}) new
        where ${watched ? guardOf(watched, field, columns) : sql`true`}`,
    ])
  }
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
      statements.push(new Sql(script.replace(/^\W*create\s+table\b(?!\s+if\b)/i, '$& if not exists')))
  try {
    await db.write(quietly([...statements, ...times]))
  } catch (error) {
    if (!(error instanceof SqlError) || error.code !== 'SQLITE_ERROR') throw error
    throw new SqlError('SETUP_FAILED', error.message)
  }
}

/** Notes when the entry's table was synchronised; the first time, that makes its row in `fw_sync_details`. */
function timesOf(entry: SyncDetails): Sql[] {
  const { name, hashmapKey, className, tableName, syncType, uniqueColumn, lastServerSyncTime } = entry
  return [
    sql`insert into fw_sync_details(name, hashmapkey, classname, tablename, synctype, uniquecolumn)
      select ${name}, ${hashmapKey}, ${className}, ${tableName}, ${syncType}, ${uniqueColumn}
      where not exists (select 1 from fw_sync_details where name = ${name})`,
    sql`update fw_sync_details set lastsynctime = ${new Date()},
      lastserversynctime = ifnull(${lastServerSyncTime}, lastserversynctime) where name = ${name}`,
  ]
}

/** Whether a row that has come may be stored: nobody here has changed or deleted it since it was sent. */
function guardOf(watched: SyncDetails, field: (name: string) => Sql, columns: string[]): Sql {
  const table = identifier(watched.tableName)
  const keys = (watched.uniqueColumn ?? '').split(',')
  const same = keys.map(name => sql`${columnOf('old')(name)} = ${field(name)}`)
  const named = columns.map(column => sql`when ${column} then ${field(column)}`)
  return sql`not exists (select 1 from ${table} old where ${join(same, ' and ')} and ${isNoted(watched, 'old')})
    and not exists (select 1 from fw_sync_delete_log gone where gone.tablename = ${watched.tableName} collate nocase
      and gone.uniqueidvalue = '' || case lower(gone.uniqueidcolumn) ${join(named, ' ')} end)`
}

function rowsOf(context: FrameworkContext, key: string, columns: string[]) {
  const list = context.wireLists?.get(key)
  if (list) return list.rows(columns)
  const values = (context.outputListData.get(key) ?? []).map(valuesOf)
  return { columns, rows: values.map(row => columns.map(name => row[name] ?? null)) }
}
