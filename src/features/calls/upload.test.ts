import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type DemoServer, startServer } from '../../../demo-server/server.ts'
import { openSession } from '../../../demo-server/sessions.ts'
import { openPhone, type Phone } from '../../../demo-server/test-phone.ts'
import { nobody } from '../../framework/context.ts'
import { toStartOfDay } from '../../framework/dates.ts'
import { setSession, startClient } from '../../framework/execute.ts'
import { ServiceRegistry } from '../../framework/services.ts'
import { sql } from '../../framework/sql.ts'
import { synchronise } from '../../framework/sync-run.ts'
import { Event } from '../../records/calendar.ts'
import { CallManagerData } from '../../records/calls.ts'
import { loadRecords } from '../../records/index.ts'
import { shell } from '../../shell/index.ts'
import { request } from '../../shell/request.ts'
import { uploadGroupIds, uploadGroups } from '../../shell/upload.ts'
import { chemistCallRequest, doctorCallRequest } from './call-request.ts'
import { feature } from './index.ts'
import { submitCall } from './submit-call.ts'

let server: DemoServer
let phone: Phone
let lost: 'request' | 'answer' | undefined
const settings: Record<string, string> = {}

beforeEach(async () => {
  server = await startServer(undefined, ['people'])
  phone = await openPhone(server)
  await phone.synchronise()
  const make = await loadRecords()
  const session = await openSession(server.db, 'asha')
  settings['communication-mode'] = 'OFFLINE-ONLINE'
  vi.stubGlobal('document', { getElementById: (id: string) => ({ value: settings[id] ?? '' }) })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const exchange = async (_: string, { body }: { body: string }) => {
    if (lost === 'request') throw new Error('The line dropped.')
    const answer = await server.answer(body, 'execute', session)
    if (lost === 'answer') throw new Error('The line dropped.')
    return new Response(answer.body)
  }
  vi.stubGlobal('fetch', vi.fn(exchange))
  startClient({
    database: async () => phone.db,
    services: new ServiceRegistry(feature.services ?? {}, shell.phoneServices ?? {}),
    records: async () => make,
    connectionType: () => 'wifi',
    busy: { show() {}, hide() {} },
  })
  setSession({ ...nobody, userId: 'asha' })
  lost = undefined
})
afterEach(() => vi.unstubAllGlobals())

const makeEvent = (id: string) =>
  phone.db.write([sql`insert into cm_event(eventid, createdon) values(${id}, ${new Date()})`])
const onServer = async () =>
  (await server.db.rows(sql`select eventid from cm_event where eventid like 'NEW%' order by 1`)).map(r => r.eventid)
const times = async () =>
  (
    await phone.db.rows(sql`select serviceid, min(lastsynctime, lastserversynctime) as sent from fw_sync_details
      where synctype = 'upload' and serviceid in (${uploadGroupIds}) group by 1`)
  ).map(row => row.sent)

test.each(['request', 'answer'] as const)('a saved call reaches the server once, whatever %s gets lost', async what => {
  const before = await times()
  await makeEvent('NEW1')
  lost = what
  await uploadGroups()
  expect(await times()).toEqual(before)
  expect(await phone.db.rows(sql`select synctype from fw_user_sync_exception_history`)).toEqual([
    { synctype: 'INDIVIDUAL_SYNC' },
  ])
  lost = undefined
  await makeEvent('NEW2')
  await Promise.all([uploadGroups(), uploadGroups()])
  expect(await onServer()).toEqual(['NEW1', 'NEW2'])
  const after = await times()
  expect(after.every((time, i) => Number(time) > Number(before[i]))).toBe(true)
})

test('what the server refuses goes again, and only that', async () => {
  const before = await times()
  await server.db.write([
    sql`create trigger refusal before insert on cm_event begin select raise(abort, 'not today'); end`,
  ])
  await makeEvent('NEW1')
  await uploadGroups()
  const moved = (await times()).map((time, i) => time !== before[i])
  expect(moved.filter(Boolean)).toHaveLength(5)
  await server.db.write([sql`drop trigger refusal`])
  await uploadGroups(['CALL_MANAGER_SYNC_UPLOAD'])
  expect(await onServer()).toEqual(['NEW1'])
})

test('what is refused as the session has ended goes again', async () => {
  const lastUse = (time: number) => server.db.write([sql`update server_session set lastuse = ${time}`])
  await makeEvent('NEW1')
  await lastUse(0)
  expect(await uploadGroups()).toBe(false)
  await lastUse(Date.now())
  expect(await uploadGroups()).toBe(true)
  expect(await onServer()).toEqual(['NEW1'])
})

