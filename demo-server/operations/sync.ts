import { moveStock } from '../../src/business/stock/stock-moves.ts'
import { entryTables, rowsOf, visitTables } from '../../src/features/calls/services/call-tables.ts'
import type { FrameworkContext } from '../../src/framework/context.ts'
import type { Database } from '../../src/framework/database.ts'
import { answerVersion } from '../../src/framework/devices.ts'
import { valuesOf } from '../../src/framework/record-sql.ts'
import { CommonSyncData, MobileSetupScript, SyncDeleteLog, SyncDetails } from '../../src/framework/records/sync.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { Sql, sql } from '../../src/framework/sql.ts'
import { forgetCached } from '../../src/shell/cache.ts'
import { refuseLate } from '../late-changes.ts'
import { freeWorkedDays, refuseDoubles } from '../refusals.ts'
import { bringBack, reported, returnVisits, settleVisits } from '../reported-visits.ts'
import { peopleOf, personal, writeFor } from '../rights.ts'
import { isOwnSetting } from '../role-settings.ts'
import { storeRows } from '../rows.ts'
import { entryOf, listOf, tellAgain, uploadEntries } from '../sync-entries.ts'
import { columnsOf, type Table, type TableName, tables, words } from '../tables.ts'

/** New parties are approved as soon as they are here: nobody in the demo firm would do it. */
export const approvals = Object.entries({
  sfa_dealer_detail: 'Approved',
  sfa_customer: 'Active',
  sfa_hospital_master: 'Active',
}).map(([name, status]) => sql`update ${new Sql(name)} set status = ${status} where status = 'New'`)

/**
 * The demo firm begins with drafts. What they hold goes once their owner has sent the call, as its rows come anew; a
 * colleague may report the visit before.
 */
const sentDrafts = sql`select eventid from cm_event_attendees where eventstatus = 'met'
  except select eventid from cm_event_attendees where eventstatus = 'draft'`
const finishedDrafts = [...visitTables, ...entryTables].map(
  name => sql`delete from ${new Sql(name)} where createdon is null and lastmodifiedon is null
    and ${rowsOf(name, sentDrafts)}`,
)

/** Phones don't get the answers of a quiz, which say which is right: it is taken on the server. */
const isOfQuiz = sql`surveyquestionid in (select question.surveyquestionid from sfa_survey_question question
  join sfa_survey_detail quiz on quiz.surveyid = question.surveyid and quiz.surveytype = 'Quiz')`

/**
 * Answers the rows that are new to the phone, a limited number an exchange. Those about people come person by person, so
 * that a manager also gets what there is of somebody who joins the team later.
 */
async function download(context: FrameworkContext, db: Database): Promise<void> {
  const common = context.input(CommonSyncData, 'COMMON_SYNC_DATA') ?? new CommonSyncData()
  const marks = new Map(
    context.inputList(SyncDetails, 'SYNC_DOWNLOAD_DETAILS').map(e => [e.name, e.lastServerSyncTime]),
  )
  context.inputListData.clear()
  common.upTo ??= new Date(Number(await db.value(sql`select stamp from server_clock`)))
  const page = await db.value(sql`select value from fw_system_parameter where module = 'SYNC' and key = 'PAGE_ROWS'`)
  let room = Number(page) || 5000
  common.remaining = 0
  const entries: SyncDetails[] = []
  const since = (name: string): Sql => sql`syncstamp > ${marks.get(name) ?? 0} and syncstamp <= ${common.upTo}`

  const scripts = await db.select(
    MobileSetupScript,
    sql`select * from fw_mobile_setup_script where ${since('MOBILE_SETUP_SCRIPTS')} order by execorder`,
  )
  if (scripts.length) {
    context.addOutputListData('MOBILE_SETUP_SCRIPTS', scripts)
    const entry = { name: 'MOBILE_SETUP_SCRIPTS', hashmapKey: 'MOBILE_SETUP_SCRIPTS', syncType: 'download' }
    entries.push(new SyncDetails().with({ ...entry, lastServerSyncTime: common.upTo }))
  }
  const rules: { [K in TableName]?: Sql } = {
    fw_system_parameter: isOwnSetting(context.session.employeeCode),
    sfa_survey_answer: sql`not ${isOfQuiz}`,
  }
  const people = await peopleOf(db, context.session.employeeCode)
  const parts = (Object.entries(tables) as [TableName, Table][]).flatMap(([name, table]) =>
    table.serverOnly ? [] : (personal[name] ? [null, ...people] : [undefined]).map(person => ({ name, table, person })),
  )
  for (const { name, table, person } of parts) {
    const part = person ? ` ${person}` : ''
    const owned = table.owner ? sql`${new Sql(table.owner)} = ${context.session.userId}` : sql`true`
    const about = person === undefined ? (rules[name] ?? owned) : sql`${new Sql(personal[name] ?? '')} is ${person}`
    const fresh = sql`from ${new Sql(name)} row where ${since(name + part)} and ${about}`
    const count = Number(await db.value(sql`select count(*) ${fresh}`))
    const taken = Math.min(count, room)
    common.remaining += count - taken
    if (!taken) continue
    room -= taken
    const rows = await db.select(
      table.rows,
      sql`select * ${fresh} order by syncstamp limit ${taken}`,
      [...columnsOf(table).keys()].join(' '),
    )
    const last =
      taken < count && (await db.value(sql`select syncstamp ${fresh} order by syncstamp limit 1 offset ${taken - 1}`))
    const entry = entryOf(name, table, part).with({ lastServerSyncTime: last ? new Date(Number(last)) : common.upTo })
    context.addOutputListData(entry.hashmapKey ?? '', rows)
    entries.push(entry)
  }
  // A phone's own rows there say how far it has got.
  common.ignoreUpdateTables = new Map([['fw_sync_details', tables.fw_sync_details.key]])
  context.addInputData('COMMON_SYNC_DATA', common)
  context.addOutputListData('SYNC_DOWNLOAD_DETAILS', entries)
  await answerVersion(context, db)
}

