import { expect, test } from 'vitest'
import { attendanceServices } from '../src/business/attendance/attendance-services.ts'
import { programmeServices } from '../src/features/customers/services/programmes.ts'
import { claimSaves } from '../src/features/expenses/services/claim-saves.ts'
import { leaveServices } from '../src/features/leave/services/leave.ts'
import { orderCallSaves } from '../src/features/orders/services/save-order.ts'
import { planVisits } from '../src/features/planner/services/plan-writes.ts'
import { FrameworkContext, nobody } from '../src/framework/context.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import { Decimal } from '../src/framework/decimal.ts'
import { stepMonth } from '../src/framework/month-grid.ts'
import { changed } from '../src/framework/record-sql.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { Event, EventAttendees } from '../src/records/calendar.ts'
import { CallPlanningMappingData } from '../src/records/call-planning.ts'
import { PostalAddress } from '../src/records/contact.ts'
import { Customer, CustomerImageMap } from '../src/records/customers.ts'
import { DealerDetail } from '../src/records/dealers.ts'
import {
  DailyExpenseDocumentsData,
  DailyExpenseItemData,
  DailyExpenseMasterData,
  ExpenseDailyClaimTADetails,
} from '../src/records/expenses.ts'
import { PurchaseOrderConfirmationFileDetails, PurchaseOrderItem } from '../src/records/orders.ts'
import { EmployeeAttendance, LeaveTransaction } from '../src/records/people.ts'
import { startServer } from './server.ts'
import { ask, store, visit } from './test-firm.ts'
import { openPhone, type Phone } from './test-phone.ts'

const messages = async (phone: Phone) => (await phone.synchronise()).returnStatus.messages.map(({ message }) => message)

test('of two leaves that two phones of one user take for the same day, the second is refused on both', async () => {
  const server = await startServer(undefined, ['people', 'attendance'])
  const first = await openPhone(server)
  const second = await openPhone(server)
  await server.db.write([sql`delete from hr_leave_transaction`])
  const lastYear = { employeeCode: 'E1', leaveType: 'lt001', balanceLeave: 9, endDate: addDays(getToday(), -365) }
  await store(server.db, { hr_leave_balance: [lastYear] })
  const apply = async ({ db }: Phone, from: number, to: number) => {
    const [startDate, endDate] = [from, to].map(day => new Date(new Date().getFullYear(), 5, day))
    const leave = new LeaveTransaction().with({ leaveType: 'lt001', leavePeriod: to - from + 1, startDate, endDate })
    await ask(db, leaveServices.LEAVE_APPLY, { LEAVE_APPLY_DATA: leave })
  }
  const left = ({ db }: Pick<Phone, 'db'>) =>
    db.value(sql`select sum(balanceleave) from hr_leave_balance where employeecode = 'E1'`)
  for (const phone of [first, second]) expect(await messages(phone)).toEqual([])
  const before = Number(await left(server))
  await apply(first, 20, 21)
  await apply(second, 21, 22)
  expect(await messages(first)).toEqual([])
  expect(await messages(second)).toEqual([expect.stringMatching(/refused: Already Leave Applied For This Date$/)])
  await first.synchronise()
  const taken = sql`select status, remarks from hr_leave_transaction where employeecode = 'E1' order by startdate`
  for (const phone of [server, first, second]) {
    expect(await phone.db.rows(taken)).toEqual([
      { status: expect.not.stringMatching('rts003'), remarks: null },
      { status: 'rts003', remarks: 'Already Leave Applied For This Date' },
    ])
    expect(await left(phone)).toBe(before - 2)
  }
})

