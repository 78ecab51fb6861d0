import { beforeAll, expect, test } from 'vitest'
import { ask, openFirm, store, visit } from '../../../../demo-server/test-firm.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { Event } from '../../../records/calendar.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { EmployeeAttendance } from '../../../records/people.ts'
import { feature } from '../index.ts'

const today = getToday()
const hour = (h: number): Date => new Date(today.getTime() + h * 3_600_000)
let db: Database

beforeAll(async () => {
  const values = ['CALL_TYPE 2', 'CALL_TYPE 1', 'CUSTOMER_REASON 1', 'UNLISTED_CUSTOMER_TYPE 1', 'SPECIALITY 1']
  db = await openFirm({
    fw_list_value: values.map(text => {
      const [domain, code] = text.split(' ')
      return { domain, code: `t${code}`, description: text, orderByValue: Number(code) }
    }),
    hr_employee_attendance: [{ employeeCode: 'E1', workDate: today, typeOfWork: 'Field Working Day' }],
  })
  for (const call of [
    visit('late', 'Customer', 'D1', { E1: 'met' }, { startTime: hour(17), calltype: 'T2' }),
    visit('early', 'Customer', 'D2', { E1: 'met' }, { startTime: hour(9) }),
    visit('next', 'Customer', 'D2', { E1: 'Pending' }, { startDate: addDays(today, 1) }),
    visit('other', 'Customer', 'D2', { E2: 'met' }),
  ])
    await store(db, call)
})

const call = new CallManagerData().with({ eventId: 'late', partyType: 'Customer', partyCode: 'D1' })
const named = (key: string) => (answer: FrameworkContext) => answer.list(ListValue, key).map(v => v.description)
const events = (key: string) => (answer: FrameworkContext) => answer.list(Event, key).map(e => e.eventID)

test.each<[string, Record<string, unknown>, (answer: FrameworkContext) => unknown, unknown]>([
  ['CALL_TYPE_LIST*', {}, named('CALL_TYPE_LIST'), ['CALL_TYPE 1', 'CALL_TYPE 2']],
  ['CALL_TYPE_LIST*', { CALL_MANAGER_DATA: call }, named('JCC_CALL_TYPE_LIST'), ['CALL_TYPE 2']],
  ['CALL_TYPE_LIST_FROM_CM_EVENT*', { CALL_MANAGER_DATA: call }, events('QUERY_DATA_LIST'), ['late']],
  ['UNLISTED_DOCTOR_AND_CHEMIST_ONLOAD*', {}, named('SPECIALITY_LIST_DATA'), ['SPECIALITY 1']],
  ['LOAD_CALL_MANAGER_DETAIL', { CALL_MANAGER_DATA: call }, named('CUSTOMER_REASON_LIST'), ['CUSTOMER_REASON 1']],
  [
    'LOAD_CALL_MANAGER_DETAIL',
    { CALL_MANAGER_DATA: call },
    answer => answer.output(CallManagerData, 'CALL_DETAILS')?.fields,
    expect.objectContaining({ partyName: 'Dr 1', speciality: 'Cardiology', address1: '1 Main Road' }),
  ],
  [
    'CALL_LOCATOR_SERVICE*',
    { CALL_LOCATOR_INPUT: new Event().with({ accountManagerCode: 'AM1', startTime: hour(12) }) },
    events('EMPLOYEE_LOCATOR_RESULT_LIST'),
    ['early', 'late'],
  ],
  [
    'CHECK_ATTENDANCE',
    { SELECTED_DATE: new EmployeeAttendance().with({ workDate: hour(12) }) },
    answer => answer.output(EmployeeAttendance, 'ATTENDANCE_STATUS')?.typeOfWork,
    'Field Working Day',
  ],
  [
    'CHECK_ATTENDANCE',
    { SELECTED_DATE: new EmployeeAttendance().with({ workDate: hour(36) }) },
    answer => answer.outputData.size,
    0,
  ],
])('%s', async (id, data, read, expected) => {
  const services = await feature.services?.CALL_MANAGER?.()
  expect(read(await ask(db, services?.[id], data))).toEqual(expected)
})
