import { expect, test, vi } from 'vitest'
import { nobody } from '../framework/context.ts'
import type { Database } from '../framework/database.ts'
import { setSession, startClient } from '../framework/execute.ts'
import { ServiceRegistry } from '../framework/services.ts'
import { EmployeeDetail } from '../records/people.ts'
import {
  currentAccountManager,
  getEmployeeDetailList,
  getLoggedInEmployee,
  namedForForms,
  oncePerPerson,
  refreshEmployee,
  setEmployeeDetailList,
} from './employee.ts'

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

  const covers = entry('M', 'Anna').with({ employeeCode: 'E1' })
  setEmployeeDetailList([covers, entry('M', 'Maria', 'TRUE').with({ employeeCode: 'E2' })])
  expect(getEmployeeDetailList().map(one => `${one.employeeName} ${one.employeeCode}`)).toEqual(['Self E2', 'Anna E1'])
})

test('list boxes show a person once for each territory, and name it where there are several', () => {
  const held = (employeeCode: string, territory: string, name: string, divisionID = 'D1') =>
    entry(territory, name, employeeCode === 'E1' ? 'TRUE' : 'FALSE').with({
      employeeCode,
      accountManagerName: `Town ${territory}`,
      divisionID,
    })
  const team = [
    held('E1', 'B', 'Maria'),
    held('E1', 'A', 'Maria'),
    held('E1', 'A', 'Maria', 'D2'),
    held('E2', 'C', 'Anna'),
    held('E2', 'C', 'Anna', 'D2'),
    held('E2', 'D', 'Vacant-Town D'),
    held('E3', 'C', 'Boris'),
  ]
  setEmployeeDetailList(team)
  expect(namedForForms().map(one => one.employeeName)).toEqual([
    'Self (Town A)',
    'Maria (Town B)',
    'Anna',
    'Vacant-Town D',
    'Boris',
  ])
  expect(oncePerPerson().map(one => one.employeeName)).toEqual(['Self', 'Anna', 'Vacant-Town D', 'Boris'])
  // Visits, rights and claims go by the whole team under its names.
  expect(names()).toEqual(['Self', 'Self', 'Maria', 'Anna', 'Anna', 'Vacant-Town D', 'Boris'])
})

test('who logs in without a territory works as nobody, not as the user before', async () => {
  vi.stubGlobal('document', { getElementById: () => ({ value: 'OFFLINE-ONLINE' }) })
  const teams: Record<string, EmployeeDetail[]> = { E1: [entry('M', 'Maria').with({ employeeCode: 'E1' })], E2: [] }
  startClient({
    database: async () => ({}) as Database,
    services: new ServiceRegistry({
      '': async () => ({
        EMPLOYEE_TEAM_SERVICE(context) {
          context.addOutputListData('EMPLOYEE_DETAIL_LIST', teams[context.session.employeeCode] ?? [])
        },
      }),
    }),
    records: async () => () => null,
    connectionType: () => 'none',
    busy: { show() {}, hide() {} },
  })
  const logIn = (employeeCode: string) => {
    setSession({ ...nobody, employeeCode })
    return refreshEmployee()
  }
  await logIn('E1')
  // A download may have brought less than all of the user's rows.
  teams.E1 = []
  await refreshEmployee()
  expect(getLoggedInEmployee().employeeName).toBe('Maria')
  await logIn('E2')
  expect([getLoggedInEmployee().employeeName, currentAccountManager.accountManagerCode]).toEqual([undefined, undefined])
})
