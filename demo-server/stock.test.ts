import { expect, test } from 'vitest'
import { stockOf } from '../src/business/stock/stock-moves.ts'
import { doctorCallRequest } from '../src/features/calls/call-request.ts'
import { features } from '../src/features/index.ts'
import type { Database } from '../src/framework/database.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import { ListValue } from '../src/framework/records/foundation.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { CallPlanningMappingData } from '../src/records/call-planning.ts'
import { CallManagerData } from '../src/records/calls.ts'
import {
  ItemMasterDispatch,
  ItemMasterDispatchExt,
  ItemTransaction,
  ItemTransactionExt,
} from '../src/records/inventory.ts'
import { EmployeeDetail } from '../src/records/people.ts'
import { startServer } from './server.ts'
import { ask, store, visit } from './test-firm.ts'
import { openPhone } from './test-phone.ts'

const services = new ServiceRegistry(...features.flatMap(({ services = {} }) => [services]))
const today = getToday()

async function run(db: Database, module: string, id: string, data: Record<string, unknown>) {
  const entered = Object.fromEntries(Object.entries(data).filter(([, value]) => value))
  const answer = await ask(db, await services.find(module, id), entered)
  expect(`${answer.code} ${answer.message}`).toBe('00000 ')
  return answer
}

/** What the pages for calls, for plans and for receipts say there is. */
async function inHand(db: Database) {
  const call = await run(db, 'CALL_MANAGER', 'SAMPLES_AND_INPUT_SERVICE', {
    BRAND_PROMOTION_DATA: new CallManagerData(),
  })
  const plan = await run(db, 'CRM', 'RETRIEVE_SAMPLE_INPUT_SERVICE', {
    ITEM_MASTER_DISPATCH_INPUT: new ItemMasterDispatchExt().with({
      employeeId: 'E1',
      divsionCode: 'DIV1',
      itemTypeCode: 'SAMPLE',
    }),
  })
  const receipt = await run(db, 'MM', 'GET_MY_DATA_LIST', {})
  const pages = [
    call.list(ItemTransaction, 'SAMPLE_INPUT_ITEMS_1'),
    plan.list(ItemMasterDispatchExt, 'SAMPLE_INPUT_LIST'),
    receipt.list(ItemMasterDispatch, 'INVENTORY_OUTPUT_LIST'),
  ]
  return [...new Set(pages.map(([item]) => item?.availableQuantity ?? 0))].join(' or ')
}

const callOf = (eventId: string, values: Partial<CallManagerData> = {}) =>
  new CallManagerData().with({
    eventId,
    attendeeId: `${eventId}-E1`,
    partyType: 'Customer',
    partyCode: 'D1',
    startDate: today,
    attendeeCode: 'E1',
    accountManagerCode: 'AM1',
    typeOfEvent: 'Planned Event',
    eventStatus: 'Pending',
    ...values,
  })

async function give(db: Database, eventId: string, plannedquantity: number, isFinal = true) {
  const call = callOf(eventId).setPropertyValue('DISABLE_DRAFT_CALL_SYS', String(isFinal))
  const items = [new ItemTransaction().with({ itemcode: 'PEN', plannedquantity })]
  const { service, data, lists } = doctorCallRequest({ call, partners: [], items }, true)
  await run(db, 'CALL_MANAGER', service, { ...data, ...lists })
}

const plan = (db: Database, eventid: string, plannedquantity: number) =>
  run(db, 'CRM', 'ITEM_TRANSACTION_INSERT_SERVICE', {
    ITEM_TRANSACTON_SAVE_LIST: [
      new ItemTransactionExt().with({
        eventid,
        customercode: 'D1',
        employeecode: 'E1',
        itemcode: 'PEN',
        plannedquantity,
        status: 'Pending',
      }),
    ],
  })

const remove = (db: Database, eventID: string) =>
  run(db, 'CRM', 'DELETE_EVENT_SERVICE', {
    EVENT_TO_DELETE: new CallPlanningMappingData().with({ eventID, startDate: today, employeeCode: 'E1' }),
    SELECTED_EMP_DETAIL: new EmployeeDetail().with({ employeeCode: 'E1', accountManagerCode: 'AM1' }),
  })

test('cycles of one dispatch that two phones have received add up, each once, also when an upload is repeated', async () => {
  const server = await startServer(undefined, ['people', 'places'])
  const line = { itemCode: 'PEN', employeeId: 'E1', accountManagerCode: 'AM1', createdOn: today, status: 'Pending' }
  await store(server.db, {
    sfa_mm_item_master: [{ itemCode: 'PEN', itemName: 'Pen', itemTypeCode: 'SAMPLE', divisionCode: 'DIV1' }],
    sfa_mm_item_master_dispatch: [{ ...line, itemDispatchId: 'X', dispatchQuantity: 15 }],
    sfa_mm_item_master_cycle_transactiion_details: ['C1', 'C2', 'C3'].map(id => ({
      ...line,
      id,
      dispatchId: 'X',
      dispatchQty: 5,
    })),
  })
  const one = await openPhone(server)
  const two = await openPhone(server)
  for (const phone of [one, two]) await phone.synchronise()
  const receive = ({ db }: typeof one, batchId: string, receivedQuantity: number) =>
    run(db, 'MM', 'INVENTORY_MANAGEMENT_UPDATE_SERVICE', {
      INVENTORY_MAINTENANCE_UPDATE_DATA: [new ItemMasterDispatch().with({ batchId, receivedQuantity })],
      LR_EDITIABLE: new ListValue().with({ dataType: 'true' }),
    })
  await receive(one, 'C3', 9)
  await receive(two, 'C3', 2)
  await receive(two, 'C2', 6)
  await receive(one, 'C1', 4)
  one.line = () => ({ lost: 'answer' })
  await one.synchronise()
  one.line = () => ({})
  for (const phone of [two, one, two]) expect((await phone.synchronise()).message).toBe('')
  for (const { db } of [server, one, two])
    expect(
      await db.rows(sql`select receivedquantity as got, availablequantity as left, damagedquantity as more
        from sfa_mm_item_master_dispatch`),
    ).toEqual([{ got: 12, left: 12, more: -3 }])
  await server.close()
})

