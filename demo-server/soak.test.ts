import { afterEach, expect, test, vi } from 'vitest'
import { callRow } from '../src/business/visits/call-state.ts'
import { doctorCallRequest } from '../src/features/calls/call-request.ts'
import { cancelRequest } from '../src/features/calls/cancelled-call.ts'
import { features } from '../src/features/index.ts'
import type { FrameworkContext } from '../src/framework/context.ts'
import { toStartOfDay } from '../src/framework/dates.ts'
import { addDays } from '../src/framework/days.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { CallManagerData } from '../src/records/calls.ts'
import { FollowUpData } from '../src/records/follow-ups.ts'
import { ItemMasterDispatchExt, ItemTransaction, ItemTransactionExt } from '../src/records/inventory.ts'
import { startServer } from './server.ts'
import { columnsOf, tables, words } from './tables.ts'
import { ask } from './test-firm.ts'
import { type Line, openPhone } from './test-phone.ts'

const services = new ServiceRegistry(...features.flatMap(({ services = {} }) => [services]))
const day = 24 * 60
const compared = [
  'cm_event',
  'cm_event_attendees',
  'sfa_call_attendance',
  'sfa_followup_details',
  'sfa_mm_item_transaction',
  'sfa_mm_item_master_dispatch',
] as const

/** What there is of each item, wherever it is: with the employee, set aside for a visit, or given. */
const stock = sql`select employeeid || itemcode as id, sum(availablequantity) + ifnull((select sum(
      iif(status = 'Pending', plannedquantity, iif(status = 'met', issuequantity, 0)))
    from sfa_mm_item_transaction where employeecode = employeeid and itemcode = parcel.itemcode), 0) as pieces
  from sfa_mm_item_master_dispatch parcel group by 1 order by 1`

afterEach(() => void vi.useRealTimers())

test('three phones with bad lines and wrong clocks lose and double nothing', async () => {
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  let state = 1
  const chance = (): number => {
    state = (state * 48_271) % 2_147_483_647
    return state / 2_147_483_647
  }
  const pick = <T>(list: readonly T[]): T | undefined => list[Math.floor(chance() * list.length)]

  const server = await startServer()
  const begun = await server.db.rows(stock)
  const people = [
    { employee: 1, phone: await openPhone(server, 'asha') },
    { employee: 2, phone: await openPhone(server, 'ravi') },
    { employee: 3, phone: await openPhone(server, 'meera') },
  ].map(person => ({ ...person, drift: 0 }))
  type Person = (typeof people)[number]
  for (const { phone } of people) expect((await phone.synchronise()).code).toBe('00000')

  let time = Date.now()
  const saved: string[] = []
  const request = async (
    { phone, employee }: Person,
    module: string,
    id: string,
    data = {},
  ): Promise<FrameworkContext> => ask(phone.db, await services.find(module, id), data, employee)

  async function work(person: Person): Promise<void> {
    const { employee, phone } = person
    // The user knows the day, whatever the phone says.
    const today = toStartOfDay(new Date(time))
    const startDate = addDays(today, Math.floor(chance() * 14))
    const day = new CallManagerData().with({ startDate, accountManagerCode: `AM${employee}` })
    const list = await request(person, 'CALL_MANAGER', 'LOAD_DCR_DATA_SERVICE', { CALL_MANAGER_DETAIL: day })
    const calls = list.list(CallManagerData, 'PLANNED_LIST_FOR_SELECTED_DATE')
    const isOpen = ({ partyType, eventStatus, jccTabEnable }: CallManagerData): boolean =>
      partyType === 'Customer' && eventStatus === 'Pending' && !jccTabEnable
    const call = pick(calls.filter(isOpen))
    if (!call) return
    call.setPropertyValue('DISABLE_DRAFT_CALL_SYS', 'true')
    const deed = chance()
    if (deed < 0.2) {
      const cancel = new CallManagerData().with({ reason: 'CR01', reSchduleDate: addDays(startDate, 1) })
      await request(person, 'CALL_MANAGER', 'SAVE_CALLMANAGER_CANCEL', cancelRequest(call, cancel))
    } else if (deed < 0.4) {
      const parcel = await phone.db.first(
        ItemMasterDispatchExt,
        sql`select * from sfa_mm_item_master_dispatch where employeeid = ${`E${employee}`} and status = 'Received'
          and frommonth = ${today.getMonth() + 1} order by itemcode`,
      )
      const planned = new ItemTransactionExt().with({
        eventid: call.eventId,
        customercode: call.partyCode,
        employeecode: `E${employee}`,
        itemcode: parcel?.itemCode,
        plannedquantity: Math.floor(chance() * 5),
        status: 'Pending',
      })
      const data = { ITEM_MASTER_DISPATCH_UPDATE_INPUT: parcel, ITEM_TRANSACTON_SAVE_LIST: [planned] }
      await request(person, 'CRM', 'ITEM_TRANSACTION_INSERT_SERVICE', data)
    } else {
      const remarks = `call ${saved.length}`
      const given = new ItemTransaction().with({ itemcode: 'IT02', plannedquantity: 2 })
      const { service, data, lists } = doctorCallRequest(
        {
          call,
          partners: [],
          brands: [],
          outcomes: [],
          feedback: [],
          orders: [],
          answers: [],
          jccAnswers: [],
          followUps: [callRow(new FollowUpData(), call, { remarks })],
          items: [given],
          addedItems: [],
        },
        true,
      )
      const entered = Object.fromEntries(Object.entries({ ...data, ...lists }).filter(([, value]) => value))
      if ((await request(person, 'CALL_MANAGER', service, entered)).ok) saved.push(remarks)
    }
  }

  vi.useFakeTimers({ toFake: ['Date'] })
  const on = (person: Person): void => void vi.setSystemTime(time + person.drift)
  for (let step = 0; step < 60; step++) {
    time += 40_000
    const person = pick(people)
    if (!person) break
    const { phone } = person
    if (chance() < 0.2) person.drift = (pick([0, 0, -9, 200, -26 * 60, -50 * 60, -30 * day, -3650 * day]) ?? 0) * 60_000
    on(person)
    if (chance() < 0.6) await work(person)
    else {
      phone.line = (): Line => ({
        ...(chance() < 0.25 && { lost: chance() < 0.5 ? 'request' : 'answer' }),
        before: async () => {
          // The user goes on while the phone waits for an answer.
          if (chance() < 0.3) await work(person)
          vi.setSystemTime(time)
        },
      })
      await phone.synchronise()
    }
  }
  for (const person of [...people, ...people]) {
    time += 60_000
    on(person)
    person.phone.line = () => ({ before: async () => vi.setSystemTime(time) })
    const { code, message } = await person.phone.synchronise()
    expect(`${code} ${message}`).toBe('00000 ')
  }
  quiet.mockRestore()

  const remarks = await server.db.rows(
    sql`select remarks from sfa_followup_details where remarks like 'call %' order by rowid`,
  )
  expect(remarks.map(row => row.remarks).toSorted()).toEqual(saved.toSorted())
  expect(saved.length).toBeGreaterThan(5)
  expect(await server.db.rows(stock)).toEqual(begun)
  for (const name of compared) {
    const rows = new Sql(`select ${[...columnsOf(tables[name]).keys()]} from ${name} where createdon is not null
      order by ${words(tables[name].key)}`)
    for (const { phone } of people) expect(await phone.db.rows(rows), name).toEqual(await server.db.rows(rows))
  }
})
