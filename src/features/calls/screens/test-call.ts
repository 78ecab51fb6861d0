import { openFirm, type Rows } from '../../../../demo-server/test-firm.ts'
import { business } from '../../../business/index.ts'
import { getToday } from '../../../framework/days.ts'
import { setSession, startClient } from '../../../framework/execute.ts'
import { ServiceRegistry } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import type { Platform } from '../../../platform/index.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { Employee } from '../../../records/people.ts'
import type { Feature } from '../../../shell/features.ts'
import { shell } from '../../../shell/index.ts'
import { setLoginSession } from '../../../shell/login-session.ts'
import { setPhone } from '../../../shell/phone.ts'
import { refreshShell } from '../../../shell/refresh.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { element } from '../../../toolkit/widget.ts'
import { feature as orders } from '../../orders/index.ts'
import { feature } from '../index.ts'
import type { CallOpener } from './call-page.ts'
import { openCallScreen } from './open-call.ts'

/** Settings of the module "CALL_MANAGER" by group and key: a value, or a tab's place, label and whether it is required. */
export type Settings = Record<string, Record<string, string | [place: string, label: string, required?: 'true']>>

class DayList extends PageContainer implements CallOpener {
  saved = 0

  constructor() {
    super('DAY')
  }

  onCallSaved(): void {
    this.saved++
  }
}

/**
 * For tests in the browser: an employee of the test firm, with these rows and settings, on a phone with the services of
 * the named areas, which go first, and of calls and orders. `open` starts a call from a day list and answers that list.
 */
export async function startCalls(rows: Rows, settings: Settings, employee = 1, areas: readonly Feature[] = []) {
  // Pages that the test before has left open keep their entries as they close: on that test's phone, not on this one.
  pageNavigator.setHomePage(new DayList())
  pageNavigator.showHomePage()
  const mode = element('input')
  mode.id = 'communication-mode'
  mode.value = 'OFFLINE-ONLINE'
  mode.hidden = true
  document.body.replaceChildren(mode)
  const placed = Object.entries(settings).flatMap(([subModule, group]) =>
    Object.entries(group).map(([key, setting]) => {
      const [value, dataType, dataFormat] = [setting].flat()
      return { module: 'CALL_MANAGER', subModule, key, value, dataType, dataFormat }
    }),
  )
  const fw_system_parameter = [...(rows.fw_system_parameter ?? []), ...placed]
  const db = await openFirm({ ...rows, fw_system_parameter }, await openSqlite(':memory:'))
  startClient({
    database: async () => db,
    services: new ServiceRegistry(
      ...[...areas, shell, business, feature, orders].flatMap(({ services = {} }) => [services]),
    ),
    records: async () => () => null,
    connectionType: () => 'none',
    busy: { show: () => {}, hide: () => {} },
  })
  const employeeCode = `E${employee}`
  const sessionEmployee = await db.first(Employee, sql`select * from hr_employee where employeecode = ${employeeCode}`)
  setSession({ userId: 'asha', userName: 'Asha', employeeCode, roleCode: 'MR', entityId: 'umbrix' })
  setLoginSession({
    sessionEmployee,
    sessionEmployeeCode: employeeCode,
    sessionEmployeeRole: undefined,
    sessionUserName: 'Asha',
    sessionRoleCode: 'MR',
    sessionRoleTitle: '',
    sessionUserId: 'asha',
  })
  const store = new Map<string, string>()
  const phone: Partial<Platform> = {
    store: {
      get: async name => store.get(name),
      set: async (name, text) => void store.set(name, text),
      remove: async name => void store.delete(name),
      clear: async () => store.clear(),
    },
    device: { platform: 'browser', id: 'test' },
    position: { current: () => Promise.reject(new Error('no position')), watch: () => () => {} },
  }
  setPhone(phone as Platform)
  await refreshShell()

  const open = (values: Partial<CallManagerData> = {}, hospital?: CallManagerData): DayList => {
    const call = new CallManagerData().with({
      attendeeCode: 'E1',
      attendeeName: 'Person 1',
      attendeeType: 'Employee',
      accountManagerCode: 'AM1',
      divisionCode: 'DIV1',
      partyType: 'Customer',
      partyCode: 'D1',
      partyName: 'Dr 1',
      speciality: 'Cardiology',
      specialityCode: 'CARD',
      typeOfEvent: 'UnPlanned Event',
      startDate: getToday(),
      ...values,
    })
    const list = new DayList()
    pageNavigator.setHomePage(list)
    pageNavigator.showHomePage()
    openCallScreen(call, hospital, list)
    return list
  }
  return { db, open }
}