test('what cannot be sent does not count as sent, and goes once it can', async () => {
  const setKey = (key: string | null) =>
    phone.db.write([sql`update fw_sync_details set hashmapkey = ${key} where name = 'cm_event_upload'`])
  await setKey(null)
  await makeEvent('NEW1')
  expect(await uploadGroups()).toBe(false)
  await setKey('CM_EVENT_LIST')
  expect(await uploadGroups()).toBe(true)
  expect(await onServer()).toEqual(['NEW1'])
})

test('groups of tables and the whole synchronisation leave nothing out, in any order', async () => {
  const all = () => phone.synchronise()
  const leaves = () => uploadGroups(['HR_SYNC_UPLOAD'])
  const calls = () => uploadGroups(['CALL_MANAGER_SYNC_UPLOAD'])
  for (const [i, steps] of [
    [leaves, all],
    [all, calls],
    [calls, leaves, all],
    [leaves, calls],
  ].entries()) {
    await phone.db.write([
      sql`insert into cm_event(eventid, createdon) values(${`NEW${i}`}, ${i})`,
      sql`insert into hr_leave_transaction(leavetxnid, createdon) values(${`NEW${i}`}, ${i})`,
    ])
    for (const step of steps) await step()
    const found = sql`select 1 from cm_event join hr_leave_transaction on leavetxnid = eventid where eventid = ${`NEW${i}`}`
    expect(await server.db.value(found)).toBe(1)
    expect(await phone.db.value(sql`select count(*) from fw_sync_unsent`)).toBe(0)
  }
})

const party = { attendeeCode: 'E1', accountManagerCode: 'AM1', typeOfEvent: 'UnPlanned Event', startDate: new Date() }
const call = (partyCode: string, final = true) =>
  new CallManagerData().with({ ...party, partyCode }).setPropertyValue('DISABLE_DRAFT_CALL_SYS', String(final))
const nothing = { brands: [], outcomes: [], feedback: [], followUps: [], orders: [], answers: [], jccAnswers: [] }
const doctor = (hospital?: CallManagerData) =>
  doctorCallRequest({ call: call('NEW1'), hospital, partners: [], ...nothing, items: [], addedItems: [] })
const chemist = (final: boolean) =>
  chemistCallRequest({ call: call('C', final).with({ partyType: 'Chemist' }), partners: [] })

test('a final call is sent with its groups in their order, and a draft stays', async () => {
  for (const request of [chemist(false), chemist(true), doctor()]) expect(await submitCall(request, 'call')).toBe(true)
  await uploadGroups([])
  const sent = vi.mocked(fetch).mock.calls.map(([, init]) => String(init?.body).match(/\w+_SYNC_UPLOAD/g) ?? [])
  expect(sent).toEqual([uploadGroupIds.slice(0, 5), [...uploadGroupIds], []])
  const visits = sql`select partycode from cm_event where partycode in ('C', 'NEW1') order by 1`
  expect([await phone.db.rows(visits), await server.db.rows(visits)].map(rows => rows.length)).toEqual([3, 2])
})

const startDate = toStartOfDay(new Date())
const planOnServer = (...ids: string[]) =>
  server.db.write(
    ids.flatMap(id => [
      sql`insert into cm_event(eventid, accountmanagercode, startdate, createdon) values(${id}, 'AM1', ${startDate}, 1)`,
      sql`insert into cm_event_attendees(attendeeid, eventid, attendeecode, accountmanagercode, eventstatus, createdon)
        values(${id}, ${id}, 'E1', 'AM1', 'Pending', 1)`,
    ]),
  )
async function draftOf(eventId: string): Promise<void> {
  const planned = { eventId, attendeeId: eventId, typeOfEvent: 'Planned Event', eventStatus: 'Pending', startDate }
  const visit = { call: call('D1', false).with(planned), partners: [], ...nothing, items: [], addedItems: [] }
  expect(await submitCall(doctorCallRequest(visit), eventId)).toBe(true)
}
async function deleteDraft(eventID: string): Promise<void> {
  const CALL_MANAGER_DATA = new CallManagerData().with({ attendeeCode: 'E1', typeOfEvent: 'Planned Event' })
  const data = { EVENT_DATA: new Event().with({ eventID }), CALL_MANAGER_DATA }
  expect((await request('CALL_MANAGER', 'DELETE_DRAFT_CALLS', data)).ok).toBe(true)
}
const status = sql`select eventstatus from cm_event join cm_event_attendees using(eventid) where eventid like 'PL%'`