test.each([0, 1])(
  'a day that one phone marks is no day of the leave that the other takes (first heard: %i)',
  async first => {
    const server = await startServer(undefined, ['people', 'settings', 'attendance'])
    const phones = [await openPhone(server), await openPhone(server)] as const
    await server.db.write([sql`delete from hr_leave_transaction`, sql`delete from hr_employee_attendance`])
    for (const phone of phones) expect(await messages(phone)).toEqual([])
    const balance = sql`select sum(balanceleave) from hr_leave_balance where employeecode = 'E1'`
    const before = Number(await server.db.value(balance))
    const [startDate, workDate, endDate] = [20, 21, 23].map(day => new Date(new Date().getFullYear(), 5, day))
    await store(server.db, { hr_employee_attendance: [{ employeeCode: 'E2', workDate: endDate }] })
    const leave = new LeaveTransaction().with({ leaveType: 'lt003', leavePeriod: 4, startDate, endDate })
    await ask(phones[0].db, leaveServices.LEAVE_APPLY, { LEAVE_APPLY_DATA: leave })
    const attendance = new EmployeeAttendance().with({ workDate, typeOfWork: 'Meeting' })
    await ask(phones[1].db, attendanceServices.SAVE_ATTENDANCE_SERVICE, { SAVE_ATTENDANCE_DATA: attendance })
    for (const phone of [phones[first], ...phones, ...phones])
      expect(await phone?.synchronise()).toMatchObject({ ok: true })
    for (const { db } of [server, ...phones]) {
      const left = await db.rows(sql`select leaveperiod as days from hr_leave_transaction order by startdate`)
      expect([left, await db.value(balance)]).toEqual([[{ days: 1 }, { days: 2 }], before - 3])
    }
  },
)

test('of two claims that two phones of one user make for the same day, the second goes; and a month is paid once', async () => {
  const server = await startServer(undefined, ['people', 'expenses'])
  const first = await openPhone(server)
  const second = await openPhone(server)
  await server.db.write([
    sql`delete from sfa_expense_dailyclaimsitem_detail`,
    sql`delete from sfa_expense_dailyclaimsmaster_detail`,
  ])
  const claim = async ({ db }: Phone, date: number, ...codes: string[]) => {
    const claimDate = new Date(new Date().getFullYear(), 5, date)
    const item = (expenseCode: string) =>
      new DailyExpenseItemData().with({ expenseCode, expenseAmount: Decimal.from(1) })
    await ask(db, claimSaves.EXPENSE_SAVE_ACTION, {
      EXPENSE_MASTER: new DailyExpenseMasterData().with({ claimDate }),
      DAILY_EXPENSE_LIST: codes.map(item),
      ROUND_TRIP_LIST_DATA: [new ExpenseDailyClaimTADetails()],
      DOCUMENT_DETAILS: [new DailyExpenseDocumentsData().with({ filePath: 'receipt.jpg' })],
    })
  }
  const claimed = async ({ db }: Pick<Phone, 'db'>) => {
    const rows = await db.rows(sql`
      select claimdate, group_concat(expensecode, ' ') as codes from (
        select claim.claimdate, item.expensecode from sfa_expense_dailyclaimsitem_detail item
        left join sfa_expense_dailyclaimsmaster_detail claim on claim.claimid = item.claimid order by 1, 2)
      group by claimdate`)
    const legs = await db.value(sql`select count(*) from sfa_expense_dailyclaims_ta_detail`)
    const receipts = await db.value(sql`select count(*) from sfa_customer_image_map where imageto = 'Expense'`)
    return [...rows.map(({ claimdate, codes }) => `${new Date(Number(claimdate)).getDate()} ${codes}`), legs, receipts]
  }
  for (const phone of [first, second]) expect(await messages(phone)).toEqual([])
  await claim(first, 20, 'exhead001', 'exhead004')
  await claim(second, 20, 'exhead002')
  await claim(second, 21, 'exhead002', 'exhead005')
  // The first hears nothing of its upload and sends it again.
  first.line = (_, { operation }) => (operation === 'SYNC_UPLOAD' ? { lost: 'answer' } : {})
  expect((await first.synchronise()).ok).toBe(false)
  first.line = () => ({})
  expect(await messages(first)).toEqual([])
  expect(await messages(second)).toEqual([
    expect.stringMatching(/^Your claim of 20-06-.* refused: Expense already claim for the day$/),
    expect.stringMatching(/^The monthly expenses in your claim of 21-06-.* refused/),
  ])
  await first.db.write([sql`update sfa_expense_dailyclaimsmaster_detail set remarks = 'sent again'`])
  expect(await messages(first)).toEqual([])
  for (const phone of [server, first, second])
    expect(await claimed(phone)).toEqual(['20 exhead001 exhead004', '21 exhead002', 2, 2])

  const decided = sql`select employeecode, claimbatchid, 'APPROVED', createdon from sfa_expense_dailyclaimsmaster_detail`
  await server.db.write([
    sql`insert into sfa_expense_approval_data(employeecode, claimbatchid, status, createdon) ${decided} limit 1`,
  ])
  await claim(second, 22, 'exhead002')
  expect(await messages(second)).toEqual([expect.stringMatching(/^Your claim of 22-06-.* been Already Approved/)])
  expect(await claimed(second)).toEqual(await claimed(first))
})

