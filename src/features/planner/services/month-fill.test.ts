import { beforeEach, expect, test, vi } from 'vitest'
import { ask, openFirm, store, visit } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getDayNameOfWeekday, getToday } from '../../../framework/days.ts'
import { stepMonth } from '../../../framework/month-grid.ts'
import { copyBusinessData } from '../../../framework/record.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { Sql, sql } from '../../../framework/sql.ts'
import { CallPlanningMappingData, WeeklyPlanner } from '../../../records/call-planning.ts'
import { CallPlannerCriteria, CoverageDetail } from '../../../records/calls.ts'
import { ItemMaster, ItemMasterDispatchExt, ItemTransactionExt } from '../../../records/inventory.ts'
import { Product } from '../../../records/products.ts'
import { coverageServices } from './coverage.ts'
import { dayPlanServices } from './day-plan.ts'
import { itemPlanServices } from './item-plans.ts'
import { weeklyGroupServices } from './weekly-groups.ts'

const next = stepMonth(getToday(), 1)
const on = (day: number): Date => addDays(next, day - 1)
let db: Database
beforeEach(async () => {
  db = await openFirm({
    sfa_customer_grouping: [{ groupID: 'G1', groupName: 'North', groupType: 'Customer', accountManagerCode: 'AM1' }],
    sfa_customer_grouping_map: ['D1', 'D2'].map(customerCode => ({ groupID: 'G1', customerCode, status: 'Active' })),
  })
})
const rows = async (text: string) => (await db.rows(new Sql(text))).map(row => Object.values(row).join(' '))
const plans = () =>
  rows(
    `select partycode, (startdate - ${next.getTime()} + 43200000) / 86400000 + 1 from cm_event order by startdate, 1`,
  )

const coverage = async () => {
  const asked = new CallPlannerCriteria().with({ accountManagerCode: 'AM1', date: on(15) })
  return ask(db, coverageServices.GET_MY_CUSTOMER_LIST, { DATE_FROM_PLANNER: asked })
}

test("a doctor's visits are added and moved together with those to the chemists", async () => {
  await store(db, {
    ...visit('V', 'Customer', 'D1', { E1: 'Pending' }, { startDate: on(5) }),
    sfa_mm_item_transaction: [{ eventid: 'V', itemcode: 'S1', issuedate: on(5) }],
  })
  await store(db, visit('C', 'Chemist', 'C1', { E1: 'Pending' }, { startDate: on(5) }))
  await store(db, visit('LATER', 'Chemist', 'C1', { E1: 'Pending' }, { startDate: on(20) }))
  const [row] = (await coverage()).list(CoverageDetail, 'COVERAGEVIEW_ACTUAL_LIST_DATA')
  if (!row) throw new Error('no doctor')
  expect(row).toMatchObject({ customerCode: 'D1', eventID: 'V', visitsPerMonth: 3, location: 'NORTH' })
  const who = { accountManagerCode: 'AM1', customerCode: 'D1', attendeeCode: 'E1', attendeeName: 'Person 1' }
  const doctor = { partyType: 'Customer', partyCode: 'D1', partyName: 'Dr 1', groupCode: 'G1' }
  const answer = await ask(db, coverageServices.PROCESS_STATUS_INSERT, {
    INSERT_LIST_DATA: [12, 20].map(day => new CoverageDetail().with({ ...who, ...doctor, startDate: on(day) })),
    UPDATE_LIST_DATE: [row.with({ ...who, startDate: on(9), groupCode: 'G2' })],
  })
  expect(answer.returnStatus.messages[0]?.message).toBe('The data has beed added sucessfully')
  expect(await plans()).toEqual(['C1 9', 'D1 9', 'C1 12', 'D1 12', 'C1 20', 'D1 20'])
  const moved = `eventid in (select eventid from cm_event where startdate = ${on(9).getTime()})`
  for (const table of ['cm_event', 'cm_event_attendees'])
    expect(await rows(`select groupcode from ${table} where ${moved}`)).toEqual(['G2', 'G2'])
  expect(await rows('select processstatus from sfa_callplanner_status')).toEqual(['WIP'])
  expect(await rows('select issuedate from sfa_mm_item_transaction')).toEqual([String(on(9).getTime())])
  // Two phones have reported the one visit, each in its way.
  await store(db, visit('TWICE', 'Customer', 'D1', { E1: 'met' }, { startDate: on(12) }))
  // A planned visit that was made in a hospital went there with all who took part.
  await store(db, visit('LEFT', 'Customer', 'D2', {}, { accountManagerCode: 'AM1', startDate: on(5) }))
  const list = (await coverage()).list(CoverageDetail, 'OUTPUT_LIST_DATA')
  expect(list.map(d => `${d.customerName}: ${d.plannedVisitCount} of ${d.visitsPerMonth}, ${d.splitDate}`)).toEqual([
    'Dr 1: 3 of 3, 9, 12, 20',
    'Dr 2: 0 of undefined, -',
    'Dr 3: 0 of undefined, -',
    'Dr 4: 0 of undefined, -',
  ])
})