test('two phones and the firm count what was received less what was given, whatever meets on the way', async () => {
  const server = await startServer(undefined, ['people', 'places'])
  const year = today.getFullYear()
  const sent = {
    itemCode: 'PEN',
    employeeId: 'E1',
    accountManagerCode: 'AM1',
    createdOn: today,
    fromMonth: 1,
    toMonth: 12,
  }
  await store(server.db, {
    sfa_mm_item_master: [{ itemCode: 'PEN', itemName: 'Pen', itemTypeCode: 'SAMPLE', divisionCode: 'DIV1' }],
    sfa_mm_item_master_dispatch: [
      { ...sent, itemDispatchId: 'OLD', year, receivedQuantity: 20, availableQuantity: 20, status: 'Received' },
      { ...sent, itemDispatchId: 'NEW', year: year + 1, dispatchQuantity: 10, status: 'Pending' },
      { ...sent, employeeId: 'E3', receivedQuantity: 5, availableQuantity: 3, status: 'Received' },
    ],
    // Their manager joins two of the visits with samples of her own.
    sfa_mm_item_transaction: ['V2', 'V4'].map(eventid => ({
      id: eventid,
      eventid,
      employeecode: 'E3',
      customercode: 'D1',
      itemcode: 'PEN',
      plannedquantity: 1,
      status: 'Pending',
      createdOn: today,
    })),
    sfa_callplanner_status: [
      { accountManagerCode: 'AM1', month: today.getMonth() + 1, year: today.getFullYear(), processStatus: 'WIP' },
    ],
  })
  for (const [i, id] of ['V0', 'V1', 'V2', 'V3', 'V4', 'V5', 'V6'].entries())
    await store(
      server.db,
      visit(id, 'Customer', 'D1', { E1: 'Pending' }, { startDate: i ? today : addDays(today, -1) }),
    )
  await store(server.db, visit('V7', 'Customer', 'D1', { E3: 'Pending', E1: 'Pending' }))
  for (const table of ['cm_event', 'cm_event_attendees'] as const)
    await server.db.write([sql`update ${new Sql(table)} set createdon = ${today}`])
  const one = await openPhone(server)
  const two = await openPhone(server)
  const synchronise = async () => {
    for (const phone of [one, two, one, two]) expect((await phone.synchronise()).message).toBe('')
  }
  const counts = async () => [await inHand(one.db), await inHand(two.db), await inHand(server.db)].join(', ')
  await synchronise()
  expect(await counts()).toBe('20, 20, 20')

  // One upload brings a parcel, and what was given of it.
  const came = new ItemMasterDispatch().with({ itemDispatchId: 'NEW', receivedQuantity: 10 })
  await run(one.db, 'MM', 'INVENTORY_MANAGEMENT_UPDATE_SERVICE', { INVENTORY_MAINTENANCE_UPDATE_DATA: [came] })
  await plan(one.db, 'V1', 3)
  await plan(one.db, 'V2', 2)
  expect(await counts()).toBe('25, 20, 20')
  await synchronise()
  expect(await counts()).toBe('25, 25, 25')

  // A draft is the phone's own until its day is completed.
  await give(one.db, 'V2', 6, false)
  await give(two.db, 'V3', 12)
  expect(await counts()).toBe('21, 13, 25')
  await synchronise()
  expect(await counts()).toBe('9, 13, 13')
  const day = new CallManagerData().with({ accountManagerCode: 'AM1', startDate: today })
  await run(one.db, 'CALL_MANAGER', 'COMPLETE_SELECTED_DATE_STATUS', { CALL_MANAGER_DETAIL: day })
  await synchronise()
  expect(await counts()).toBe('9, 9, 9')

  // A visit is deleted on one phone and reported on the other.
  await remove(one.db, 'V1')
  await give(two.db, 'V1', 3)
  expect(await counts()).toBe('12, 9, 9')
  await synchronise()
  expect(await counts()).toBe('9, 9, 9')

  // A visit that was missed keeps nothing from the others, and can still be reported.
  await plan(one.db, 'V0', 4)
  await synchronise()
  expect(await counts()).toBe('9, 9, 9')
  await give(one.db, 'V0', 4)
  await synchronise()
  expect(await counts()).toBe('5, 5, 5')

  // Samples are planned on one phone for visits that the other deletes, leaves or reports.
  for (const id of ['V5', 'V7']) await remove(two.db, id)
  await give(two.db, 'V6', 1)
  for (const id of ['V5', 'V6', 'V7']) await plan(one.db, id, 1)
  expect(await counts()).toBe('2, 4, 5')
  await two.synchronise()
  await synchronise()
  expect(await counts()).toBe('4, 4, 4')

  // What a colleague has planned for a visit goes back to the colleague when it is deleted, and waits when it is reported.
  await remove(one.db, 'V4')
  await synchronise()
  expect(await counts()).toBe('4, 4, 4')
  for (const { db } of [server, one, two])
    expect(await db.value(sql`select pieces from (${stockOf('E3', [])})`)).toBe(4)
  await server.close()
})