test('two new doctors to whom two phones give one code stay two, and the new town in which they live is one', async () => {
  const server = await startServer(undefined, ['people', 'places'])
  const first = await openPhone(server)
  const second = await openPhone(server, 'ravi')
  const register = async (phone: Phone, customerName: string, employee: number) => {
    await phone.synchronise()
    const answer = await ask(
      phone.db,
      programmeServices.SAVE_PROGRAMME_CUSTOMER,
      {
        CUSTOMER: new Customer().with({ customerCode: 'S9', customerName }),
        POSTAL_ADDRESS: new PostalAddress().with({ state: 'MH', city: 'NEWTOWN', location: 'Hill' }),
      },
      employee,
    )
    expect(answer.message).toBe('')
  }
  await register(first, 'Anu', 1)
  await register(second, 'Ben', 2)
  expect([await messages(first), await messages(second), await messages(first)]).toEqual([
    [],
    [expect.stringMatching(/^The code S9 belongs to another doctor. Ben has the code S9-/)],
    [],
  ])
  for (const { db } of [server, first, second]) {
    const doctors =
      await db.rows(sql`select sfa_customer.customercode, customername, city.cityname, areaname from sfa_customer
      join cm_postal_address address on addressownerid = sfa_customer.customercode
      join osp_city city on city.citycode = address.city join osp_location on areacode = address.location order by customername`)
    expect(doctors.map(row => Object.values(row).join())).toEqual([
      'S9,Anu,NEWTOWN,Hill',
      expect.stringMatching(/^S9-\d+,Ben,NEWTOWN,Hill$/),
    ])
    expect(await db.value(sql`select count(*) from osp_city where cityname = 'NEWTOWN'`)).toBe(1)
  }
})

test('a visit that two phones plan for the same day, or move there, is planned once', async () => {
  const server = await startServer(undefined, ['people', 'places'])
  const first = await openPhone(server)
  const second = await openPhone(server)
  const day = stepMonth(getToday(), 1)
  const next = addDays(day, 1)
  // A colleague's plan and an order to be taken are others.
  await store(server.db, visit('V', 'Customer', 'D1', { E2: 'Pending' }, { startDate: day }))
  await store(server.db, visit('O', 'Customer', 'D2', { E1: 'Pending' }, { startDate: day, eventType: 'ORDER' }))
  const plan = async ({ db }: Phone, startDate: Date, ...codes: string[]) => {
    const who = { accountManagerCode: 'AM1', attendeeCode: 'E1', attendeeName: 'Asha', startDate }
    const visits = codes.map(partyCode =>
      new CallPlanningMappingData().with({ ...who, partyCode, partyName: `Dr ${partyCode}`, partyType: 'Customer' }),
    )
    const context = new FrameworkContext()
    context.session = { ...nobody, employeeCode: 'E1' }
    await db.write((await planVisits(context, db, visits, 'E1')) ?? [])
  }
  const refused = (code: string) => [`What was planned already for the same day was refused: [Dr ${code}]`]
  for (const phone of [first, second]) expect(await messages(phone)).toEqual([])
  await store(server.db, visit('CANCELLED', 'Customer', 'D1', { E1: 'not met' }, { startDate: day }))
  await plan(first, day, 'D1', 'D2')
  await plan(second, day, 'D2', 'D3')
  expect(await messages(first)).toEqual([])
  expect(await messages(second)).toEqual(refused('D2'))
  await plan(first, next, 'D3')
  const moved = sql`where eventid in (select eventid from cm_event where partycode = 'D3')`
  for (const table of ['cm_event_attendees', 'cm_event'])
    await second.db.write([sql`update ${new Sql(table)} set startdate = ${next}, ${changed()} ${moved}`])
  expect(await messages(first)).toEqual([])
  expect(await messages(second)).toEqual(refused('D3'))
  await first.synchronise()
  for (const { db } of [server, first, second])
    expect(
      await db.rows(sql`select partycode, event.startdate as day, seat.startdate as seat
        from cm_event event join cm_event_attendees seat using(eventid) where eventid not in ('V', 'O', 'CANCELLED')
        order by partycode, event.startdate`),
    ).toEqual(
      [
        ['D1', day],
        ['D2', day],
        ['D3', day],
        ['D3', next],
      ].map(([partycode, on]) => ({
        partycode,
        day: Number(on),
        seat: Number(on),
      })),
    )
})

