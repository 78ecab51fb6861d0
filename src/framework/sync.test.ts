import { expect, test, vi } from 'vitest'
import { openSqlite } from '../platform/sqlite-node.ts'
import { FrameworkContext, NO_SERVER_CONNECTION } from './context.ts'
import { Database } from './database.ts'
import { integer, record, text } from './record.ts'
import { LoginData } from './records/security.ts'
import { CommonSyncData, MobileSetupScript, SyncDeleteLog, SyncDetails } from './records/sync.ts'
import { ServiceRegistry } from './services.ts'
import { Sql, sql } from './sql.ts'
import { querySyncLog, watchChanges } from './sync.ts'
import { Download, runSetupScripts } from './sync-download.ts'
import { synchroniseWith } from './sync-run.ts'

class Row extends record('test.Row', { id: text, value: text, count: integer }) {}

const base = `createdby, createdon integer, entityid, lastmodifiedby, lastmodifiedon integer, verifiedby, verifiedon,
  versionno`
const script = (execOrder: number, scriptType: string, text: string) =>
  new MobileSetupScript().with({ execOrder, scriptType, script: text })
const syncTables = `create table fw_sync_details(id, name unique, serviceid, hashmapkey, classname, tablename, synctype,
    uniquecolumn, lastsynctime integer, lastserversynctime integer, executeuserservice, newsyncserviceid, ${base});
  create table fw_sync_delete_log(id, tablename, uniqueidcolumn, uniqueidvalue, userid, status, ${base})`
const entry = (tableName: string, more: Partial<SyncDetails> = {}) =>
  new SyncDetails().with({ name: tableName, tableName, hashmapKey: `${tableName}_LIST`, ...more })

test('an answer runs its scripts in their order, then stores each list once, by the rule of its table', async () => {
  const db = new Database(await openSqlite())
  const asked: string[] = []
  const services = new ServiceRegistry({ SYNC: async () => ({ OWN: context => void asked.push(context.operation) }) })
  const run = new Download({ db, services, make: () => null })
  await watchChanges(db)
  await run.begin()
  const answer = (value: string) =>
    new FrameworkContext({ serviceId: 'DOWNLOAD' })
      .addInputData('COMMON_SYNC_DATA', new CommonSyncData().with({ ignoreUpdateTables: new Map([['kept', 'id']]) }))
      .addOutputListData('SYNC_DOWNLOAD_DETAILS', [
        entry('changed'),
        entry('again', { tableName: 'kept', hashmapKey: 'changed_LIST' }),
        entry('kept'),
        entry('served', { executeUserService: true, newSyncServiceId: 'OWN' }),
        entry('absent', { executeUserService: true, newSyncServiceId: 'NOBODY' }),
        entry('unknown', { executeUserService: true, newSyncServiceId: 'NOBODY' }),
        entry('changed; drop table kept'),
      ])
      .addOutputListData('served_LIST', [new Row()])
      .addOutputListData('unknown_LIST', [new Row()])
      .addOutputListData('SYNC_DELETE_LOG_LIST', [
        new SyncDeleteLog().with({ tablename: 'kept', uniqueIdColumn: 'id', uniqueIdValue: 'gone' }),
      ])
      .addOutputListData('changed; drop table kept_LIST', [new Row().with({ id: '1' })])
      .addOutputListData('changed_LIST', [new Row().with({ id: '1', value, count: 7 })])
      .addOutputListData('kept_LIST', [new Row().with({ id: '1', value, count: 7 }), new Row().with({ id: value })])
  const scripts = [
    script(1, 'DML', `insert into kept(id, value) values('0', 'made by a script'), ('gone', 'deleted since')`),
    script(3, 'DDL', 'create table changed(id text primary key, value text, count integer)'),
    script(2, 'DDL', 'create table kept(id text primary key, value text, count integer)'),
    script(
      1,
      'DDL',
      `create table fw_sync_details(id, name, serviceid, hashmapkey, classname, tablename, synctype,
      uniquecolumn, lastsynctime integer, lastserversynctime integer, executeuserservice, newsyncserviceid, ${base})`,
    ),
    script(4, 'DDL', `create table fw_sync_delete_log(id, tablename, uniqueidcolumn, uniqueidvalue, ${base})`),
  ]
  await run.applyDownload(answer('first').addOutputListData('MOBILE_SETUP_SCRIPTS', scripts))
  await run.applyDownload(answer('second'))
  await run.finishDownload()

  const values = async (table: string) =>
    (await db.rows(new Sql(`select id, value from ${table} order by id`))).map(r => `${r.id} ${r.value}`)
  expect(await values('changed')).toEqual(['1 second'])
  expect(await values('kept')).toEqual(['0 made by a script', '1 first', 'first null', 'second null'])
  expect(asked).toEqual(['DOWNLOAD', 'DOWNLOAD'])
  expect(run.faults.map(fault => fault.table)).toEqual(['changed; drop table kept', 'changed; drop table kept'])
  const timed = await db.rows(sql`select name from fw_sync_details where lastsynctime is not null order by name`)
  expect(timed.map(row => row.name)).toEqual(['absent', 'again', 'changed', 'kept', 'served'])
})

