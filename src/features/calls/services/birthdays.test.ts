import { expect, test } from 'vitest'
import { ask, openFirm } from '../../../../demo-server/test-firm.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { CustomerGroupingData } from '../../../records/call-planning.ts'
import { Customer } from '../../../records/customers.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { birthdayServices, comesRound } from './birthdays.ts'

const day = (text: string): Date => new Date(`${text}T00:00`)

test.each([
  ['1980-02-01', '2024-01-25', '2024-02-03', true],
  ['1980-02-05', '2024-01-20', '2024-03-25', true],
  ['1980-02-04', '2024-01-25', '2024-02-03', false],
  ['1980-01-02', '2024-12-28', '2025-01-03', true],
  ['1980-12-27', '2024-12-28', '2025-01-03', false],
  ['1980-06-01', '2024-12-28', '2025-01-03', false],
  ['1980-06-01', '2024-06-01', '2024-06-01', true],
  ['1980-08-01', '2024-01-10', '2025-01-20', true],
  ['1980-02-29', '2024-02-29', '2024-02-29', true],
  ['1980-02-29', '2025-03-01', '2025-03-01', true],
])('%s comes round between %s and %s: %s', (birth, from, to, expected) => {
  expect(comesRound(day(birth), day(from), day(to))).toBe(expected)
})

test("the territory's doctors with a birthday or an anniversary soon", async () => {
  const born = (days: number): Date => {
    const date = addDays(getToday(), days)
    return new Date(1980, date.getMonth(), date.getDate())
  }
  const customer = (customerCode: string, days?: number) => ({
    customerCode,
    customerName: customerCode,
    dateOfBirth: days === undefined ? undefined : born(days),
  })
  const db = await openFirm({
    fw_system_parameter: [
      { module: 'CUSTOMER_DOB_DOA', subModule: 'GET_CUSTTOMER_DOB_DOA_CONFIG_LIMIT_DATE', key: 'DAYS', value: '7' },
    ],
    sfa_customer: [customer('D1', 7), customer('D2', 8), customer('D3'), customer('D4')],
    sfa_customer_anniversary: [
      { customerCode: 'D3', anniversaryDate: born(1), typeOfAnniversary: 'Wedding' },
      ...[2, 100].map(days => ({ customerCode: 'D1', anniversaryDate: born(days), typeOfAnniversary: 'Clinic' })),
    ],
  })
  const employee = new EmployeeDetail().with({ accountManagerCode: 'AM1' })
  const soon = await ask(db, birthdayServices['CUSTOMER_DOB_DOA_NOTIFICATION_DATA*'], {
    CUSTOMER_DOA_DOB_NOTIFICTION_DETAILS_FOR_EMPLOYEE: employee,
  })
  const [count] = soon.list(CustomerGroupingData, 'CUSTOMER_DOB_AND_DOA_COUNT_OUTPUT_LIST')
  expect(count?.approvalStatusId).toBe(2n)

  const asked = new Customer().with({ accountManagerCode: 'AM1', startDate: born(1), endDate: born(1) })
  const found = await ask(db, birthdayServices['CUSTOMER_DAO_AND_DOB_SELECTED_DATE_DETAILS*'], {
    CUSTOMER_DAO_AND_DOB_SELECTED_DATE_INPUT_DETAILS: asked,
  })
  const [only, ...others] = found.list(Customer, 'CUSTOMER_DOB_AND_DOA_DETAILS_FOR_SELECTED_DATE_OUTPUT_LIST_DATA')
  expect([only?.customerName, only?.anniversarydate, only?.empCode, others]).toEqual(['D3', born(1), 'E1', []])
})
