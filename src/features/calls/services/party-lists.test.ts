import { afterEach, beforeAll, expect, test } from 'vitest'
import { ask, openFirm, store, visit } from '../../../../demo-server/test-firm.ts'
import { startServices } from '../../../business/day/start-services.ts'
import { isGroupUsedUp } from '../../../business/visits/visit-limits.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getFirstDateOfMonth, getToday } from '../../../framework/days.ts'
import { Sql, sql } from '../../../framework/sql.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { AccountManagerRelation, StationMapping } from '../../../records/territories.ts'
import { dayListServices } from './day-list.ts'
import { partyListServices } from './party-lists.ts'

const today = getToday()
const begun = getFirstDateOfMonth(today)
let db: Database

beforeAll(async () => {
  db = await openFirm({
    fw_system_parameter: [{ module: 'CALL_PLANNER', subModule: 'VORNIQ_CUTOMER_GROUP', key: 'ON', value: 'true' }],
    sfa_customer_grouping: [
      { groupID: 'G1', groupName: 'North', accountManagerCode: 'AM1' },
      { groupID: 'G2', groupName: 'Far away', accountManagerCode: 'AM1' },
    ],
    sfa_customer_grouping_map: ['D1', 'D2'].map(customerCode => ({ groupID: 'G1', customerCode })),
    sfa_hq_distance_mapping: [{ hqCode: 'HQ1', groupCode: 'G1' }],
    sfa_station_mapping: [{ hqcode: 'HQ1', groupcode: 'G1', visitcount: 1, startdate: begun }],
    sfa_hospital_master: [{ hospitalId: 'H1', hospitalName: 'City Hospital' }],
    sfa_customer_hospital_map: [{ hospitalCode: 'H1', customerCode: 'D2', accountManagerCode: 'AM1' }],
    sfa_stockist_master_data: [{ stockistCode: 'S1', stockistName: 'Store' }],
    sfa_dealer_stockist_map: [{ stockistCode: 'S1', accountManagerCode: 'AM1' }],
  })
  await store(db, visit('met', 'Customer', 'D2', { E1: 'met' }))
  await store(db, visit('sold', 'Stockist', 'S1', { E1: 'met' }))
  await db.write([sql`update sfa_dealer_detail set dealertype = 'Shop'`])
  // A doctor who has left, and a shop that the firm has given up.
  await store(db, {
    sfa_dealer_detail: [{ dealerCode: 'C9', dealerName: 'Old shop', status: 'Drop' }],
    sfa_dealer_customer_map: [{ id: 9, dealerCode: 'C9', customerCode: 'D1', accountManagerCode: 'AM1' }],
    sfa_customer: [{ customerCode: 'D9', customerName: 'Dr 9', endDate: addDays(today, -1) }],
    sfa_cust_acctmgr_map: [{ id: 9, customerCode: 'D9', accountManagerCode: 'AM1' }],
  })
})

afterEach(async () => {
  for (const table of ['cm_event', 'cm_event_attendees'])
    await db.write([sql`delete from ${new Sql(table)} where eventid not in ('met', 'sold')`])
})

const hospital = new CallManagerData().setPropertyValue('type', 'HOSPITAL')

test.each([
  ['LOAD_DCR_UNPLANNED_DATA_SERVICE*', {}, ['D1', 'D2 met', 'D3', 'D4']],
  ['LOAD_DCR_UNPLANNED_DATA_SERVICE*', { partyType: 'Chemist' }, ['C1']],
  ['LOAD_DCR_UNPLANNED_DATA_SERVICE*', hospital, ['H1', 'C1']],
  ['LOAD_CUSTOMER_FOR_GROUP_SERVICE*', { groupCode: 'G1' }, ['D1', 'D2 met', 'C1']],
  ['LOAD_STOCKIST_CALLMANAGER_DATA_SERVICE*', {}, ['S1 met']],
  ['LOAD_CALL_MANAGER_DATA', {}, ['D1', 'D2 met', 'D3', 'D4']],
])('%s of %o', async (service, asked, expected) => {
  const criteria = asked instanceof CallManagerData ? asked : new CallManagerData().with(asked)
  const answer = await ask(db, partyListServices[service], { CALL_MANAGER_DETAIL: criteria })
  const calls = answer.list(CallManagerData, 'QUERY_DATA_LIST')
  expect(calls.map(call => [call.partyCode, call.eventStatus].filter(Boolean).join(' '))).toEqual(expected)
})