/** A phone whose server answers the downloads with these, one after another; null is an answer that gets lost. */
async function openPhone(answers: (((answer: FrameworkContext) => void) | null)[]) {
  const db = new Database(await openSqlite())
  const uploaded: unknown[] = []
  const send = async (request: FrameworkContext) => {
    uploaded.push(...request.inputList(Row, 'UPLOADED').map(row => row.id))
    const fill = request.operation === 'SYNC_DOWNLOAD' ? answers.shift() : undefined
    request.wireLists = undefined
    if (fill === null) request.refuse('', NO_SERVER_CONNECTION)
    request.inputData.clear()
    fill?.(request)
    return request
  }
  const peer = { db, make: () => new Row(), services: new ServiceRegistry(), header: { userID: 'asha' }, send }
  const synchronise = async () => {
    const { code, message } = await synchroniseWith({ ...peer, filledTables: { visit: 'id' } }, () => {})
    expect(`${code} ${message}`).toBe('00000 ')
  }
  return { db, peer, synchronise, uploaded }
}

test('a first download that broke off goes on, though its server sends the scripts again', async () => {
  const page = (text: string, remaining: number) => (answer: FrameworkContext) =>
    answer
      .addInputData('COMMON_SYNC_DATA', new CommonSyncData().with({ remaining }))
      .addOutputListData('MOBILE_SETUP_SCRIPTS', [script(1, 'DDL', syncTables), script(2, 'DML', text)])
      .addOutputListData('SYNC_DOWNLOAD_DETAILS', [entry('visit')])
      .addOutputListData('visit_LIST', [new Row().with({ id: '1' })])
  const text = `-- the client's; own tables
    create table own(id text);
    create table visit(id text primary key, value text);
    alter table own add column made text; alter table own add more text; create unique index visits on visit(id);
    create trigger counted after insert on visit begin
      update own set more = case when more is null then 1 else more + 1 end; end;
    insert into own(id) values('a;b''s'), ('"'); /* done; */`
  const phone = await openPhone([page(text, 1), null, page(text, 1), page(text, 0)])
  await phone.db.write([sql`create table own(id text, made text)`, sql`create index visits on own(id)`])
  expect((await synchroniseWith(phone.peer, () => {})).code).toBe(NO_SERVER_CONNECTION)
  await phone.synchronise()
  expect(await phone.db.rows(sql`select id, more from own`)).toEqual([
    { id: "a;b's", more: '3' },
    { id: '"', more: '3' },
  ])
})

