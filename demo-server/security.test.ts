import { beforeEach, expect, test, vi } from 'vitest'
import { FrameworkContext } from '../src/framework/context.ts'
import { installedVersion } from '../src/framework/devices.ts'
import { executeService, startClient } from '../src/framework/execute.ts'
import type { BusinessData } from '../src/framework/record.ts'
import { insert } from '../src/framework/record-sql.ts'
import { MobileAppVersion, UserAppVersion, UserDevice } from '../src/framework/records/device.ts'
import { SystemParameterData } from '../src/framework/records/foundation.ts'
import { LoginData, User, UserSecurity } from '../src/framework/records/security.ts'
import { MobileSetupScript, SyncDeleteLog } from '../src/framework/records/sync.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { sql } from '../src/framework/sql.ts'
import { readAnswer, writeRequest } from '../src/framework/wire.ts'
import { loadRecords } from '../src/records/index.ts'
import { ReportData } from '../src/records/reports.ts'
import { type DemoServer, startServer } from './server.ts'

let server: DemoServer
beforeEach(async () => {
  server = await startServer()
})

async function ask(serviceId: string, data: Record<string, BusinessData>, session?: string, userID = 'asha') {
  const context = new FrameworkContext({ module: 'SECURITY', serviceId, userID, sessionID: session })
  for (const [key, value] of Object.entries(data)) context.addInputData(key, value)
  const { body } = await server.answer(writeRequest(context), 'execute')
  const answer = new FrameworkContext()
  readAnswer(body, answer, await loadRecords())
  return answer
}
const typed = (userID = 'asha', password = 'demo123', entityID = 'umbrix') =>
  new LoginData().with({ entityID, userID, password })
const login = (password?: string, userID = 'asha') =>
  ask('SECURITY_DO_LOGIN', { LOGIN_DATA: typed(userID, password) }, undefined, userID)
const setting = (key: string, value: string) =>
  server.db.write([sql`update fw_system_parameter set value = ${value} where key = ${key}`])

test('a login opens a session, without which nothing else is answered', async () => {
  const answer = await login()
  expect([answer.code, answer.output(User, 'USER')?.employeeID, answer.outputData.has('OFFLINE-HOME-PAGE')]).toEqual([
    '00000',
    'E1',
    true,
  ])
  const session = answer.header.sessionID
  expect((await ask('SECURITY_USER_DETAILS', {}, session)).code).toBe('00000')
  for (const [held, userId] of [[undefined], ['guessed'], [session, 'ravi']])
    expect((await ask('SECURITY_USER_DETAILS', {}, held, userId)).code, `${held} ${userId}`).toBe('SESSION_ENDED')
  for (const wrong of [typed('asha', 'demo124'), typed('asha', ''), typed('nobody'), typed('asha', 'demo123', 'other')])
    expect((await ask('SECURITY_DO_LOGIN', { LOGIN_DATA: wrong })).code).toBe('LOGIN_REFUSED')
  const stored = JSON.stringify([
    await server.db.rows(sql`select * from sec_user_security`),
    await server.db.rows(sql`select * from server_session`),
  ])
  expect(stored).not.toMatch(new RegExp(`demo123|${session}`))
})

test('whoever has left the firm is out at once, logged in or not', async () => {
  const session = (await login('demo123', 'ravi')).header.sessionID
  const leaves = (day: number | null) =>
    server.db.write([sql`update sec_user set enddate = ${day} where userid = 'ravi'`])
  await leaves(Date.now() - 1000)
  expect((await ask('SECURITY_USER_DETAILS', {}, session, 'ravi')).code).toBe('SESSION_ENDED')
  expect((await login('demo123', 'ravi')).code).toBe('LOGIN_REFUSED')
  await leaves(new Date().setHours(0, 0, 0, 0))
  expect((await login('demo123', 'ravi')).ok).toBe(true)
  await leaves(null)
})