test.each([
  ['a new visit takes the place of one that moves', 'C1 5,D1 5', '5>9 >5', 'C1 5,D1 5,C1 9,D1 9'],
  ['visits follow each other', 'C1 5,D1 5,C1 9,D1 9', '5>9 9>12', 'C1 9,D1 9,C1 12,D1 12'],
  ['the chemist stands on the new day already', 'C1 5,D1 5,C1 9', '5>9', 'C1 9,D1 9'],
  ['he does, and has another doctor on the old one', 'C1 5,D1 5,D2 5,C1 9', '5>9', 'C1 5,D2 5,C1 9,D1 9'],
  ['that one takes a new visit, too', 'C1 5,D1 5,D2 5,C1 9', '5>9 >5', 'C1 5,D1 5,D2 5,C1 9,D1 9'],
  ['that one takes the visit before', 'C1 3,D1 3,C1 5,D1 5,D2 5,C1 9', '3>5 5>9', 'C1 5,D1 5,D2 5,C1 9,D1 9'],
  ['and in the other order', 'C1 3,D1 3,C1 5,D1 5,D2 5,C1 9', '5>9 3>5', 'C1 5,D1 5,D2 5,C1 9,D1 9'],
  ['the doctor comes to a day that the chemist would leave', 'D1 3,C1 5,D1 5,C1 9', '3>5 5>9', 'C1 5,D1 5,C1 9,D1 9'],
  ['the chemist has left the doctor by then', 'C1 5,D1 5', '5>22 >25', 'C1 5,D1 22,D1 25'],
])('when the manager sets several days at once, chemists go with their doctor: %s', async (_, before, days, after) => {
  const year = next.getFullYear()
  await store(db, {
    sfa_callplanner_status: [{ accountManagerCode: 'AM1', month: next.getMonth() + 1, year, processStatus: 'REVIEW' }],
    sfa_dealer_customer_map: [{ dealerCode: 'C1', customerCode: 'D2' }],
  })
  await db.write([sql`update sfa_dealer_customer_map set enddate = ${on(20)}`])
  for (const plan of before.split(',')) {
    const [party = '', day] = plan.split(' ')
    const type = party.startsWith('C') ? 'Chemist' : 'Customer'
    await store(db, visit(plan, type, party, { E1: 'Pending' }, { startDate: on(Number(day)) }))
  }
  const doctor = { accountManagerCode: 'AM1', customerCode: 'D1', partyType: 'Customer', partyCode: 'D1' }
  const visits = days.split(' ').map(change => {
    const [from, to] = change.split('>')
    const slot = new CoverageDetail().with({ ...doctor, attendeeCode: 'E1', startDate: on(Number(to)) })
    return from ? slot.with({ eventID: `D1 ${from}`, exStartDate: on(Number(from)) }) : slot
  })
  const lists = {
    INSERT_LIST_DATA: visits.filter(({ eventID }) => !eventID),
    UPDATE_LIST_DATE: visits.filter(({ eventID }) => eventID),
  }
  expect((await ask(db, coverageServices.PROCESS_STATUS_INSERT, lists, 3)).ok).toBe(true)
  expect((await plans()).join()).toBe(after)
  expect(await rows('select distinct lastmodifiedby from cm_event where lastmodifiedby is not null')).toEqual(['E3'])
})

