import { beforeEach, describe, expect, test } from 'vitest'
import { ask, openFirm, store, visit } from '../../../../demo-server/test-firm.ts'
import { startServices } from '../../../business/day/start-services.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { Sql, sql } from '../../../framework/sql.ts'
import { CallManagerApprovalData, CallManagerData } from '../../../records/calls.ts'
import { cancelRequest, checkCancel } from '../cancelled-call.ts'
import { cancelCallServices } from './cancel-call.ts'
import { dayListServices } from './day-list.ts'
import { partyListServices } from './party-lists.ts'

const today = getToday()
const tomorrow = addDays(today, 1)
test.each([
  [{ reason: ' ', reSchduleDate: today }, 'Please select Reason'],
  [{ reason: 'AWAY', reSchduleDate: today }, 'Reschedule date should be after Current Date'],
  [{ reason: 'AWAY', reSchduleDate: tomorrow }, undefined],
  [{ reason: 'AWAY' }, undefined],
])('%o: %s', (choice, message) => {
  expect(checkCancel(new CallManagerData().with(choice), new Date(today.getTime() + 1000))).toBe(message)
})

describe('on the phone', () => {
  let db: Database

  beforeEach(async () => {
    const month = today.getMonth() + 1
    db = await openFirm({
      sfa_mm_item_master_dispatch: [
        { itemDispatchId: 'DS1', itemCode: 'S1', employeeId: 'E1', availableQuantity: 5 },
      ].map(row => ({ ...row, fromMonth: month, toMonth: month, year: today.getFullYear(), status: 'Received' })),
      sfa_mm_item_transaction: [2, 1].map(plannedquantity => ({
        eventid: 'own',
        employeecode: 'E1',
        itemcode: 'S1',
        status: 'Pending',
        plannedquantity,
      })),
    })
    await store(db, visit('own', 'Customer', 'D1', { E1: 'Pending' }, { title: 'Meet Doctor', partyName: 'Dr 1' }))
    await store(db, visit('joint', 'Customer', 'D2', { E2: 'met', E1: 'Pending' }, { startTime: today }))
  })

  const calls = async (startDate = today) => {
    const data = { CALL_MANAGER_DETAIL: new CallManagerData().with({ startDate }) }
    const answer = await ask(db, dayListServices['LOAD_DCR_DATA_SERVICE*'], data)
    return answer.list(CallManagerData, 'PLANNED_LIST_FOR_SELECTED_DATE')
  }
  const cancel = async (eventId: string, reSchduleDate?: Date) => {
    const call = (await calls()).find(c => c.eventId === eventId) ?? new CallManagerData()
    const choice = new CallManagerData().with({ reason: 'AWAY', remarks: 'on leave', reSchduleDate })
    return ask(db, cancelCallServices.SAVE_CALLMANAGER_CANCEL, cancelRequest(call, choice))
  }

  test('a call that is not made is planned anew, and its samples go back', async () => {
    const before = Date.now()
    expect((await cancel('own', tomorrow)).code).toBe('00000')
    expect((await calls()).map(c => `${c.eventId} ${c.eventStatus}`)).toEqual(['own not met', 'joint Pending'])
    const [again] = await calls(tomorrow)
    expect(again).toMatchObject({
      partyCode: 'D1',
      partyName: 'Dr 1',
      title: 'Meet Doctor',
      eventStatus: 'Pending',
      typeOfEvent: 'Planned Event',
      attendeeCode: 'E1',
      endDate: tomorrow,
    })
    expect(again?.createdOn?.getTime()).toBeGreaterThanOrEqual(before)
    expect(await db.rows(sql`select eventid, partycode, status, reason, remarks from sfa_call_attendance`)).toEqual([
      { eventid: 'own', partycode: 'D1', status: 'not met', reason: 'AWAY', remarks: 'on leave' },
    ])
    expect(await db.value(sql`select availablequantity from sfa_mm_item_master_dispatch`)).toBe(8)

    await cancel('own')
    expect(await db.value(sql`select count(*) from sfa_call_attendance`)).toBe(1)
    await store(db, visit('second', 'Customer', 'D1', { E1: 'Pending' }))
    await db.write([sql`update cm_event set eventtype = null`])
    await cancel('second', tomorrow)
    expect(await calls(tomorrow)).toHaveLength(1)
  })

  test('a call can be moved to a day on which another one on the party was cancelled', async () => {
    await store(db, visit('cancelled', 'Customer', 'D1', { E1: 'not met' }, { startDate: tomorrow }))
    await cancel('own', tomorrow)
    expect((await calls(tomorrow)).map(({ eventStatus }) => eventStatus).toSorted()).toEqual(['Pending', 'not met'])
    const data = { CALL_MANAGER_DETAIL: new CallManagerData().with({ startDate: tomorrow }) }
    const all = await ask(db, partyListServices['LOAD_DCR_UNPLANNED_DATA_SERVICE*'], data)
    expect(all.list(CallManagerData, 'QUERY_DATA_LIST')[0]).toMatchObject({ partyCode: 'D1', eventStatus: 'Pending' })
  })

  test.each(['met', 'draft'])("who can't join leaves the colleague's visit as it is: %s", async status => {
    await db.write([
      sql`update cm_event_attendees set eventstatus = ${status}, createdon = null
        where eventid = 'joint' and attendeecode = 'E2'`,
    ])
    await store(db, { sfa_detailing_calllog: [{ eventid: 'joint' }] })
    const kept = [
      sql`select * from cm_event`,
      sql`select * from cm_event_attendees where attendeecode = 'E2'`,
      sql`select * from sfa_detailing_calllog`,
    ]
    const read = () => Promise.all(kept.map(rows => db.rows(rows)))
    const before = await read()
    await cancel('joint')
    expect(await read()).toEqual(before)
    const own = sql`select eventstatus from cm_event_attendees where eventid = 'joint' and attendeecode = 'E1'`
    expect(await db.value(own)).toBe('not met')
  })

  test('a day of unplanned calls is asked for once and then waits for its approval', async () => {
    const call = new CallManagerData().with({ accountManagerCode: 'AM1', startDate: new Date() })
    const data = { CALL_MANAGER_APPROVAL_DATA: call }
    const look = () => ask(db, startServices['CUSTOMER_MET_APPROVAL_DETAILS*'], data)
    expect((await look()).code).toBe('99999')
    await ask(db, startServices['APPROVAL_SAVE_DETAILS*'], data)
    const status = async () => (await look()).output(CallManagerApprovalData, 'CALL_MANAGER_APRROVAL_LIST')?.status
    expect(await status()).toBe('ap003')
    expect(await db.value(sql`select createdon from sfa_call_approval`)).toBeGreaterThan(today.getTime())
  })

  test('a cancelled draft leaves nothing of what was entered', async () => {
    await store(db, visit('begun', 'Customer', 'D3', { E1: 'draft', E3: 'Pending' }, { hospitalcode: 'H1' }))
    await store(db, visit('hospital', 'Hospital', 'H1', { E1: 'draft' }))
    await db.write([sql`update cm_event_attendees set createdon = 1000 where eventid = 'hospital'`])
    await store(db, {
      sfa_detailing_calllog: [{ eventid: 'begun' }],
      sfa_call_attendance: [{ eventid: 'begun', status: 'met' }],
      // What a draft has only taken along is still to be sent.
      sfa_content_trp: [{ eventid: 'begun', createdOn: today }],
      sfa_mm_item_transaction: [
        { id: 'I3', eventid: 'begun', employeecode: 'E3', status: 'Pending', createdOn: today },
      ],
    })
    await cancel('begun')
    for (const table of ['sfa_content_trp', 'sfa_mm_item_transaction'])
      expect(await db.value(new Sql(`select lastmodifiedon > 0 from ${table} where eventid = 'begun'`))).toBe(1)
    expect(await db.value(sql`select count(*) from sfa_detailing_calllog`)).toBe(0)
    expect(await db.rows(sql`select status from sfa_call_attendance`)).toEqual([{ status: 'not met' }])
    const left = sql`select eventid, attendeecode, eventstatus, createdon > 0 as sent from cm_event_attendees
      where eventid in ('begun', 'hospital') order by 1`
    expect(await db.rows(left)).toEqual([
      { eventid: 'begun', attendeecode: 'E1', eventstatus: 'not met', sent: 1 },
      { eventid: 'hospital', attendeecode: 'E1', eventstatus: 'Pending', sent: 1 },
    ])
  })
})
