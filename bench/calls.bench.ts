import { expect, test } from 'vitest'
import { prepareTables } from '../demo-server/schema.ts'
import { callRow } from '../src/business/visits/call-state.ts'
import { doctorCallRequest } from '../src/features/calls/call-request.ts'
import { callSaves } from '../src/features/calls/services/save-call.ts'
import { FrameworkContext } from '../src/framework/context.ts'
import { Database } from '../src/framework/database.ts'
import { tuneSearch } from '../src/framework/indexes.ts'
import { insert } from '../src/framework/record-sql.ts'
import { SyncDetails } from '../src/framework/records/sync.ts'
import { Sql } from '../src/framework/sql.ts'
import { readUploads, watchChanges } from '../src/framework/sync.ts'
import { collectUpload } from '../src/framework/sync-upload.ts'
import { openSqlite } from '../src/platform/sqlite-client.ts'
import { PersonalOrderBookingData } from '../src/records/call-products.ts'
import { BrandActivityOutCome, CallManagerData, DetailingCalllog } from '../src/records/calls.ts'
import { ContentFeedback } from '../src/records/detailing.ts'
import { FollowUpData } from '../src/records/follow-ups.ts'
import { loadRecords } from '../src/records/index.ts'
import { ItemTransaction } from '../src/records/inventory.ts'
import { SurveyDoctorAnswer } from '../src/records/surveys.ts'
import { type Table, tables, words } from '../src/records/tables.ts'
import { uploadGroupIds } from '../src/shell/upload.ts'

const today = new Date(new Date().setHours(0, 0, 0, 0))

/** A phone with the history of 20,000 events and 100,000 entries. */
async function openPhone(): Promise<Database> {
  const db = new Database(await openSqlite('calls-bench'))
  await prepareTables(db)
  // Only the server's tables count their changes.
  const triggers = await db.rows(new Sql("select name from sqlite_master where type = 'trigger'"))
  await db.write(triggers.map(({ name }) => new Sql(`drop trigger ${name}`)))
  const numbers = '(with recursive c(n) as (select 1 union all select n + 1 from c where n < 20000) select n from c)'
  const stamps = 'createdon, lastmodifiedon'
  const sent = today.getTime() - 3 * 86_400_000
  const times = `${sent} - n, ${sent} - n`
  await db.write(
    [
      `insert into cm_event(eventid, partycode, accountmanagercode, startdate, ${stamps})
        select 'E' || n, 'D' || n % 2000, 'AM1', ${today.getTime()} - n / 12 * 86400000, ${times} from ${numbers}`,
      `insert into cm_event_attendees(attendeeid, eventid, attendeecode, eventstatus, ${stamps})
        select 'A' || n, 'E' || n, 'E1', 'met', ${times} from ${numbers}`,
      `insert into sfa_call_attendance(id, eventid, employeecode, ${stamps})
        select n, 'E' || n, 'E1', ${times} from ${numbers}`,
      ...['sfa_detailing_calllog', 'sfa_pob_details', 'sfa_followup_details', 'sfa_mm_item_transaction'].map(
        table => `insert into ${table}(id, eventid, ${stamps}) select 'I' || n, 'E' || n, ${times} from ${numbers}`,
      ),
    ].map(text => new Sql(text)),
  )
  const entries = Object.entries<Table>(tables).flatMap(([name, { rows, key, group }]) => {
    const entry = { name, tableName: name, hashmapKey: name, className: rows.wireName, uniqueColumn: words(key).join() }
    return group ? new SyncDetails().with({ ...entry, syncType: 'upload', serviceId: group }) : []
  })
  await db.write(entries.map(entry => insert('fw_sync_details', entry)))
  await watchChanges(db)
  await tuneSearch(db)
  return db
}

const many = <T>(count: number, make: (i: number) => T): T[] => Array.from({ length: count }, (_, i) => make(i))

const phone = openPhone()

test('storing a doctor call', async () => {
  const db = await phone
  const times: number[] = []
  for (let n = 0; n < 40; n++) {
    const call = new CallManagerData().with({
      partyCode: `D${n}`,
      attendeeCode: 'E1',
      accountManagerCode: 'AM1',
      typeOfEvent: 'UnPlanned Event',
      startDate: today,
    })
    call.setPropertyValue('DISABLE_DRAFT_CALL_SYS', 'true')
    const { data, lists } = doctorCallRequest({
      call,
      partners: [],
      brands: many(8, i => callRow(new DetailingCalllog(), call, { detailCode: `B${i}` })),
      outcomes: many(8, i => callRow(new BrandActivityOutCome(), call, { brandCode: `B${i}` })),
      feedback: many(8, i => callRow(new ContentFeedback(), call, { topicCode: `B${i}` })),
      followUps: many(2, i => callRow(new FollowUpData(), call, { description: `F${i}` })),
      orders: many(10, i => callRow(new PersonalOrderBookingData(), call, { productCode: `P${i}`, quantity: 1 })),
      answers: many(10, i => new SurveyDoctorAnswer().with({ surveyQuestionId: `Q${i}` })),
      jccAnswers: [],
      items: many(10, i => new ItemTransaction().with({ itemcode: `S${i}`, plannedquantity: 1 })),
      addedItems: [],
    })
    const context = new FrameworkContext()
    for (const [key, value] of Object.entries(data)) if (value) context.addInputData(key, value)
    for (const [key, list] of Object.entries(lists)) if (list) context.addInputListData(key, [...list])
    const start = performance.now()
    await callSaves.SAVE_CUSTOMER_DATA?.(context, db)
    times.push(performance.now() - start)
    expect(context.code).toBe('00000')
  }
  const median = times.toSorted((a, b) => a - b)[20] ?? 0
  const worst = Math.max(...times)
  console.log(`Storing a doctor call: ${median.toFixed(1)} ms, at worst ${worst.toFixed(1)} ms, limit 100 ms`)
  expect(median).toBeLessThanOrEqual(100)
})

test('collecting what was entered on a long day', async () => {
  const db = await phone
  const make = await loadRecords()
  const groups: readonly (string | undefined)[] = uploadGroupIds
  const entries = (await readUploads(db)).filter(({ serviceId }) => groups.includes(serviceId))
  const times: number[] = []
  for (let n = 0; n < 10; n++) {
    const request = new FrameworkContext()
    const start = performance.now()
    const { faults } = await collectUpload({ db, make }, request, entries)
    times.push(performance.now() - start)
    expect(faults).toEqual([])
    expect(request.inputList(DetailingCalllog, 'sfa_detailing_calllog')).toHaveLength(320)
  }
  console.log(`Collecting an upload: ${times.map(t => t.toFixed()).join(' ')} ms, limit 150`)
  expect(Math.max(...times)).toBeLessThanOrEqual(150)
})