test('of several visits of a doctor on a day, the one inside the hospital counts', async () => {
  const data = { CALL_MANAGER_DETAIL: new CallManagerData().with({ partyCode: 'H1' }) }
  const found = async (service = partyListServices.LOAD_DATA_FOR_SELECTED_HOSPITAL, list = 'QUERY_DATA_LIST') =>
    (await ask(db, service, data))
      .list(CallManagerData, list)
      .flatMap(call => (call.partyCode === 'D2' ? call.eventId : []))
  await store(db, visit('planned', 'Customer', 'D2', { E1: 'Pending' }))
  expect(await found()).toEqual(['met'])
  await store(db, visit('inside', 'Customer', 'D2', { E1: 'met' }))
  await db.write([sql`update cm_event set hospitalcode = 'H1' where eventid = 'inside'`])
  expect(await found()).toEqual(['inside'])
  const day = await found(dayListServices['LOAD_DCR_DATA_SERVICE*'], 'PLANNED_LIST_FOR_SELECTED_DATE')
  expect(day).toEqual(['inside', 'met'])
})

test('a party without a call can be started at once, and for a team member only in the own territory', async () => {
  const criteria = new CallManagerData().with({ accountManagerCode: 'AM1' })
  const service = partyListServices['LOAD_DCR_UNPLANNED_DATA_SERVICE*']
  const answer = await ask(db, service, { CALL_MANAGER_DETAIL: criteria }, 3)
  expect(answer.list(CallManagerData, 'QUERY_DATA_LIST')[0]?.fields).toMatchObject({
    partyCode: 'D1',
    partyName: 'Dr 1',
    groupCode: 'G1',
    accountManagerCode: 'AM3',
    attendeeCode: 'E3',
    typeOfEvent: 'UnPlanned Event',
    jccTabEnable: false,
    startDate: today,
  })
})

test.each([
  ['planned', ['Pending'], 'V0'],
  ['reported', ['met'], 'V0'],
  ['planned and reported anew', ['Pending', 'met'], 'V1'],
  ['not finished', ['draft'], undefined],
  ['cancelled', ['not met'], undefined],
  ['cancelled and planned anew', ['not met', 'Pending'], 'V1'],
])('joint work joins the visit that the colleague has %s: %j', async (_, statuses, joined) => {
  const firm = await openFirm()
  for (const [n, status] of statuses.entries()) await store(firm, visit(`V${n}`, 'Customer', 'D1', { E1: status }))
  const data = { CALL_MANAGER_DETAIL: new CallManagerData().with({ accountManagerCode: 'AM1' }) }
  const answer = await ask(firm, partyListServices.LOAD_CALL_MANAGER_DATA, data, 3)
  expect(answer.list(CallManagerData, 'QUERY_DATA_LIST')[0]?.eventId).toBe(joined)
})

