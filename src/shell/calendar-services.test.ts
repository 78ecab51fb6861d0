import { expect, test } from 'vitest'
import { FrameworkContext } from '../framework/context.ts'
import { ListValue } from '../framework/records/foundation.ts'
import { PostalAddress } from '../records/contact.ts'
import { State } from '../records/organisation.ts'
import { CalendarHoliday, EmployeeAttendance, LeaveTransaction, LocationCalender } from '../records/people.ts'
import { calendarServices } from './calendar-services.ts'
import { databaseWith } from './test-database.ts'

const holiday = (calenderCode: string, description: string, month: number, day: number) =>
  new CalendarHoliday().with({ calenderCode, description, date: new Date(2024, month - 1, day) })
const leave = (description: string, from: [number, number], to: [number, number]) =>
  new LeaveTransaction().with({
    employeeCode: 'E1',
    leaveType: 'lt001',
    leaveDescription: description,
    startDate: new Date(2024, from[0] - 1, from[1]),
    endDate: new Date(2024, to[0] - 1, to[1]),
  })

test("a month's holidays and leaves", async () => {
  const db = await databaseWith({
    cm_postal_address: [new PostalAddress().with({ addressOwnerID: 'E1', state: 'KA' })],
    osp_state: [new State().with({ stateCode: 'KA', calendar: 'CAL' })],
    hr_calender: [new LocationCalender().with({ calenderCode: 'CAL', baseCalender: 'BASE', sunday: true })],
    hr_calender_holiday: [
      holiday('BASE', 'last day', 3, 31),
      holiday('CAL', 'first day', 3, 1),
      holiday('CAL', 'next month', 4, 1),
      holiday('OTHER', 'elsewhere', 3, 5),
    ],
    hr_leave_transaction: [
      leave('into it', [2, 28], [3, 1]),
      leave('all of it', [2, 1], [4, 30]),
      leave('before', [2, 1], [2, 29]),
    ],
    fw_list_value: [new ListValue().with({ code: 'lt001', description: 'Casual' })],
  })
  const ask = async (service: string, employeeCode: string) => {
    const details = new EmployeeAttendance().with({ employeeCode, workDate: new Date(2024, 2, 15, 12) })
    const context = new FrameworkContext().addInputData('SELECTED_DETAILS', details)
    await calendarServices[service]?.(context, db)
    return context
  }
  const names = async (service: string, employeeCode = 'E1') =>
    (await ask(service, employeeCode)).list(LeaveTransaction, 'QUERY_DATA_LIST').map(row => row.leaveDescription)

  const calendar = (await ask('GET_SELECTED_EMPLOYEE_CALENDER', 'E1')).output(LocationCalender, 'CALENDAR_DATA')
  expect([calendar?.calenderCode, calendar?.sunday]).toEqual(['CAL', true])
  expect(await names('GET_HOLIDAY_DATE')).toEqual(['first day', 'last day'])
  expect(await names('GET_HOLIDAY_DATE', 'homeless')).toEqual([])
  expect(await names('GET_EMPLOYEE_LEAVE_DETAILS*')).toEqual(['all of it', 'into it'])
})
