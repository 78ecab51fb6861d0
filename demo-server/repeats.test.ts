import { expect, test, vi } from 'vitest'
import { callRow } from '../src/business/visits/call-state.ts'
import { doctorCallRequest } from '../src/features/calls/call-request.ts'
import { FrameworkContext } from '../src/framework/context.ts'
import { getToday } from '../src/framework/days.ts'
import type { BusinessData } from '../src/framework/record.ts'
import { noteChanges } from '../src/framework/record-sql.ts'
import { sql } from '../src/framework/sql.ts'
import { readAnswer, writeRequest } from '../src/framework/wire.ts'
import { Event } from '../src/records/calendar.ts'
import { CustomerGroupingData } from '../src/records/call-planning.ts'
import { PersonalOrderBookingData } from '../src/records/call-products.ts'
import { CallManagerData } from '../src/records/calls.ts'
import { PostalAddress } from '../src/records/contact.ts'
import { Customer } from '../src/records/customers.ts'
import { CustomerOpdFeeData, OlviMasterData } from '../src/records/doctor-profiles.ts'
import { loadRecords } from '../src/records/index.ts'
import { ItemTransaction } from '../src/records/inventory.ts'
import { PurchaseOrderItem, PurchaseOrderMaster } from '../src/records/orders.ts'
import { EmployeeDetail } from '../src/records/people.ts'
import { startServer } from './server.ts'
import { openSession } from './sessions.ts'

const today = getToday()

/** A call as a phone that works online sends it, with a new row for each entry. */
function callWith(requestID: string, given: number, ordered: Record<string, number>, partners: string[] = []): string {
  const call = new CallManagerData().with({
    partyType: 'Customer',
    partyCode: 'D1',
    startDate: today,
    typeOfEvent: 'UnPlanned Event',
    jccTabEnable: false,
    attendeeCode: 'E1',
    attendeeName: 'Asha',
    attendeeType: 'Employee',
    accountManagerCode: 'AM1',
  })
  call.setPropertyValue('DISABLE_DRAFT_CALL_SYS', 'true')
  const { service, data, lists } = doctorCallRequest({
    call,
    partners: partners.map(employeeCode => new EmployeeDetail().with({ employeeCode, employeeName: employeeCode })),
    orders: Object.entries(ordered).map(([productCode, quantity]) =>
      callRow(new PersonalOrderBookingData(), call, { productCode, quantity }),
    ),
    items: [new ItemTransaction().with({ itemcode: 'S1', itemDispatchId: 'DS1', plannedquantity: given })],
  })
  const context = new FrameworkContext({ module: 'CALL_MANAGER', serviceId: service, requestID })
  for (const [key, value] of Object.entries(data)) if (value) context.addInputData(key, value)
  for (const [key, list] of Object.entries(lists)) if (list) context.addInputListData(key, [...list])
  return writeRequest(context)
}

test('a save that is sent again is stored once, as it was last', async () => {
  const server = await startServer(undefined, ['people'])
  const { db } = server
  await db.write([
    sql`insert into sfa_mm_item_master_dispatch(itemdispatchid, itemcode, employeeid, availablequantity, year, frommonth,
      tomonth, status, createdon) values ('DS0', 'S0', 'E2', 50, ${today.getFullYear()}, 1, 12, 'Received', ${today}),
      ('DS1', 'S1', 'E1', 10, ${today.getFullYear()}, 1, 12, 'Received', ${today})`,
  ])
  const session = await openSession(db, 'asha')
  const make = await loadRecords()
  const send = async (body: string, who = session): Promise<string> => {
    const answer = new FrameworkContext()
    readAnswer((await server.answer(body, 'execute', who)).body, answer, make)
    return answer.code
  }
  const stored = async () => ({
    events: await db.value(sql`select count(*) from cm_event`),
    people: (await db.engine.query(sql`select attendeecode from cm_event_attendees order by 1`)).rows.flat(),
    orders: (await db.engine.query(sql`select productcode, quantity from sfa_pob_details order by 1`)).rows,
    left: (
      await db.engine.query(sql`select availablequantity from sfa_mm_item_master_dispatch order by itemdispatchid`)
    ).rows.flat(),
    items: await db.value(sql`select count(*) from sfa_mm_item_transaction`),
  })

  const first = callWith('R1', 3, { P1: 1, P2: 2 }, ['E2'])
  const once = {
    events: 1,
    people: ['E1', 'E2'],
    orders: [
      ['P1', 1],
      ['P2', 2],
    ],
    left: [50, 7],
    items: 1,
  }
  // The second comes while the server still works on the first.
  expect(await Promise.all([send(first), send(first)])).toEqual(['00000', '00000'])
  expect(await stored()).toEqual(once)

  expect(await send(callWith('R1', 2, { P2: 5 }))).toBe('00000')
  const changed = { events: 1, people: ['E1'], orders: [['P2', 5]], left: [50, 8], items: 1 }
  expect(await stored()).toEqual(changed)

  // Somebody else's request of the same id is another one, and so is the user's next.
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await send(callWith('R1', 0, {}), await openSession(db, 'ravi'))).not.toBe('00000')
  quiet.mockRestore()
  expect(await stored()).toEqual(changed)
  expect(await send(callWith('R2', 1, { P3: 1 }))).toBe('00000')
  expect(await stored()).toMatchObject({
    events: 2,
    orders: [
      ['P2', 5],
      ['P3', 1],
    ],
    left: [50, 7],
  })

  // What somebody else has changed since stays.
  await db.write([
    sql`update sfa_mm_item_master_dispatch set availablequantity = availablequantity - 1, remarks = 'seen' where itemcode = 'S1'`,
  ])
  expect(await send(callWith('R2', 3, { P3: 1 }))).toBe('00000')
  expect(await stored()).toMatchObject({ events: 2, left: [50, 4] })
  expect(await db.value(sql`select remarks from sfa_mm_item_master_dispatch where itemcode = 'S1'`)).toBe('seen')
  await server.close()
})