test('a visit that a colleague has reported stays on its day, and so does that of the chemist', async () => {
  await store(db, visit('V', 'Customer', 'D1', { E1: 'Pending', E2: 'met' }, { startDate: on(5) }))
  await store(db, visit('W', 'Customer', 'D1', { E1: 'Pending' }, { startDate: on(6) }))
  await store(db, visit('C', 'Chemist', 'C1', { E1: 'draft' }, { startDate: on(6) }))
  await store(db, visit('LEFT', 'Customer', 'D2', {}, { accountManagerCode: 'AM1', startDate: on(7) }))
  const [reported, planned] = (await coverage()).list(CoverageDetail, 'COVERAGEVIEW_ACTUAL_LIST_DATA')
  const move = (row: CoverageDetail | undefined) =>
    ask(db, coverageServices.PROCESS_STATUS_INSERT, { UPDATE_LIST_DATE: [row?.with({ startDate: on(9) })] })
  for (const row of [
    reported,
    copyBusinessData(planned as CoverageDetail, new CoverageDetail()).with({ eventID: 'LEFT' }),
  ])
    expect((await move(row)).message).toBe('This visit has been reported. It cannot be moved.')
  expect((await move(planned)).ok).toBe(true)
  expect(await plans()).toEqual(['D1 5', 'C1 6', 'D2 7', 'D1 9'])
})

const sample = { itemTypeCode: 'SAMPLE', divisionCode: 'DIV1' }
const loadSamples = (startDate: Date, doctors: CallPlanningMappingData[] = []) =>
  ask(db, itemPlanServices['RETRIEVE_SAMPLE_INPUT_SERVICE*'], {
    ITEM_MASTER_DISPATCH_INPUT: new ItemMasterDispatchExt().with({
      itemTypeCode: 'SAMPLE',
      employeeId: 'E1',
      divsionCode: 'DIV1',
    }),
    ITEM_DATE_CRITERIA: new ItemMaster().with({ startDate }),
    PLANNED_DOC_LIST: doctors,
  })

test.each([
  ['parcels', 'false', ['NOW'], []],
  ['LR numbers', 'true', ['EARLIER', 'NOW'], ['EARLIER', 'NOW']],
])(
  'by %s, what was sent for April to June is planned in May and July as the firm wants',
  async (_, dataType, ...both) => {
    const year = next.getFullYear()
    const parcels = {
      NOW: { year },
      EARLIER: { year: year - 1 },
      LATER: { year: year + 1 },
      SENT: { year, status: 'Sent' },
    }
    await store(db, {
      fw_list_value: [{ domain: 'LR_EDITIABLE', code: 'LR', dataType }],
      sfa_mm_item_master: Object.keys(parcels).map(itemCode => ({ ...sample, itemCode, itemName: itemCode })),
      sfa_mm_item_master_dispatch: Object.entries(parcels).map(([itemCode, parcel]) => ({
        ...{ itemDispatchId: itemCode, itemCode, employeeId: 'E1', status: 'Received', fromMonth: 4, toMonth: 6 },
        ...{ availableQuantity: 5, ...parcel },
      })),
    })
    const offered = [5, 7].map(async month => {
      const answer = await loadSamples(new Date(year, month - 1, 9))
      return answer.list(ItemMasterDispatchExt, 'SAMPLE_INPUT_LIST').map(({ itemName }) => itemName)
    })
    expect(await Promise.all(offered)).toEqual(both)
  },
)