test('a draft of a planned visit outlasts what a manager makes of the plan, and is reported with its day', async () => {
  await planOnServer('PL1', 'PL2')
  await phone.synchronise()
  for (const eventId of ['PL1', 'PL2']) await draftOf(eventId)
  await server.db.write([
    sql`delete from cm_event_attendees where eventid = 'PL1'`,
    sql`delete from cm_event where eventid = 'PL1'`,
    sql`update cm_event_attendees set role = 'changed' where eventid = 'PL2'`,
  ])
  await phone.synchronise()
  expect(await phone.db.rows(status)).toEqual([{ eventstatus: 'draft' }, { eventstatus: 'draft' }])
  const day = new CallManagerData().with({ accountManagerCode: 'AM1', startDate })
  await request('CALL_MANAGER', 'COMPLETE_SELECTED_DATE_STATUS', { CALL_MANAGER_DETAIL: day })
  await phone.synchronise()
  for (const { db } of [server, phone])
    expect(await db.rows(status)).toEqual([{ eventstatus: 'met' }, { eventstatus: 'met' }])
})

test('a draft that is deleted leaves what the user has reported on another phone', async () => {
  await planOnServer('PL1')
  await phone.synchronise()
  await draftOf('PL1')
  await server.db.write([
    sql`update cm_event_attendees set eventstatus = 'met', lastmodifiedon = 2 where eventid = 'PL1'`,
  ])
  await phone.synchronise()
  await deleteDraft('PL1')
  for (let i = 0; i < 2; i++) await phone.synchronise()
  for (const { db } of [server, phone]) expect(await db.rows(status)).toEqual([{ eventstatus: 'met' }])
})

test('what is saved and sent while a synchronisation fetches an older row stays', async () => {
  await planOnServer('PL1')
  const send = vi.mocked(fetch).getMockImplementation()
  let sent: Promise<unknown> | undefined
  vi.mocked(fetch).mockImplementation(async (url, init) => {
    const answer = await send?.(url, init)
    if (!sent && String(init?.body).includes('SYNC_DOWNLOAD')) {
      await phone.db.write([
        sql`insert into cm_event(eventid, createdon) values('PL1', 1)`,
        sql`insert into cm_event_attendees(attendeeid, eventid, attendeecode, eventstatus, createdon, lastmodifiedon)
          values('PL1', 'PL1', 'E1', 'met', 1, ${new Date()})`,
      ])
      sent = uploadGroups()
      await Promise.race([sent, new Promise(resolve => setTimeout(resolve, 500))])
    }
    return answer as Response
  })
  await synchronise()
  await sent
  for (const { db } of [server, phone]) expect(await db.rows(status)).toEqual([{ eventstatus: 'met' }])
})

test('a phone that works online has its calls stored by the server', async () => {
  settings['communication-mode'] = 'ONLINE'
  expect(await submitCall(doctor(call('H1').with({ partyType: 'Hospital' })), 'call')).toBe(true)
  expect(
    await server.db.rows(sql`select event.partycode, event.hospitalcode, attendee.eventstatus from cm_event event
      join cm_event_attendees attendee using (eventid) where event.partycode in ('NEW1', 'H1') order by 1`),
  ).toEqual([
    { partycode: 'H1', hospitalcode: null, eventstatus: 'met' },
    { partycode: 'NEW1', hospitalcode: 'H1', eventstatus: 'met' },
  ])
  expect(fetch).toHaveBeenCalledTimes(1)
})

test('a draft that the server keeps can be deleted there', async () => {
  settings['communication-mode'] = 'ONLINE'
  await planOnServer('PL1')
  await draftOf('PL1')
  expect(await server.db.rows(status)).toEqual([{ eventstatus: 'draft' }])
  await deleteDraft('PL1')
  expect(await server.db.rows(status)).toEqual([{ eventstatus: 'Pending' }])
})

test('where the firm keeps the times, rows are sent anew only when they have changed', async () => {
  await phone.db.write([
    sql`insert into fw_system_parameter(id, module, submodule, key, value)
      values(-1, 'SYNC', 'SYNC_UPLOAD', 'IS_BASEDON_CREATED_AND_UPDATED_FLAG', 'true')`,
  ])
  const before = await times()
  const sent = () => vi.mocked(fetch).mock.calls.map(([, init]) => /"NEW1"/.test(String(init?.body)))
  await makeEvent('NEW1')
  await phone.db.write([sql`update cm_event set createdon = createdon - 1 where eventid = 'NEW1'`])
  await uploadGroups()
  await uploadGroups()
  await phone.db.write([sql`update cm_event set lastmodifiedon = ${new Date()} where eventid = 'NEW1'`])
  await uploadGroups()
  expect(sent()).toEqual([true, false, true])
  expect(await times()).toEqual(before)
})
