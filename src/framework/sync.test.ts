import { expect, test } from 'vitest'
import { openSqlite } from '../platform/sqlite-node.ts'
import { FrameworkContext } from './context.ts'
import { Database } from './database.ts'
import { integer, record, text } from './record.ts'
import { CommonSyncData, MobileSetupScript, SyncDeleteLog, SyncDetails } from './records/sync.ts'
import { ServiceRegistry } from './services.ts'
import { Sql, sql } from './sql.ts'
import { watchChanges } from './sync.ts'
import { Download } from './sync-download.ts'

class Row extends record('test.Row', { id: text, value: text, count: integer }) {}

const base = `createdby, createdon integer, entityid, lastmodifiedby, lastmodifiedon integer, verifiedby, verifiedon,
  versionno`
const script = (execOrder: number, scriptType: string, text: string) =>
  new MobileSetupScript().with({ execOrder, scriptType, script: text })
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
