import { expect, test } from 'vitest'
import { FrameworkContext, nobody } from '../../framework/context.ts'
import { addDays, getToday } from '../../framework/days.ts'
import { ListValue } from '../../framework/records/foundation.ts'
import { PostalAddress } from '../../records/contact.ts'
import { DailyExpenseMasterData } from '../../records/expenses.ts'
import { State } from '../../records/organisation.ts'
import {
  AttendanceApproval,
  CalendarHoliday,
  EmployeeAttendance,
  LeaveTransaction,
  LocationCalender,
} from '../../records/people.ts'
import { databaseWith } from '../../shell/test-database.ts'
import { calendarServices } from './calendar-services.ts'
import { joinLocks } from './day-data.ts'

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
    // The firm has changed the first address last, which then stands behind the other.
    cm_postal_address: [
      new PostalAddress().with({ id: 3n, addressOwnerID: 'E1', addressOwnerType: 'Employee', state: 'GA' }),
      new PostalAddress().with({ id: 2n, addressOwnerID: 'E1', addressOwnerType: 'Employee', state: 'KA' }),
      // Of a doctor with the same code.
      new PostalAddress().with({ id: 1n, addressOwnerID: 'E1', addressOwnerType: 'Customer', state: 'GA' }),
    ],
    osp_state: [
      new State().with({ stateCode: 'KA', calendar: 'CAL' }),
      new State().with({ stateCode: 'GA', calendar: 'OTHER' }),
    ],
    hr_calender: [
      new LocationCalender().with({ calenderCode: 'CAL', baseCalender: 'BASE', sunday: true }),
      new LocationCalender().with({ calenderCode: 'OTHER' }),
    ],
    hr_calender_holiday: [
      holiday('BASE', 'last day', 3, 31),
      holiday('CAL', 'first day', 3, 1),
      holiday('CAL', 'next month', 4, 1),
      holiday('OTHER', 'elsewhere', 3, 5),
    ],
    hr_leave_transaction: [
      leave('refused', [1, 1], [3, 9]).with({ status: 'rts003' }),
      leave('into it', [2, 28], [3, 1]),
      leave('all of it', [2, 1], [4, 30]),
      leave('before', [2, 1], [2, 29]),
    ],
    fw_list_value: [new ListValue().with({ code: 'lt001', description: 'Casual' })],
  })
  const ask = async (service: string, employeeCode: string) => {
    const details = new EmployeeAttendance().with({ employeeCode, workDate: new Date(2024, 2, 15, 12) })
    const context = new FrameworkContext().addInputData('SELECTED_DETAILS', details)
    context.session = { ...nobody, employeeCode }
    await calendarServices[service]?.(context, db)
    return context
  }
  const names = async (service: string, employeeCode = 'E1') =>
    (await ask(service, employeeCode)).list(LeaveTransaction, 'QUERY_DATA_LIST').map(row => row.leaveDescription)

  const calendar = (await ask('GET_SELECTED_EMPLOYEE_CALENDER', 'E1')).output(LocationCalender, 'CALENDAR_DATA')
  expect([calendar?.calenderCode, calendar?.sunday]).toEqual(['CAL', true])
  expect(await names('GET_HOLIDAY_DATE')).toEqual(['first day', 'last day'])
  expect(await names('GET_HOLIDAY_DATE', 'homeless')).toEqual([])
  expect(await names('GET_EMPLOYEE_LEAVE_DETAILS*')).toEqual(['all of it', 'into it', 'refused'])
})

test('what has come since the last attendance', async () => {
  const ago = (days: number): Date => addDays(getToday(), -days)
  const marked = (days: number) => new EmployeeAttendance().with({ employeeCode: 'E1', workDate: ago(days) })
  const lock = (days: number, values: Partial<AttendanceApproval>) =>
    new AttendanceApproval().with({
      requestorCode: 'E1',
      fromDate: ago(days),
      toDate: ago(days),
      requestedDate: ago(days),
      reporttoStatus: 'rts002',
      ...values,
    })
  const db = await databaseWith({
    hr_employee_attendance: [
      marked(9),
      marked(5),
      new EmployeeAttendance().with({ employeeCode: 'E2', workDate: ago(0) }),
    ],
    cm_postal_address: [new PostalAddress().with({ addressOwnerID: 'E1', state: 'KA' })],
    osp_state: [new State().with({ stateCode: 'KA', calendar: 'CAL' })],
    hr_calender: [new LocationCalender().with({ calenderCode: 'CAL' })],
    hr_calender_holiday: [6, 4, -1].map(days =>
      new CalendarHoliday().with({ calenderCode: 'CAL', description: `${days}`, date: ago(days) }),
    ),
    hr_leave_transaction: [
      new LeaveTransaction().with({
        employeeCode: 'E1',
        leaveDescription: 'long',
        startDate: ago(30),
        endDate: ago(-30),
      }),
    ],
    fw_list_value: ListValue,
    sfa_expense_dailyclaimsmaster_detail: [8, 6].map(days =>
      new DailyExpenseMasterData().with({ employeeCode: 'E1', claimDate: ago(days) }),
    ),
    sfa_attendance_lock_approval: [
      lock(4, { validTo: ago(0) }),
      lock(3, {}),
      lock(2, { validTo: ago(1) }),
      lock(1, { reporttoStatus: 'rts001' }),
    ],
  })
  const ask = async (employeeCode: string) => {
    const context = new FrameworkContext()
    context.session = { ...nobody, employeeCode }
    context.addInputData('EMPLOYEE_ATTENDANCE_INPUT', new EmployeeAttendance().with({ employeeCode }))
    await calendarServices.LOAD_DCR_DAY_DATA?.(context, db)
    return context
  }
  const answer = await ask('E1')
  expect(answer.output(EmployeeAttendance, 'LAST_MARKED_ATTENDANCE')?.workDate).toEqual(ago(5))
  expect(answer.output(DailyExpenseMasterData, 'LAST_EXPENSE_DETAILS')?.claimDate).toEqual(ago(6))
  const described = (key: string) => answer.list(LeaveTransaction, key).map(row => row.leaveDescription)
  expect(described('HOLIDAY_LIST_SELECTED_CRITERIA')).toEqual(['4'])
  expect(described('LEAVE_DATE_LIST_SELECTED_CRITERIA')).toEqual(['long'])
  expect(answer.output(AttendanceApproval, 'EMP_ATTENDACE_LOCK_APPROVE_STATUS')?.reporttoStatus).toBe('rts001')
  const joined = joinLocks(answer.list(AttendanceApproval, 'EMP_ATTENDACE_LOCK_APPROVE_STATUS_LIST'))
  expect([joined?.fromDate, joined?.toDate, joined?.totalDays]).toEqual([ago(4), ago(3), 1])
  expect((await ask('E3')).outputData.size).toBe(0)
})
