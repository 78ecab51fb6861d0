import { expect, test } from 'vitest'
import { ask, openFirm } from '../../../demo-server/test-firm.ts'
import type { Database } from '../../framework/database.ts'
import { Decimal } from '../../framework/decimal.ts'
import { DailyExpenseMasterData } from '../../records/expenses.ts'
import { EmployeeAttendance } from '../../records/people.ts'
import { addDays, getToday } from '../../shell/dates.ts'
import { attendanceServices } from './attendance.ts'
import { checkDay } from './markable-day.ts'

const today = new Date(2026, 0, 20)
const [joined, next] = [new Date(2026, 0, 5), new Date(2026, 0, 19)]

test.each([
  ['the first working day that is open', next, true, {}],
  ['a later one', today, true, { refusal: 'Please Mark the Attendance for 19-01-2026' }],
  ['tomorrow', addDays(today, 1), true, { refusal: "You couldn't mark attendance for future date " }],
  [
    'a day before joining',
    new Date(2026, 0, 2),
    true,
    { refusal: 'Your join date is  19-01-2026  you can mark attendance from this date ' },
  ],
  [
    'the first of all',
    today,
    false,
    { question: 'This your first day attendance do you want to continue attendance on 20-01-2026' },
  ],
])('marking %s', (_, day, marked, answer) => {
  expect(checkDay({ day, today, next, joined, marked })).toEqual(answer)
})

test('a day is marked once, and shows what was claimed for it to the paisa', async () => {
  const workDate = getToday()
  const claim = { claimID: 'CL1', employeeCode: 'E1', claimDate: workDate }
  const db: Database = await openFirm({
    fw_list_value: [{ domain: 'ATTENDANCE_TYPE', code: 'FWD', description: 'Field Working Day' }],
    sfa_expense_dailyclaimsmaster_detail: [claim],
    sfa_expense_dailyclaimsitem_detail: [
      { itemID: 'I1', claimID: 'CL1', expenseAmount: Decimal.from('0.10') },
      { itemID: 'I2', claimID: 'CL1', expenseAmount: Decimal.from('0.20') },
    ],
  })
  for (const typeOfWork of ['Field Working Day', 'Meeting'])
    await ask(db, attendanceServices.SAVE_ATTENDANCE_SERVICE, {
      SAVE_ATTENDANCE_DATA: new EmployeeAttendance().with({ employeeCode: 'E1', workDate, typeOfWork }),
    })
  const asked = new EmployeeAttendance().with({ employeeCode: 'E1', workDate })
  const answer = await ask(db, attendanceServices.LOAD_ATTENDANCE_STATUS, { SELECTED_DATE: asked })
  expect(answer.output(EmployeeAttendance, 'ATTENDANCE_STATUS')).toMatchObject({
    typeOfWork: 'Field Working Day',
    status: 'FWD',
  })
  expect(String(answer.output(DailyExpenseMasterData, 'LAST_EXPENSE_DATA')?.totalDistance)).toMatch(/^0\.30?$/)
})
