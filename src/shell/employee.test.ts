import { expect, test } from 'vitest'
import { EmployeeDetail } from '../records/people.ts'
import { currentAccountManager, getEmployeeDetailList, getLoggedInEmployee, setEmployeeDetailList } from './employee.ts'

const entry = (accountManagerCode: string, employeeName: string, loggedInUser = 'FALSE') =>
  new EmployeeDetail().with({ accountManagerCode, employeeName, loggedInUser })
const names = () => getEmployeeDetailList().map(one => one.employeeName)

test('lists call the user "Self", records keep the name', () => {
  setEmployeeDetailList([entry('A', 'Anna'), entry('M', 'Maria', 'TRUE'), entry('B', 'Boris')])
  expect(names()).toEqual(['Self', 'Anna', 'Boris'])
  expect([getLoggedInEmployee().employeeName, currentAccountManager.accountManagerCode]).toEqual(['Maria', 'M'])

  setEmployeeDetailList([entry('A', 'Anna', 'true'), entry('M', 'Maria')])
  expect(names()).toEqual(['Self', 'Anna'])
  expect(getLoggedInEmployee().employeeName).toBe('Maria')

  setEmployeeDetailList([entry('B', 'Boris')])
  expect(getLoggedInEmployee().employeeName).toBe('Boris')
})