test('guessing a password ends after some tries, for that user and for some minutes', async () => {
  for (let n = 0; n < 12; n++) expect((await login('old password', 'meera')).message).toContain('is wrong')
  const guesses = await Promise.all(Array.from({ length: 12 }, (_, n) => login(`guess${n}`, 'meera')))
  expect(guesses.filter(({ message }) => message.includes('too many'))).toHaveLength(3)
  expect([(await login('demo123', 'meera')).code, (await login('demo123', 'asha')).code]).toEqual(['99999', '00000'])
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 301_000 })
  expect((await login('demo123', 'meera')).code).toBe('00000')
  vi.useRealTimers()
})

test("a login opens on the page of the user's role", async () => {
  const pages = await Promise.all(
    ['asha', 'kiran'].map(async user => {
      const page = (await login('demo123', user)).output(SystemParameterData, 'OFFLINE-HOME-PAGE')
      return page?.value
    }),
  )
  expect(pages).toEqual(['OF001', 'OF601'])
})

test('nobody deletes rows or runs statements through what only a phone may ask of itself', async () => {
  const { sessionID } = (await login()).header
  const gone = { tablename: 'hr_employee', uniqueIdColumn: 'employeeCode', uniqueIdValue: 'E2' }
  for (const serviceId of ['SYNC_DELETE_DOWNLOAD_SERVICE', 'SYNC_DAOIMPL_CREATE_TABLE', 'MOBILE_SYNCHRONIZATION']) {
    const context = new FrameworkContext({ module: 'CALL_MANAGER', serviceId, userID: 'asha', sessionID })
    context
      .addInputData('CHECK_DB', new ReportData().with({ remotePagination: false }))
      .addOutputListData('SYNC_DELETE_LOG_LIST', [new SyncDeleteLog().with(gone)])
      .addOutputListData('MOBILE_SETUP_SCRIPTS', [new MobileSetupScript().with({ script: 'delete from hr_employee' })])
    expect((await server.answer(writeRequest(context), 'execute')).body).toContain("doesn't know")
  }
  expect(await server.db.value(sql`select count(*) from hr_employee`)).toBe(4)
})

test('a phone is registered at once or after its approval, and one at a time', async () => {
  const register = async (
    deviceId: string,
    service = 'USER_MOBILE_REGISTRATION_SERVICE',
    emailID = 'asha@umbrix.example',
  ) => {
    const device = new UserDevice().with({ deviceId })
    const answer = await ask(service, {
      LOGIN_DATA: typed(),
      USER_DETAIL: new User().with({ emailID }),
      DEVICE_DETAILS: device,
      NEW_DEVICE_DETAILS: device,
    })
    return answer.code
  }
  expect(await register('A', undefined, 'ravi@umbrix.example')).toBe('99999')
  await setting('DEVICE_AUTO_APPROVAL', 'false')
  expect([await register('A'), await register('A'), await register('B')]).toEqual(['M40001', 'M40006', 'M40004'])
  await setting('DEVICE_AUTO_APPROVAL', 'true')
  expect([await register('A'), await register('B')]).toEqual(['M40000', 'M40005'])
  expect([await register('B', 'CHANGE_USER_DEVICE_SERVICE'), await register('A')]).toEqual(['M40000', 'M40005'])
})

test("another app's release is no news for this one", async () => {
  const other = { id: 'other', appId: 'TRADE', appVersion: 41, status: 'Active' }
  await server.db.write([insert('fw_mobile_app_version', new MobileAppVersion().with(other))])
  const latest = async (appId: string) => {
    const data = { LOGIN_DATA: typed(), USER_APP_VERSION: new UserAppVersion().with({ appId }) }
    const answer = await ask('SECURITY_DO_LOGIN', data)
    return answer.output(MobileAppVersion, 'LATEST_MOBILE_APP_VERSION')?.appVersion
  }
  expect([await latest('SFA'), await latest('TRADE')]).toEqual([16, 41])
})

