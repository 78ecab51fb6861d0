import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { doctorCallRequest } from '../src/features/calls/call-request.ts'
import { features } from '../src/features/index.ts'
import { FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { formatDate } from '../src/framework/dates.ts'
import { addDays, getFirstDateOfMonth } from '../src/framework/days.ts'
import { type BusinessData, shapeOf } from '../src/framework/record.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { Event } from '../src/records/calendar.ts'
import { CallPlanningMappingData } from '../src/records/call-planning.ts'
import { CallManagerData, CallPlanDetail, CallPlannerCriteria } from '../src/records/calls.ts'
import { DailyExpenseMasterData } from '../src/records/expenses.ts'
import { EmployeeAttendance, EmployeeDetail, LeaveTransaction } from '../src/records/people.ts'
import { FrequencyVisitReport } from '../src/records/reports-visits.ts'
import { SecondarySalesMaster } from '../src/records/secondary-sales.ts'
import { startServer } from './server.ts'
import { ask } from './test-firm.ts'
import { openPhone } from './test-phone.ts'

const services = new ServiceRegistry(...features.flatMap(({ services = {} }) => [services]))

// In Kolkata the next day has begun.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2026, 11, 23, 20) }))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

type Data = Record<string, unknown>

const territory = { accountManagerCode: 'AM1' }
const marked = (workDate: Date) => new EmployeeAttendance().with({ workDate, employeeCode: 'E1' })

const list = 'CALL_MANAGER LOAD_DCR_DATA_SERVICE'
const callDay = (startDate: Date): Data => ({
  CALL_MANAGER_DETAIL: new CallManagerData().with({ startDate, ...territory }),
})

/** What people ask about a day. */
const questions: Record<string, (day: Date) => Data> = {
  [list]: callDay,
  'CRM RETRIEVE_PLAN_FOR_ACM_SERVICE': startDate => ({
    INPUT_TO_GET_PLAN: new CallPlanningMappingData().with({ startDate, ...territory }),
  }),
  'CRM GET_MY_CUSTOMER_LIST': date => ({ DATE_FROM_PLANNER: new CallPlannerCriteria().with({ date, ...territory }) }),
  'CRM PROCESS_STATUS_RETRIEVE_SERVICE': day => ({
    PROCESS_STATUS_INPUT: new CallPlanDetail().with({
      month: day.getMonth() + 1,
      year: day.getFullYear(),
      ...territory,
    }),
  }),
  'HR LOAD_ATTENDANCE_STATUS': day => ({ SELECTED_DATE: marked(day) }),
  'HR LOAD_DCR_DAY_DATA': day => ({ EMPLOYEE_ATTENDANCE_INPUT: marked(day) }),
  'HR GET_HOLIDAY_DATE': day => ({ SELECTED_DETAILS: marked(day) }),
  'HR GET_EMPLOYEE_LEAVE_DETAILS': day => ({ SELECTED_DETAILS: marked(day) }),
  'EXPENSE CHECK_CALL_ATTENDANCE': day => ({ ATTENDANCE_DATE: marked(day) }),
  'CALL_MANAGER GET_DAILY_CALL_DETAILS': endDate => ({
    EMPLOYEE_DETAILS: new EmployeeDetail().with({ startDate: addDays(endDate, -10), endDate, employeeCode: 'E1' }),
  }),
  'REPORT MY_TEAM_CALLS': startDate => ({ SELECTED_DATE: new Event().with({ startDate }) }),
  'REPORT CUSTOMER_VISIT_TYPE_SERVICE': startDate => ({
    FREQUNECY_VISIT_INPUT_DATA: new FrequencyVisitReport().with({ startDate, empCode: 'E1' }),
    CUSTOMER_VISIT_TYPE_DETAILS: new FrequencyVisitReport().with({ metCount: 1 }),
  }),
}

/** What the record says, without moments, which are shown in the phone's own time. */
function said(record: BusinessData): Data {
  const { byKey } = shapeOf(record)
  return Object.fromEntries(
    [...record.propertyMap].flatMap(([key, value]) => {
      if (!(value instanceof Date)) return [[key, String(value)]]
      return byKey.get(key)?.kind === 'day' ? [[key, formatDate(value, 'yyyy-MM-dd')]] : []
    }),
  )
}

const answered = ({ outputData, outputListData }: FrameworkContext): Data => ({
  // Only phones keep a log of their synchronisations.
  ...Object.fromEntries([...outputData].map(([key, row]) => [key, key !== 'LAST_SYNC_DEATILS' && said(row as Event)])),
  ...Object.fromEntries([...outputListData].map(([key, list]) => [key, list.map(said)])),
  LAST_SYNC_DEATILS: false,
})

test('a day is the same on the server and on phones in other time zones, whoever enters it', async () => {
  vi.stubEnv('TZ', 'UTC')
  const server = await startServer()
  const people = { 'Asia/Kolkata': 'asha', 'America/New_York': 'asha', 'Europe/Berlin': 'meera' }
  const phones = await Promise.all(Object.values(people).map(user => openPhone(server, user)))
  const places = new Map<string, Database>(Object.keys(people).map((zone, i) => [zone, phones[i]?.db ?? server.db]))
  places.set('UTC', server.db)

  /** What the phone or server at the place answers about the day that lies so many days from the 23rd. */
  const request = async (
    zone: string,
    name: string,
    data: (day: Date) => Data,
    from = 0,
  ): Promise<FrameworkContext> => {
    const [module = '', id = ''] = name.split(' ')
    vi.stubEnv('TZ', zone)
    return ask(places.get(zone) ?? server.db, await services.find(module, id), data(new Date(2026, 11, 23 + from)))
  }
  const synchronise = async (): Promise<void> => {
    vi.stubEnv('TZ', 'UTC')
    for (const phone of phones) expect((await phone.synchronise()).message).toBe('')
  }
  await synchronise()

  const callsOf = async (zone: string, from = 0): Promise<CallManagerData[]> =>
    (await request(zone, list, callDay, from)).list(CallManagerData, 'PLANNED_LIST_FOR_SELECTED_DATE')
  const [call = new CallManagerData()] = (await callsOf('America/New_York')).filter(
    ({ partyType, eventStatus }) => partyType === 'Customer' && eventStatus === 'Pending',
  )
  const { service, data, lists } = doctorCallRequest({ call, partners: [] }, true)
  await request('America/New_York', `CALL_MANAGER ${service}`, () => ({ ...data, ...lists }))
  await request('America/New_York', 'CALL_MANAGER COMPLETE_SELECTED_DATE_STATUS', callDay)

  const leave = (day: Date) => ({
    LEAVE_APPLY_DATA: new LeaveTransaction().with({ startDate: day, endDate: day, leaveType: 'lt001', leavePeriod: 1 }),
  })
  const claim = (claimDate: Date) => ({ EXPENSE_MASTER: new DailyExpenseMasterData().with({ claimDate }) })
  const attendance = (day: Date) => ({ SAVE_ATTENDANCE_DATA: marked(day) })
  const plan = (startDate: Date) => ({
    EVENT_DETAILS_TO_SAVE: [
      new CallPlanningMappingData().with({ startDate, partyCode: 'CH01', partyType: 'Chemist', ...territory }),
    ],
  })
  const entries = [
    ['HR LEAVE_APPLY', leave, 7],
    ['EXPENSE EXPENSE_SAVE_ACTION', claim, 0],
    ['HR SAVE_ATTENDANCE_SERVICE', attendance, 1],
    ['CRM CHECK_PROCESS_STATUS_SERVICE', plan, 14],
  ] as const
  for (const [name, data, from] of entries)
    expect((await request('Asia/Kolkata', name, data, from)).ok, name).toBe(true)

  await synchronise()
  await synchronise()
  for (const from of [0, 1, 7, 14])
    for (const [name, data] of Object.entries(questions)) {
      const expected = answered(await request('UTC', name, data, from))
      for (const zone of Object.keys(people))
        expect.soft(answered(await request(zone, name, data, from)), `${name} ${from} in ${zone}`).toEqual(expected)
    }
  for (const zone of places.keys()) {
    expect((await callsOf(zone)).find(({ eventId }) => eventId === call.eventId)?.eventStatus, zone).toBe('met')
    expect((await callsOf(zone, 14)).map(({ partyCode }) => partyCode)).toContain('CH01')
    for (const [name, data, from] of entries.slice(0, 2))
      expect((await request(zone, name, data, from)).message, zone).toMatch(/^(Already Leave|Expense already)/)
  }
})

test('a server that answers itself reads the days that phones elsewhere ask for', async () => {
  vi.stubEnv('TZ', 'UTC')
  const server = await startServer()
  const statement = (day: Date) => ({
    SELECTED_MONTH_AND_EMP: new SecondarySalesMaster().with({
      partyCode: 'SK01',
      divisionCode: 'DIV1',
      endDate: getFirstDateOfMonth(day),
      ...territory,
    }),
  })
  const asked = { 'SECONDARY_SALE QUERY_SERVICE': statement, ...questions }
  for (const form of ['execute', 'rpc'] as const)
    for (const [name, data] of Object.entries(asked)) {
      const [module = '', serviceId = ''] = name.split(' ')
      const answers: Data[] = []
      for (const zone of ['UTC', 'Asia/Kolkata', 'America/New_York']) {
        const abroad: typeof server = {
          ...server,
          async answer(...request) {
            vi.stubEnv('TZ', 'UTC')
            const answer = await server.answer(...request)
            vi.stubEnv('TZ', zone)
            return answer
          },
        }
        const phone = await openPhone(abroad, 'asha', form)
        vi.stubEnv('TZ', zone)
        const request = new FrameworkContext({ module, serviceId, userID: 'asha' })
        for (const [key, value] of Object.entries(data(new Date(2026, 11, 23)))) request.addInputData(key, value)
        answers.push(answered(await phone.send(request)))
      }
      for (const answer of answers.slice(1)) expect.soft(answer, `${form} ${name}`).toEqual(answers[0])
    }
})