test('samples are taken from the stock as they are planned, changed and planned again', async () => {
  const stock = { itemCode: 'S1', employeeId: 'E1', status: 'Received', fromMonth: 1, toMonth: 12 }
  await store(db, {
    ...visit('V', 'Customer', 'D1', { E1: 'Pending' }, { startDate: on(9) }),
    sfa_product: [{ productCode: 'P1', bundleCode: 'B1' }],
    sfa_customer_brand_pref: ['D1', 'D2'].map((customerCode, id) => ({ id, customerCode, brandCode: 'B1' })),
    sfa_mm_item_master: [{ ...sample, itemCode: 'S1', itemName: 'Syrup', productCode: 'P1' }],
    sfa_mm_item_master_dispatch: [
      { ...stock, itemDispatchId: 'X1', year: next.getFullYear() - 1, availableQuantity: 4 },
      { ...stock, itemDispatchId: 'X2', year: next.getFullYear(), availableQuantity: 6 },
    ],
    // A colleague comes along.
    sfa_mm_item_transaction: [
      { eventid: 'V', customercode: 'D1', employeecode: 'E2', itemcode: 'S1', plannedquantity: 9 },
    ],
  })
  const doctors = ['D1', 'D2'].map(partyCode =>
    new CallPlanningMappingData().with({ partyCode, partyType: 'Customer', eventID: 'V' }),
  )
  const load = () => loadSamples(on(9), doctors)
  const meant = async () =>
    (await load())
      .list(Product, 'CUSTOMER_BRAND_PRODUCT_MAPPED_DETAILS_LIST')
      .map(({ customerCode, versionNo }) => `${customerCode} ${versionNo}`)
  expect(await meant()).toEqual(['D1 1', 'D2 1'])
  await store(db, { sfa_customer_brand_mapping_data: [{ customerCode: 'D2', productCode: 'P1', brandCode: 'B1' }] })
  expect(await meant()).toEqual(['D1 0', 'D2 1'])
  await db.write([sql`update sfa_product set enddate = ${on(8)}`])
  expect(await meant()).toEqual(['D1 0', 'D2 0'])

  const [item] = (await load()).list(ItemMasterDispatchExt, 'SAMPLE_INPUT_LIST')
  expect(item).toMatchObject({ itemName: 'Syrup', availableQuantity: 10 })
  const plan = (plannedquantity: number) =>
    ask(db, itemPlanServices['ITEM_TRANSACTION_INSERT_SERVICE*'], {
      ITEM_TRANSACTON_SAVE_LIST: [
        new ItemTransactionExt().with({
          eventid: 'V',
          customercode: 'D1',
          employeecode: 'E1',
          itemcode: 'S1',
          plannedquantity,
        }),
      ],
    })
  const left = () =>
    rows(`select sum(availablequantity), (select group_concat(plannedquantity) from sfa_mm_item_transaction)
      from sfa_mm_item_master_dispatch`)
  await plan(5)
  expect(await left()).toEqual(['5 9,5'])
  await plan(3)
  expect(await left()).toEqual(['7 9,3'])
  expect((await plan(11)).message).toBe(' You cannot plan items more than available quantity!!! [S1]')
  expect((await plan(10)).ok).toBe(true)
  expect(await left()).toEqual(['0 9,10'])
  expect((await load()).list(ItemMasterDispatchExt, 'SAMPLE_INPUT_LIST')).toMatchObject([{ availableQuantity: 0 }])

  await store(db, visit('V', 'Customer', 'D1', { E1: 'met' }))
  expect((await plan(1)).message).toMatch(/^Nothing can be planned for visits that have been reported/)
  expect(await left()).toEqual(['0 9,10'])
})

