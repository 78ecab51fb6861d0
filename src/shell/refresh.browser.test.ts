import { expect, test, vi } from 'vitest'
import { loadEmployeeCalendar } from '../business/calendar/calendars.ts'
import type { FrameworkContext } from '../framework/context.ts'
import { Database } from '../framework/database.ts'
import { startClient } from '../framework/execute.ts'
import { SystemParameterData } from '../framework/records/foundation.ts'
import { ServiceRegistry } from '../framework/services.ts'
import { openSqlite } from '../platform/sqlite-client.ts'
import { EmployeeDetail, LeaveTransaction, LocationCalender } from '../records/people.ts'
import { element } from '../toolkit/widget.ts'
import { getLoggedInEmployee } from './employee.ts'
import { parameters } from './parameters.ts'
import { refreshShell } from './refresh.ts'

test('after a download screens see its settings, team and holidays, and ask for each once', async () => {
  document.body.append(Object.assign(element('input'), { id: 'communication-mode', value: 'OFFLINE-ONLINE' }))
  const database = new Database(await openSqlite(':memory:'))
  let text = 'old'
  let asked = 0
  let refused = false
  const services = {
    GET_SYSTEM_PARAMETERS: (context: FrameworkContext) => {
      if (refused) return context.refuse('Not offered.')
      const parameter = new SystemParameterData().with({ module: 'M', subModule: 'S', key: text, value: text })
      context.addOutputListData('SYSTEM_PARAMETER_LIST', [parameter])
    },
    EMPLOYEE_TEAM_SERVICE: (context: FrameworkContext) => {
      context.addOutputListData('EMPLOYEE_DETAIL_LIST', [new EmployeeDetail().with({ employeeName: text })])
    },
    GET_SELECTED_EMPLOYEE_CALENDER: (context: FrameworkContext) => {
      asked++
      context.addOutputData('CALENDAR_DATA', new LocationCalender())
    },
    // As a firm's server does, which has to be told whose holidays they are.
    GET_HOLIDAY_DATE: (context: FrameworkContext) => {
      if (!context.outputData.has('CALENDAR_DATA')) return
      context.addOutputListData('QUERY_DATA_LIST', [new LeaveTransaction().with({ leaveDescription: text })])
    },
  }
  startClient({
    database: async () => database,
    services: new ServiceRegistry({ '': async () => services }),
    records: async () => () => null,
    connectionType: () => 'none',
    busy: { show: () => {}, hide: () => {} },
  })
  const seen = async () => {
    const { holidays } = await loadEmployeeCalendar('E1', new Date(2024, 2, 5))
    await loadEmployeeCalendar('E1', new Date(2024, 2, 31))
    const values = ['old', 'new'].map(key => parameters.getSystemParameterValue('M', 'S', key))
    return [values, getLoggedInEmployee().employeeName, holidays[0]?.leaveDescription, asked]
  }

  await refreshShell()
  expect(await seen()).toEqual([['old', undefined], 'old', 'old', 1])
  text = 'new'
  expect(await seen()).toEqual([['old', undefined], 'old', 'old', 1])
  await refreshShell()
  expect(await seen()).toEqual([[undefined, 'new'], 'new', 'new', 2])
  refused = true
  const told = vi.spyOn(console, 'error')
  await refreshShell()
  expect(told).toHaveBeenCalledWith(expect.stringContaining('Not offered.'))
  expect(parameters.getSystemParameterValue('M', 'S', 'new')).toBe('new')
})