/** Stores what a phone sends, each group as a whole or not at all. Answers the entries of those that were refused. */
async function receive(context: FrameworkContext, db: Database, refusedList: string): Promise<void> {
  const refused = new Map<string, string>()
  for (const deletion of context.inputList(SyncDeleteLog, 'SYNC_DELETE_LOG_LIST')) await repeatDeletion(db, deletion)
  await returnVisits(context, db)
  await bringBack(context, db)
  const refusedRows = await refuseDoubles(context, db)
  await refuseLate(context, db)
  const all = Object.entries(tables) as [TableName, Table][]
  for (const group of new Set(all.flatMap(([, table]) => table.group ?? [])))
    try {
      await db.write(
        all.flatMap(([name, table]) => {
          const records = table.group === group ? context.inputListData.get(listOf(name)) : undefined
          return records?.length ? storeRows(name, records.map(valuesOf)) : []
        }),
      )
    } catch (error) {
      console.error(group, error)
      refused.set(group, (error as Error).message)
    }
  await freeWorkedDays(context, db)
  await writeFor('', () => db.write([...approvals, ...finishedDrafts, ...refusedRows, ...settleVisits(context)]))
  context.inputListData.clear()
  forgetCached(db)
  if (!refused.size) return
  const entries = uploadEntries().filter(({ serviceId = '' }) => refused.has(serviceId))
  context.addOutputListData(refusedList, entries)
  context.refuse([...refused.values()].join('\n'))
}

/** What can be deleted on a phone, and by which columns. */
const deletable: { [K in TableName]?: string } = {
  cm_event: 'eventid',
  cm_event_attendees: 'eventid attendeeid',
  hr_leave_transaction: 'leavetxnid',
  sfa_brand_activity_outcome: 'id',
  sfa_customer_image_map: 'id',
  sfa_mm_item_transaction: 'eventid id',
  sfa_purchase_order_confirmation_file_details: 'fileid',
  sfa_purchase_order_item: 'itemid',
  sfa_whole_saler_invoice_details: 'id',
}

/**
 * What somebody has reported, or changed after the deletion, stays, and so does what the user may not delete. The phone
 * that deleted it gets it back.
 */
async function repeatDeletion(db: Database, deletion: SyncDeleteLog): Promise<void> {
  const { tablename, uniqueIdColumn, uniqueIdValue, createdOn } = deletion
  const name = tablename?.toLowerCase() as TableName
  const column = uniqueIdColumn?.toLowerCase() ?? ''
  if (!Object.hasOwn(deletable, name) || !words(deletable[name]).includes(column)) return
  const rows = sql`${new Sql(column)} = ${uniqueIdValue}`
  const newer = sql`max(ifnull(createdon, 0), ifnull(lastmodifiedon, 0)) >= ${createdOn}`
  // What was deleted earlier may have come back since, and isn't told again.
  const stamp = await db.value(sql`select stamp from server_clock`)
  try {
    await db.write([
      ...moveStock(sql`(item.eventid = ${uniqueIdValue} or item.id = ${uniqueIdValue})`, [
        sql`delete from ${new Sql(name)} where ${rows} and not (${newer} or ${reported[name] ?? sql`false`})`,
      ]),
      sql`update fw_sync_delete_log set createdon = ${createdOn} where syncstamp > ${stamp}`,
    ])
  } catch (error) {
    console.error(name, uniqueIdValue, error)
  }
  await db.write([tellAgain(name, rows)])
}

export const operations: ServiceAreas = {
  SYNC: async () => ({
    SYNC_DOWNLOAD: download,
    SYNC_UPLOAD: (context, db) => receive(context, db, 'NOT_UPLOADED_SYNC_DETAILS_LIST'),
  }),
  CALL_MANAGER: async () => ({
    CALL_MANAGER_INDIVIDUAL_SYNC: (context, db) => receive(context, db, 'FAILED_DETAILS_LIST'),
  }),
}