test('orders that two phones take at one party on one day belong to one visit', async () => {
  const server = await startServer(undefined, ['people'])
  await server.db.write([sql`update sfa_employee_accmgr_map set accountmanagercode = 'AM1' where employeecode = 'E2'`])
  const phones = [await openPhone(server), await openPhone(server), await openPhone(server, 'ravi')]
  for (const phone of phones) expect(await messages(phone)).toEqual([])
  const [startDate, partyCode, accountManagerCode] = [getToday(), 'RT1', 'AM1']
  for (const [i, { db }] of phones.entries()) {
    const visit = { startDate, partyCode, accountManagerCode }
    const order = {
      EVENT_DETAILS: new Event().with(visit),
      ATTENDEE_DETAILS: new EventAttendees().with({ eventStatus: 'met', accountManagerCode }),
      JCC_ATTENDEE_LIST: [new EventAttendees().with({ eventStatus: 'Pending', accountManagerCode: 'AM3' })],
      DEALER_DETAIL: new DealerDetail().with({ dealerCode: partyCode }),
      PURCHASE_ORDER_ITEM_LIST: [new PurchaseOrderItem().with({ orderId: `O${i}`, quantity: i })],
    }
    const answer = await ask(db, orderCallSaves['DEALER_ORDER_SAVE*'], order, i < 2 ? 1 : 2)
    expect(answer.ok).toBe(true)
  }
  for (const phone of [...phones, ...phones]) expect(await messages(phone)).toEqual([])
  for (const { db } of [server, ...phones]) {
    expect(await db.value(sql`select count(*) from cm_event`)).toBe(1)
    expect(
      await db.rows(sql`select ifnull(seat.attendeecode, seat.accountmanagercode) as who, seat.eventstatus as status
        from cm_event_attendees seat join cm_event using(eventid) order by who`),
    ).toEqual([
      { who: 'AM3', status: 'Pending' },
      { who: 'E1', status: 'met' },
      { who: 'E2', status: 'met' },
    ])
    expect(await db.value(sql`select count(*) from sfa_purchase_order_master join cm_event using(eventid)`)).toBe(3)
  }
})

test('an order that is saved once more has its new lines and proof at the firm, and none of the earlier ones', async () => {
  const server = await startServer(undefined, ['people'])
  const proof = { module: 'PURCHASE_ORDER', subModule: 'PURCHASE_ORDER_CONFIRMATION', key: 'REQUIRED', value: 'true' }
  await store(server.db, { fw_system_parameter: [proof] })
  const phone = await openPhone(server)
  const visit = { startDate: getToday(), partyCode: 'RT1', accountManagerCode: 'AM1' }
  for (const [i, quantities] of [
    [1, 2, 3],
    [5, 2],
  ].entries()) {
    const items = quantities.map(quantity => new PurchaseOrderItem().with({ orderId: 'O1', quantity }))
    const picture = { id: BigInt(i + 1), ownerid: 'O1', ownerType: 'Purchase Order', localFilePath: `${i}.jpg` }
    const order = {
      EVENT_DETAILS: new Event().with(visit),
      DEALER_DETAIL: new DealerDetail().with({ dealerCode: 'RT1' }),
      PURCHASE_ORDER_ITEM_LIST: items,
      PURCHASE_ORDER_CONFIRMATION_SAVE: [
        new PurchaseOrderConfirmationFileDetails().with({ fileId: `F${i}`, orderId: 'O1' }),
      ],
      CATURED_IMAGE_FILE_PATH: [new CustomerImageMap().with(picture)],
    }
    expect(await messages(phone)).toEqual([])
    expect((await ask(phone.db, orderCallSaves['DEALER_ORDER_SAVE*'], order)).ok).toBe(true)
    expect(await messages(phone)).toEqual([])
    const stored = await server.db.rows(sql`select quantity from sfa_purchase_order_item order by itemid`)
    expect(stored.map(({ quantity }) => quantity)).toEqual(quantities)
    const proofs = sql`select fileid as id from sfa_purchase_order_confirmation_file_details
      union all select localfilepath from sfa_customer_image_map`
    expect(await server.db.rows(proofs)).toEqual([{ id: `F${i}` }, { id: `${i}.jpg` }])
  }
})