test('a phone keeps one log, also where earlier versions wrote the user id in another letter case', async () => {
  const upTo = (day: number) => (answer: FrameworkContext) =>
    answer.addInputData('COMMON_SYNC_DATA', new CommonSyncData().with({ upTo: new Date(day) }))
  const phone = await openPhone([upTo(3)])
  await watchChanges(phone.db)
  await runSetupScripts(phone.db, [script(1, 'DDL', syncTables)], [])
  const log = async () => Number((await querySyncLog(phone.db))?.lastServerSyncTime)
  for (const [id, time] of Object.entries({ ASHA: 1, asha: 2 })) {
    await phone.db.write([
      sql`insert into fw_user_sync_log(id, userid, lastserversynctime) values(${id}, 'ASHA', ${time})`,
    ])
    expect(await log()).toBe(time)
  }
  await phone.synchronise()
  expect(await log()).toBe(3)
  expect(await phone.db.value(sql`select count(*) from fw_user_sync_log`)).toBe(1)
})

test('what names no row, table or column of the phone is passed over, and everything else arrives', async () => {
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  const tables = `${syncTables};
    create table counted(id integer not null primary key, value text, area text not null, ${base});
    create table visit(mobile text unique, id text not null, value text, ${base});
    create table other(id text not null primary key, value text);
    insert into other(id) values('gone'), ('kept');
    insert into fw_sync_details(name, tablename, synctype, hashmapkey, classname) values
      ('up', 'visit', 'upload', 'UPLOADED', 'test.Row'), ('none', 'counted', 'upload', 'COUNTED', 'test.Row')`
  const deletion = (tablename: string, uniqueIdColumn: string, uniqueIdValue: string) =>
    new SyncDeleteLog().with({ tablename, uniqueIdColumn, uniqueIdValue })
  const time = (day: number) => ({ lastServerSyncTime: new Date(day) })
  const rows = [new Row().with({ id: '1' }), new Row().with({ value: 'nameless' }), new Row().with({ id: '2' })]
  const phone = await openPhone([
    answer => answer.addOutputListData('MOBILE_SETUP_SCRIPTS', [script(1, 'DDL', tables)]),
    answer =>
      answer
        .addOutputListData('SYNC_DELETE_LOG_LIST', [
          deletion('other', 'nocolumn', '1'),
          deletion('nowhere', 'id', '1'),
          deletion('visit', 'id', '1'),
          deletion('other', 'id', 'gone'),
        ])
        .addOutputListData('SYNC_DOWNLOAD_DETAILS', [
          entry('other', time(1)),
          entry('counted', { name: 'other', ...time(2) }),
          entry('visit', { name: undefined, ...time(3) }),
          entry('own', { tableName: 'other' }),
        ])
        .addOutputListData('other_LIST', rows)
        .addOutputListData('counted_LIST', [new Row().with({ value: 'numbered' })])
        .addOutputListData('visit_LIST', rows)
        .addOutputListData('own_LIST', [new LoginData().with({ password: 'x' })]),
  ])
  await phone.synchronise()
  await phone.db.write([
    sql`insert into visit(id, value, createdon) values('1', 'draft', null), ('3', 'final', 5), ('4', 'final', 5)`,
  ])
  await phone.synchronise()
  expect(phone.uploaded, "the firm's first unique index is on another column").toEqual(['3', '4'])
  quiet.mockRestore()
  const values = async (table: string) =>
    (await phone.db.rows(new Sql(`select id, value from ${table} order by id`))).map(row => `${row.id} ${row.value}`)
  expect(await values('other')).toEqual(['1 null', '2 null', 'kept null'])
  expect(await values('counted')).toEqual(['1 numbered'])
  expect(await values('visit')).toEqual(['1 draft', '2 null', '3 final', '4 final'])
  const times = await phone.db.rows(
    sql`select name, lastserversynctime as time from fw_sync_details where synctype is null`,
  )
  expect(times).toEqual([
    { name: 'other', time: 1 },
    { name: 'own', time: null },
  ])
})
