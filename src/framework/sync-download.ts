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
  /** The columns of each table, and those that can't be null. */
  #tables = new Map<string, string[]>()
  #required = new Map<string, Record<string, number>>()
  /** What has been taken apart, by answers. */
  readonly #ready: TableShare[][] = []
  #writing = Promise.resolve()

  constructor(client: SyncClient) {
    this.#client = client
  }

  async begin(): Promise<void> {
    this.#watched = await readWatched(this.#client.db, this.#client.filledTables)
    await this.#readTables()
  }

  async #readTables(): Promise<void> {
    this.#tables = await readColumns(this.#client.db)
    this.#required = await readRequired(this.#client.db)
  }

  /** Stores one answer: setup scripts first, deletions, then table by table. Later answers may come before it is written. */
  async applyDownload(context: FrameworkContext): Promise<void> {
    const entries = context.list(SyncDetails, 'SYNC_DOWNLOAD_DETAILS')
    const scripts = await this.#newScripts(context)
    if (scripts.length) {
      await this.finishDownload()
      const entry = entries.find(e => e.hashmapKey === 'MOBILE_SETUP_SCRIPTS')
      const done = scripts.map(({ script }) => sql`insert or ignore into fw_sync_scripts values(${script})`)
      await runSetupScripts(this.#client.db, scripts, [...done, ...(entry ? timesOf(entry) : [])])
      await this.#readTables()
    }
    if (context.list(SyncDeleteLog, 'SYNC_DELETE_LOG_LIST').length) {
      await this.finishDownload()
      await applyDeleteLog(context, this.#client.db)
    }
    await this.#storeDownloadedTables(context, entries)
    if (this.#ready.length > mostWaiting) await this.finishDownload()
  }

  /** A server that has heard of no completed download sends again what an earlier try has run. */
  async #newScripts(context: FrameworkContext): Promise<MobileSetupScript[]> {
    const scripts = context.list(MobileSetupScript, 'MOBILE_SETUP_SCRIPTS')
    if (!scripts.length) return []
    const done = new Set((await this.#client.db.rows(sql`select script from fw_sync_scripts`)).map(row => row.script))
    return scripts.filter(({ script = '' }) => !done.has(script))
  }

  /** Resolves when everything is written. */
  finishDownload(): Promise<void> {
    return this.#writing
  }

  async #storeDownloadedTables(context: FrameworkContext, entries: SyncDetails[]): Promise<void> {
    const ignored = context.input(CommonSyncData, 'COMMON_SYNC_DATA')?.ignoreUpdateTables
    const seen = new Set(['MOBILE_SETUP_SCRIPTS', 'SYNC_DELETE_LOG_LIST'])
    const shares: TableShare[] = []
    const named = new Set<string | undefined>()
    for (const entry of entries) {
      const key = entry.hashmapKey ?? ''
      const present = !seen.has(key) && (context.wireLists?.has(key) || context.outputListData.has(key))
      seen.add(key)
      // Of two entries with one name the first says how far the phone has got.
      const times = named.has(entry.name) ? [] : timesOf(entry)
      named.add(entry.name)
      if (present && entry.executeUserService) {
        this.#write(shares.splice(0))
        await this.#runService(context, entry, times)
      } else
        try {
          // Of the password the phone keeps what the server has accepted last: a firm's own hashes may say nothing here.
          const stays = ignored?.has(entry.tableName ?? '') || is(entry.tableName, 'sec_user_security')
          const rows = present ? await this.#storeRows(context, entry, stays ? 'ignore' : 'replace') : []
          shares.push({ entry, statements: [...rows, ...times] })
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
  async #runService(context: FrameworkContext, entry: SyncDetails, times: Sql[]): Promise<void> {
    const { db, services } = this.#client
    const id = entry.newSyncServiceId || entry.serviceId || ''
    const service = await services.find('SYNC', id)
    if (!service) return console.error(`This version of the client doesn't know the service ${id}.`)
    await this.finishDownload()
    await service(context, db)
    await db.write(times)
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
   * and not yet sent, drafts, and rows that were deleted here stay as they are. Those without their key are passed over;
   * whatever else a column requires is stored as an empty text, as it was on the server.
   */
  async #storeRows(
    context: FrameworkContext,
    { tableName = '', hashmapKey = '', uniqueColumn }: SyncDetails,
    existing: 'ignore' | 'replace',
  ): Promise<Sql[]> {
    const table = identifier(tableName)
    const name = tableName.toLowerCase()
    if (!this.#tables.has(name)) {
      // This makes the tables that only the client knows.
      await columnsIn(this.#client.db, tableName)
      await this.#readTables()
    }
    const watched = this.#watched.find(entry => is(entry.tableName, tableName))
    const keys = [uniqueColumn, watched?.uniqueColumn].join().toLowerCase().split(',')
    const required = this.#required.get(name) ?? {}
    const isKey = (column: string): boolean => Boolean(required[column]) || keys.includes(column)
    const others = Object.keys(required).filter(column => !isKey(column))
    const { columns, rows: sent } = rowsOf(context, hashmapKey, this.#tables.get(name) ?? [])
    const keyPlaces = Object.keys(required)
      .filter(isKey)
      .map(column => columns.indexOf(column))
    const rows = sent.filter(row => keyPlaces.every(at => (row[at] ?? null) !== null))
    if (rows.length < sent.length)
      console.error(`${sent.length - rows.length} rows of ${tableName} were left out: they lack what names them.`)
    if (!rows.length || !columns.length) return []
    const field = (wanted: string): Sql => {
      const at = columns.indexOf(wanted.toLowerCase())
      return new Sql(at < 0 ? 'null' : `(new.value->>${at})`)
    }
    const stored = [...new Set([...columns, ...others])]
    const values = stored.map(column => (others.includes(column) ? sql`ifnull(${field(column)}, '')` : field(column)))
    return quietly([
      sql`insert or ${new Sql(existing)} into ${table}(${new Sql(stored.join())})
        select ${join(values, ',')} from json_each(${JSON.stringify(rows)}) new
        where ${watched ? guardOf(watched, field, columns) : sql`true`}`,
    ])
  }
}

/**
 * The columns that can't be null, by their tables, each with its place in the primary key or 0. A single whole number as the
 * key the database counts itself.
 */
async function readRequired(db: Database): Promise<Map<string, Record<string, number>>> {
  const tables = await db.rows(sql`select lower(known.name) as name, (
      select json_group_object(lower(name), pk)
      from (select *, max(pk) over () as keys from pragma_table_info(known.name))
      where "notnull" and dflt_value is null and not (pk and keys = 1 and type = 'integer' collate nocase)) as required
    from sqlite_master known where type = 'table'`)
  return new Map(tables.map(({ name, required }) => [String(name), JSON.parse(String(required))]))
}

/** Whether the statement adds a column that the client has needed, and so has added, before it came. */
async function isDone(db: Database, text: string): Promise<boolean> {
  const [, table, column] = /^\W*alter\W+table\W+(\w+)\W+add\W+(?:column\W+)?(\w+)/i.exec(text) ?? []
  if (!column) return false
  const known = sql`select 1 from pragma_table_info(${table}) where name = ${column} collate nocase`
  return (await db.value(known)) !== null
}

/** Whether this begins a trigger whose own end hasn't come yet: it holds statements of its own. */
const isOpenTrigger = (text: string): boolean =>
  /^\s*create\s+(temp\w*\s+)?trigger\b/i.test(text) && !/;\s*end\s*$/i.test(text)

/** The statements of a script, without its comments. */
function statementsOf(script: string): string[] {
  const statements = ['']
  for (const part of script.split(/('[^']*'|"[^"]*"|--.*|\/\*[\s\S]*?\*\/|;)/)) {
    const last = statements.at(-1) ?? ''
    // Only here: looking at the text after each part would take minutes for a script of many values.
    if (part === ';' && !isOpenTrigger(last)) statements.push('')
    else statements[statements.length - 1] = last + (/^(--|\/\*)/.test(part) ? ' ' : part)
  }
  return statements.filter(text => text.trim())
}

/** All of the scripts, definitions before changes of rows, or none. */
export async function runSetupScripts(db: Database, scripts: MobileSetupScript[], times: Sql[]): Promise<void> {
  const order = (s: MobileSetupScript): number => (s.scriptType === 'DML' ? 1e9 : 0) + (s.execOrder ?? 0)
  const statements: Sql[] = []
  const texts = scripts.toSorted((a, b) => order(a) - order(b)).flatMap(({ script = '' }) => statementsOf(script))
  for (const text of texts)
    if (!(await isDone(db, text)))
      // The client, or an earlier script, may have made the table or index, too.
      statements.push(new Sql(text.replace(/^\W*create\s+(table|(unique\s+)?index)\b(?!\s+if\b)/i, '$& if not exists')))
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
  if (!name) return []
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