const value = (id: number, domain: string, code: string, description: string) => ({ id, domain, code, description })
const pattern = (id: string, Week: string, Startdate = next, Enddate = on(28)) =>
  new WeeklyPlanner().with({ id, Accountmanagercode: 'AM1', groupid: 'G1', Week, Day: 'D1', Startdate, Enddate })

test("the weekly pattern proposes and plans a month but for holidays, leaves and what is over a doctor's norm", async () => {
  const save = (mapping: WeeklyPlanner) =>
    ask(db, weeklyGroupServices['SAVE_WEEKLY_PLANNER_GROUP_MAP*'], { WEEKLY_PLANNER_INPUT_DATA: mapping })
  await store(db, {
    fw_list_value: [
      ...[1, 2, 3, 4, 5].map(week => value(week, 'WEEK_PLANNER', `W${week}`, String(week))),
      value(9, 'WEEK_DAYS', 'D1', getDayNameOfWeekday(1)),
    ],
  })
  for (const week of [1, 2, 3, 4, 5]) expect((await save(pattern(`P${week}`, `W${week}`))).ok).toBe(true)
  expect((await save(pattern('NEW', 'W2', on(28), on(40)))).code).toBe('DUBLICATE')
  expect((await save(pattern('P2', 'W2'))).ok).toBe(true)
  const found = await ask(db, weeklyGroupServices['GROUP_SELECTION_CHANGE_GET_ALREADY_DETAILS*'], {
    WEEK_SELECT_INPUT_DATA: new ListValue().with({ code: 'W2' }),
  })
  expect(found.outputListData.get('QUERY_DATA_LIST')).toEqual([])

  const mondays = Array.from({ length: 28 }, (_, i) => on(i + 1)).filter(day => day.getDay() === 1)
  const [first = next, second = next] = mondays
  const asked = (startDate = first) => ({
    INPUT_TO_GET_PLAN: new CallPlanningMappingData().with({ accountManagerCode: 'AM1', startDate }),
  })
  const proposed = async (day?: Date) => {
    const answer = await ask(db, dayPlanServices.RETRIEVE_PLAN_FOR_ACM_SERVICE, asked(day))
    return answer.list(CallPlanningMappingData, 'WEEKLY_PLAN_LIST').map(({ partyName }) => partyName)
  }
  await store(db, {
    hr_leave_transaction: [{ employeeCode: 'E1', status: 'rts002', startDate: second, endDate: second }],
  })
  await db.write([new Sql('update sfa_call_target set noofvisitspermonth = 2')])
  expect([await proposed(), await proposed(second)]).toEqual([['Dr 1', 'Dr 2'], []])
  const answer = await ask(db, weeklyGroupServices['INSERT_WEEKLY_PLANNER_FOR_MONTH_SERVICE*'], asked())
  expect(answer.returnStatus.messages.map(({ message }) => message)).toEqual([
    'The weekly groups are planned.',
    ' Visit count exceeded for [Dr 1] !!! ',
  ])
  const [, , third, fourth] = mondays.map(day => day.getDate())
  expect(await plans()).toEqual([
    `D1 ${first.getDate()}`,
    `D2 ${first.getDate()}`,
    `D1 ${third}`,
    `D2 ${third}`,
    `D2 ${fourth}`,
  ])
  expect(await proposed()).toEqual([])

  // The month has begun.
  await db.write([sql`delete from cm_event`, sql`delete from cm_event_attendees`])
  vi.useFakeTimers({ toFake: ['Date'], now: on(third ?? 1) })
  await ask(db, weeklyGroupServices['INSERT_WEEKLY_PLANNER_FOR_WEEK_SERVICE*'], asked())
  await ask(db, weeklyGroupServices['INSERT_WEEKLY_PLANNER_FOR_MONTH_SERVICE*'], asked())
  vi.useRealTimers()
  expect(await plans()).toEqual([`D1 ${third}`, `D2 ${third}`, `D1 ${fourth}`, `D2 ${fourth}`])
})