test('a changed or reset password replaces the old one and ends the sessions', async () => {
  const { sessionID } = (await login()).header
  const change = async (old: string, password: string) => {
    const security = new UserSecurity().with({ userID: 'asha', OldPassword: old, password })
    return (await ask('UPDATE_USER_SECURITY', { USER_SECURITY: security })).code
  }
  expect([await change('wrong', 'other99'), await change('demo123', 'short')]).toEqual(['LOGIN_REFUSED', '99999'])
  expect(await change('demo123', 'other99')).toBe('00000')
  expect([(await login()).code, (await ask('SECURITY_USER_DETAILS', {}, sessionID)).code]).toEqual([
    'LOGIN_REFUSED',
    'SESSION_ENDED',
  ])

  for (const emailID of ['ravi@umbrix.example', 'asha@umbrix.example'])
    await ask('RESET_PASSWORD', { USER: new User().with({ userID: 'asha', emailID }) })
  const mails = await server.db.rows(sql`select * from server_mail`)
  expect(mails.map(mail => mail.receiver)).toEqual(['asha@umbrix.example'])
  expect((await login('other99')).code, 'the old one until then').toBe('00000')
  const first = await login(String(mails[0]?.body).replace(/.* /, ''))
  expect([first.passwordChangeRequired, first.header.sessionID, first.outputData.has('USER_SECURITY')]).toEqual([
    true,
    undefined,
    true,
  ])
  expect((await login('other99')).code).toBe('LOGIN_REFUSED')
})

test('a server session that has ended is opened anew without asking the user, who may have left the firm', async () => {
  const loginRefused = vi.fn(async () => {})
  startClient({
    database: () => Promise.reject(new Error('not here')),
    services: new ServiceRegistry(),
    records: loadRecords,
    connectionType: () => 'wifi',
    busy: { show() {}, hide() {} },
    loginRefused,
  })
  const asked: string[] = []
  let lost = ''
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
    const { _header: header, _REQUEST_DATA: data } = JSON.parse(body)
    const { serviceId } = header
    asked.push(serviceId)
    if (serviceId === lost) throw new TypeError('Failed to fetch')
    const answer = JSON.parse((await server.answer(body, 'execute')).body)
    // Servers may bring back what they were sent, but for the password, and let only some versions in.
    if (serviceId === 'SECURITY_DO_LOGIN') {
      const typed = data.LOGIN_DATA._value
      typed._value = typed._value.filter((member: object) => !('password' in member))
      Object.assign(answer._REQUEST_DATA, data)
      if (!data.USER_APP_VERSION || header.dataSource !== 'RealTime') answer._header.returnStatus.returnCode = '99999'
    }
    return new Response(JSON.stringify(answer))
  })
  const header = { module: 'SECURITY', serviceId: 'SECURITY_DO_LOGIN', userID: 'ravi', dataSource: 'RealTime' }
  const login = new FrameworkContext(header).addInputData('USER_APP_VERSION', installedVersion('ravi'))
  await executeService(login.addInputData('LOGIN_DATA', typed('ravi')))
  const details = () => executeService(new FrameworkContext({ serviceId: 'SECURITY_USER_DETAILS', userID: 'ravi' }))
  await details()
  await server.db.write([sql`delete from server_session`])
  lost = 'SECURITY_DO_LOGIN'
  expect((await details()).code, 'nobody has refused anything').toBe('NO_SERVER_CONNECTION')
  lost = ''
  asked.length = 0
  for (const answer of await Promise.all([details(), details()]))
    expect([answer.code, answer.output(User, 'USER')?.employeeID]).toEqual(['00000', 'E2'])
  const twice = ['SECURITY_USER_DETAILS', 'SECURITY_USER_DETAILS']
  expect(asked, 'one login is enough').toEqual([...twice, 'SECURITY_DO_LOGIN', ...twice])
  expect(loginRefused).not.toHaveBeenCalled()
  await server.db.write([sql`update sec_user set status = 'Inactive' where userid = 'ravi'`])
  expect([(await details()).code, (await details()).code]).toEqual(['LOGIN_REFUSED', 'SESSION_ENDED'])
  expect(loginRefused).toHaveBeenCalledExactlyOnceWith(typed('ravi'), expect.stringContaining('log in again'))
  vi.unstubAllGlobals()
})