test('what somebody has decided on is changed by no second try', async () => {
  const { db, answer } = await startServer(undefined, ['people'])
  const session = await openSession(db, 'asha')
  const make = await loadRecords()
  const order = async (quantity: number): Promise<boolean> => {
    const context = new FrameworkContext({ module: 'FMCG', serviceId: 'SAVE_ORDER_DETAILS', requestID: 'R1' })
    context.addInputData('EVENT_DETAILS', new Event().with({ partyCode: 'RT1', startDate: today }))
    context.addInputData('SALES_MASTER_DATA', new PurchaseOrderMaster().with({ orderId: '7', totalQuantity: quantity }))
    context.addInputListData('SALES_ORDER_ITEM_LIST', [new PurchaseOrderItem().with({ quantity })])
    const told = new FrameworkContext()
    readAnswer((await answer(writeRequest(context), 'execute', session)).body, told, make)
    return told.ok
  }
  expect([await order(5), await order(8)]).toEqual([true, true])
  await db.write([sql`update sfa_purchase_order_master set orderstatus = 'ORDER_STATUS1'`])
  expect([await order(9), await order(8)]).toEqual([false, true])
  const stored = sql`select orderstatus as status, totalquantity as quantity from sfa_purchase_order_master`
  expect(await db.rows(stored)).toEqual([{ status: 'ORDER_STATUS1', quantity: 8 }])
})

test('a second try that changes something else leaves what a colleague has made of the first', async () => {
  const { db, answer } = await startServer(undefined, ['people'])
  const session = await openSession(db, 'asha')
  await db.write([
    sql`insert into sfa_customer_grouping(groupid, id, accountmanagercode, groupname) values('G1', 1, 'AM1', 'NORTH')`,
  ])
  const rename = async (groupName: string, location: string) => {
    const context = new FrameworkContext({ module: 'COMMON', requestID: 'R1' })
    context.header.serviceId = 'CUSTOMER_GROUPING_NAME_UPDATE_SERVICE'
    const group = new CustomerGroupingData().with({ groupID: 'G1', groupName, location })
    await answer(writeRequest(context.addInputData('CUSTOMER_UPDATE_DATA', group)), 'execute', session)
    return db.value(sql`select groupname from sfa_customer_grouping`)
  }
  expect(await rename('EAST', 'a')).toBe('EAST')
  await db.write([sql`update sfa_customer_grouping set groupname = 'WEST'`])
  expect(await rename('EAST', 'b')).toBe('WEST')
  expect(await rename('SOUTH', 'b')).toBe('SOUTH')
})

test('a second try takes nothing from others who have used what the first has made', async () => {
  const { db, answer } = await startServer(undefined, ['people', 'places'])
  const session = await openSession(db, 'asha')
  const send = async (module: string, serviceId: string, requestID: string, data: Record<string, BusinessData>) => {
    const context = new FrameworkContext({ module, serviceId, requestID })
    for (const [key, value] of Object.entries(data)) context.addInputData(key, value)
    const told = new FrameworkContext()
    readAnswer((await answer(writeRequest(context), 'execute', session)).body, told, await loadRecords())
    return told.message
  }
  const register = (city: string) =>
    send('CRM', 'CUSTOMER_MASTER_SAVE_MOBILE_SERVICE', 'R1', {
      CUSTOMER: new Customer().with({ customerName: 'Anu', status: 'New' }),
      POSTAL_ADDRESS: new PostalAddress().with({ state: 'MH', city }),
    })
  const doctors = sql`select customercode from sfa_customer`
  expect([await register('NEWTOWN'), await register('NEWFIELD')]).toEqual(['', ''])
  expect(await db.value(sql`select count(*) from osp_city where cityname like 'NEW%'`)).toBe(2)
  expect(await db.rows(doctors)).toHaveLength(1)
  const customerCode = String(await db.value(doctors))

  // A profile is back as it was, too.
  const profile = (opd: number, before: number | undefined, requestID: string) =>
    send('CUSTOMER_PROFILE', 'GET_UPDATE_DATA_DETAILS', requestID, {
      DATA_ONE: new OlviMasterData().with({ customerCode }),
      DATA_TWO: noteChanges(new CustomerOpdFeeData().with({ opd }), new CustomerOpdFeeData().with({ opd: before })),
    })
  expect([await profile(10, undefined, 'R2'), await profile(20, 10, 'R3'), await profile(10, 10, 'R3')]).toEqual([
    '',
    '',
    '',
  ])
  expect(await db.value(sql`select entry from server_profile_record`)).toContain('opd=10;')

  await db.write([sql`insert into cm_event(eventid, partycode) values('EV1', ${customerCode})`])
  expect(await register('NEWTOWN')).toContain('somebody has gone on with it')
  expect(await db.value(doctors)).toBe(customerCode)
})