test('who holds two territories finds whom she has met in either', async () => {
  const firm = await openFirm(visit('first', 'Customer', 'D1', { E2: 'met' }))
  await firm.write([
    sql`update sfa_employee_accmgr_map set employeecode = 'E2', startdate = ${addDays(today, -30)} where id = (
      select id from sfa_employee_accmgr_map where accountmanagercode = 'AM1' and employeecode = 'E1')`,
    ...['cm_event', 'cm_event_attendees'].map(table => sql`update ${new Sql(table)} set accountmanagercode = 'AM1'`),
  ])
  const data = { CALL_MANAGER_DETAIL: new CallManagerData().with({ accountManagerCode: 'AM1' }) }
  const answer = await ask(firm, partyListServices['LOAD_DCR_UNPLANNED_DATA_SERVICE*'], data, 2)
  const [first, second] = answer.list(CallManagerData, 'QUERY_DATA_LIST')
  expect([first?.eventStatus, second?.accountManagerCode]).toEqual(['met', 'AM2'])

  // The doctor is in both lists.
  await store(firm, { sfa_cust_acctmgr_map: [{ customerCode: 'D1', accountManagerCode: 'AM2' }] })
  const [own] = (await ask(firm, partyListServices['LOAD_DCR_UNPLANNED_DATA_SERVICE*'], {}, 2)).list(
    CallManagerData,
    'QUERY_DATA_LIST',
  )
  expect(own?.eventStatus).toBe('met')
})

test('groups that a territory with visit limits can reach', async () => {
  const answer = await ask(db, partyListServices['LOAD_UNPLANNED_DCR_GROUP_SERVICE*'])
  expect(answer.list(CallManagerData, 'QUERY_DATA_LIST').map(group => group.groupName)).toEqual(['North'])
})

const march = (day: number, hour = 0): Date => new Date(2024, 2, day, hour)
test.each([
  ['no visit', 2, [], false],
  ['two customers on one day', 2, [march(4), march(4, 9)], false],
  ["today's customers", 1, [march(8)], false],
  ['all days', 2, [march(4), march(5), march(8)], true],
  ['a few', 10, [march(4), march(5)], false],
])("%s, of a group's %i days", async (_, visitcount, visited, usedUp) => {
  const limited = await openFirm({
    sfa_customer_grouping_map: [{ groupID: 'G1', customerCode: 'D1' }],
    sfa_station_mapping: [1, 2].map(id => ({ id, hqcode: 'HQ1', groupcode: 'G1', startdate: march(id) })),
    cm_event: visited.map(startDate => ({ startDate, partyCode: 'D1', accountManagerCode: 'AM1' })),
  })
  // Some firms declare all columns as text.
  await limited.write([
    sql`alter table sfa_station_mapping drop column visitcount`,
    sql`alter table sfa_station_mapping add column visitcount text`,
    sql`update sfa_station_mapping set visitcount = iif(id = 1, 99, ${visitcount})`,
  ])
  const relation = new AccountManagerRelation().with({ accountManagerCode: 'AM1', hqCode: 'HQ1' })
  expect(await isGroupUsedUp(limited, relation, 'G1', march(8, 15))).toBe(usedUp)
})

test("a group's last day ends with the day, not with its first customer", async () => {
  const usedUp = async (partyCode: string, startDate = today) => {
    const data = { START_CALL_DETAILS: new CallManagerData().with({ partyCode, startDate }) }
    const answer = await ask(db, startServices['CHECK_GROUP_VISIT_COUNT_EXCEEDS*'], data)
    return answer.list(StationMapping, 'QUERY_DATA_LIST')[0]?.groupcode
  }
  expect(await usedUp('D1')).toBe('false')
  const otherDay = today.getDate() === 1 ? addDays(today, 1) : begun
  expect(await usedUp('D1', otherDay)).toBe('true')
  expect(await usedUp('D3', otherDay)).toBe('false')
})

test("a doctor's visits of the month", async () => {
  const met = async (partyCode: string) => {
    const call = new CallManagerData().with({ accountManagerCode: 'AM1', partyCode, startDate: today })
    const answer = await ask(db, startServices['GET_CUSTOMER_MET_DETAILS*'], { CALL_MANAGER_DATA: call })
    return answer.list(CallManagerData, 'CUSTOMER_MET_DETAIL')[0]?.customerMetCount
  }
  expect([await met('D2'), await met('D1')]).toEqual([1n, 0n])
  // A second phone has reported the same visit.
  await store(db, visit('twice', 'Customer', 'D2', { E1: 'met' }))
  expect(await met('D2')).toBe(1n)
})
