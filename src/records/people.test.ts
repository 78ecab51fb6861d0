import { expect, test } from 'vitest'
import { Timesheet } from './payslips.ts'
import { EmployeeAttendance, EmployeeDetail, EmployeeDivision, LeaveTransaction, SecUserSessionData } from './people.ts'

test.each([
  [EmployeeAttendance, 'remarks clientCreatedOn latitude', 'clientCreatedOn=x;latitude=x;'],
  [LeaveTransaction, 'clientCreatedOn approvedOn remarks', 'clientCreatedOn=x;'],
  [Timesheet, 'status', ''],
])('%o writes some keys from the property map, others not', (Class, keys, text) => {
  const record = new Class()
  for (const key of keys.split(' ')) record.setPropertyValue(key, 'x')
  expect(record.getKeyValue()).toBe(text)
})

test('a division that came with typed fields alone writes no effective dates', () => {
  const division = new EmployeeDivision()
  division.fields.effectiveFrom = new Date(1000)
  division.fields.divisionID = 'D1'
  expect(division.getKeyValue()).toBe('divisionID=D1;')
})

test('an employee stands under the key that level1 names at that moment', () => {
  const employee = new EmployeeDetail()
  employee.setKeyValue('employeeNameAndRoleName=Asha;level1=north;hqCode=H1;')
  expect(Object.fromEntries(employee.propertyMap)).toEqual({
    employeeNameAndRoleName: 'Asha',
    level1: 'north',
    hqCode: 'H1',
    north: 'H1',
  })
  expect(employee.columnList).toHaveLength(33)
})

test('a session writes its times but does not read them, and its base dates lose the milliseconds', () => {
  const session = new SecUserSessionData().with({
    starttime: new Date(2024, 0, 2, 3, 4, 5, 678),
    createdOn: new Date(2024, 0, 2, 3, 4, 5, 678),
  })
  expect(session.getKeyValue()).toBe('starttime=2024-01-02 03:04:05.678;createdOn=02/01/2024 03:04:05;')
  const read = new SecUserSessionData()
  read.setKeyValue(session.getKeyValue())
  expect([read.starttime, read.createdOn]).toEqual([undefined, new Date(2024, 0, 2, 3, 4, 5)])
})
