import { AsyncLocalStorage } from 'node:async_hooks'
import type { FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import type { RecordMaker } from '../src/framework/record.ts'
import { join, Sql, sql } from '../src/framework/sql.ts'
import { readAnswer, writeAnswer } from '../src/framework/wire.ts'
import { columnsOf, type Table, type TableName, tables, words } from '../src/records/tables.ts'
import { aroundWrites } from './around-writes.ts'

// A phone that hasn't heard whether the server has stored something sends it again under the same request id. As its user
// may have changed it since, what comes then takes the place of what was stored. For that the server keeps how the rows were
// that a request has written, and how it left them: what others have changed since stays.

/** So long a phone may ask again. */
const patience = 8 * 86_400_000

/** A new town stays: somebody else may have entered an address there since. */
const isPlace = (name: TableName): boolean => name === 'osp_city' || name === 'osp_location'

const saving = new AsyncLocalStorage<string>()

export async function keepStates(db: Database): Promise<void> {
  const written = (Object.entries(tables) as [TableName, Table][]).filter(
    ([name, table]) => (table.group || table.serverOnly || name === 'fw_sync_delete_log') && !isPlace(name),
  )
  await db.write([
    sql`create table if not exists server_request(id text primary key, body text, answer text, received integer)`,
    sql`drop table if exists server_state`,
    sql`create table if not exists server_change(request text, tablename text, rowkey text, row text, made text,
      primary key(request, tablename, rowkey))`,
    sql`create temp table saving(request text)`,
    ...written.flatMap(([name]) => triggers(name)),
  ])
  aroundWrites(db, saving, request => sql`insert into saving values(${request})`, sql`delete from saving`)
}

const keyOf = (name: TableName, row: string): string =>
  `json_array(${words(tables[name].key).map(column => `${row}.${column}`)})`

/** Only the first state counts, which is the one before the request. */
function triggers(name: TableName): Sql[] {
  const columns = [...columnsOf(tables[name]).keys()].map(column => `kept.${column}`)
  return ['insert', 'update', 'delete'].map(action => {
    const row = action === 'insert' ? 'new' : 'old'
    return new Sql(`create temp trigger ${name}_before_${action} before ${action} on ${name}
      when exists (select 1 from saving) begin
        insert into server_change(request, tablename, rowkey, row) select request, '${name}', ${keyOf(name, row)},
          (select json_array(${columns}) from ${name} kept where ${keyOf(name, 'kept')} = ${keyOf(name, row)})
        from saving where not exists (select 1 from server_change known where known.request = saving.request
          and tablename = '${name}' and rowkey = ${keyOf(name, row)});
      end`)
  })
}

/** Whether the phone has seen what was stored, as it names an id that only the server can have told it. */
async function isKnown(db: Database, request: string, before: string, now: string): Promise<boolean> {
  const made = await db.rows(sql`select key.value as id from server_change state, json_each(state.rowkey) key
    where request = ${request} and row is null`)
  return made.some(({ id }) => !before.includes(`"${id}"`) && now.includes(`"${id}"`))
}

/** Each table in which the request has changed something, with its columns, the changes and how the rows stand now. */
async function changesOf(db: Database, request: string) {
  const changed = await db.rows(sql`select distinct tablename as name from server_change where request = ${request}`)
  return changed.map(row => {
    const name = row.name as TableName
    const columns = [...columnsOf(tables[name]).keys()]
    const same = words(tables[name].key).map((column, i) => `now.${column} = change.rowkey->>${i}`)
    return {
      name,
      columns,
      table: new Sql(`${name} now`),
      same: new Sql(same.join(' and ')),
      left: new Sql(`json_array(${columns.map(column => `now.${column}`)})`),
      which: sql`change.request = ${request} and change.tablename = ${name}`,
    }
  })
}

async function keepResult(db: Database, request: string): Promise<void> {
  const changes = await changesOf(db, request)
  await db.write(
    changes.map(
      ({ table, same, left, which }) =>
        sql`update server_change as change set made = ${left} from ${table} where ${same} and ${which}`,
    ),
  )
}

/** Gives back what others have made since of columns that the request had changed, where its next try leaves them as before. */
async function changesSince(db: Database, request: string): Promise<Sql[]> {
  const statements: Sql[] = []
  for (const { name, columns, table, same, left, which } of await changesOf(db, request)) {
    const { key, moved = [] as readonly string[] } = tables[name] as Table
    const rows = await db.rows(sql`select change.rowkey, change.made, ${left} as now
      from server_change change join ${table} on ${same} where ${which} and change.row is not null and change.made <> ${left}`)
    for (const row of rows) {
      const [keys, made, now] = [row.rowkey, row.made, row.now].map(text => JSON.parse(String(text)))
      const isRow = words(key).map((column, i) => sql`${new Sql(column)} = ${keys[i]}`)
      for (const [i, column] of columns.entries())
        if (now[i] !== made[i] && !moved.includes(column))
          statements.push(sql`update ${new Sql(name)} set ${new Sql(column)} = ${now[i]}
            where ${join(isRow, ' and ')} and ${new Sql(column)} is ${made[i]}`)
    }
  }
  return statements
}

/** Whether somebody has planned or reported a visit to a party that the request had made. */
const isVisited = async (db: Database, request: string): Promise<boolean> => {
  const made = sql`select rowkey->>0 from server_change where request = ${request} and row is null`
  return (
    (await db.value(sql`select 1 from cm_event where partycode in (${made}) and eventid not in (${made})`)) !== null
  )
}

/** False when somebody has gone on with what the request had made. */
async function undo(db: Database, request: string): Promise<boolean> {
  if (await isVisited(db, request)) return false
  const changes = await changesOf(db, request)
  for (const { table, same, left, which } of changes) {
    const others = sql`select 1 from server_change change join ${table} on ${same}
      where ${which} and change.row is null and change.made <> ${left}`
    if ((await db.value(others)) !== null) return false
  }
  await db.write(
    changes.flatMap(({ name, columns, table, same, which }) => {
      const { moved = [] } = tables[name] as Table
      const before = columns.map((column, i) => {
        const was = `change.row->>${i}`
        const made = `change.made->>${i}`
        const since = column === moved[0] ? `now.${column} + ${was} - ${made}` : `now.${column}`
        return `iif(change.made is null or now.${column} is ${made}, ${was}, ${since})`
      })
      return [
        sql`delete from ${new Sql(name)} where rowid in (
          select now.rowid from server_change change join ${table} on ${same} where ${which} and change.row is null)`,
        sql`insert or replace into ${new Sql(name)}(${new Sql(columns.join())})
          select ${new Sql(before.join())} from server_change change left join ${table} on ${same}
          where ${which} and change.row is not null and (change.made is null or now.rowid is not null)`,
      ]
    }),
  )
  return true
}

/** Does the work of a request with an id once, whatever the line does: the same request again gets the same answer. */
export async function doOnce(
  context: FrameworkContext,
  db: Database,
  body: string,
  make: RecordMaker,
  work: () => Promise<void>,
): Promise<void> {
  const id = `${context.session.userId} ${context.header.requestID}`
  const now = Date.now()
  const [known] = await db.rows(sql`select body, answer from server_request where id = ${id}`)
  if (known?.answer && known.body === body) return readAnswer(String(known.answer), context, make)
  const isChanged = known && !(await isKnown(db, id, String(known.body), body))
  const since = isChanged ? await changesSince(db, id) : []
  if (isChanged && !(await undo(db, id)))
    return context.refuse('This has arrived earlier, and somebody has gone on with it since. Please look at it again.')
  await db.write([
    sql`delete from server_change where request = ${id}`,
    sql`delete from server_change where request in (select id from server_request where received < ${now - patience})`,
    sql`delete from server_request where received < ${now - patience}`,
    sql`insert or replace into server_request values(${id}, ${body}, null, ${now})`,
  ])
  await saving.run(id, work).finally(() => keepResult(db, id))
  if (context.ok)
    await db.write([...since, sql`update server_request set answer = ${writeAnswer(context)} where id = ${id}`])
}
