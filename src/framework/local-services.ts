import { type FrameworkContext, LOGIN_REFUSED, type Session } from './context.ts'
import type { Database } from './database.ts'
import { toStartOfDay } from './dates.ts'
import { checkPassword } from './passwords.ts'
import type { BusinessData, RecordMaker } from './record.ts'
import { MobileAppVersion, UserDevice } from './records/device.ts'
import { SystemParameterData } from './records/foundation.ts'
import { MobileMenu } from './records/menu.ts'
import { LoginData, User, UserSecurity } from './records/security.ts'
import type { ServiceAreas } from './services.ts'
import { sql, validOn } from './sql.ts'
import { applyDeleteLog, querySyncLog } from './sync.ts'
import { synchronise } from './sync-run.ts'
import { is } from './text.ts'

/** The services that the framework itself answers, whatever the module; `records` loads the record classes. */
export const frameworkServices = (records: () => Promise<RecordMaker>): ServiceAreas => ({
  '': async () => ({
    async SECURITY_DO_LOGIN(context, db) {
      const login = context.input(LoginData, 'LOGIN_DATA')
      const user = await checkLogin(db, login?.userID, login?.password)
      if (user) await answerUser(context, db, user, await records())
      else context.refuse(await loginFault(db, login?.userID), LOGIN_REFUSED)
    },

    async SECURITY_USER_DETAILS(context, db) {
      const user = await findUser(db, context.header.userId)
      if (user) await answerUser(context, db, user, await records())
      else context.refuse('This user is not known here.')
    },

    CheckMobileAppVersion: answerVersion,

    async REGISTRATION_CHECK_DEVICE_STATUS(context, db) {
      const asked = context.input(UserDevice, 'DEVICE_DETAILS')
      const device = await db.first(
        UserDevice,
        sql`select * from fw_user_device where userid = ${context.header.userId} and deviceid = ${asked?.deviceId}`,
      )
      if (device) context.addOutputData('DEVICE_DETAILS', device)
      const state = !device ? 'unknown' : isApproved(device, new Date()) ? 'approved' : 'pending'
      context.refuse(...deviceAnswers[state])
    },

    async EMPLOYEE_RETRIEVE_SERVICE(context, db) {
      const make = await records()
      const employees = await db.select(() => made(make, 'Employee'), sql`select * from hr_employee order by firstname`)
      context.addOutputListData('QUERY_DATA_LIST', employees)
    },
  }),
})

/** Those that work on the phone's own tables, at nobody else's request. */
export const syncServices: ServiceAreas = {
  '': async () => ({
    async MOBILE_SYNCHRONIZATION(context) {
      const answer = await synchronise()
      for (const [key, value] of answer.outputData) context.addOutputData(key, value)
      context.returnStatus = answer.returnStatus
    },

    SYNC_DELETE_DOWNLOAD_SERVICE: applyDeleteLog,

    async USER_SYNC_LOG_DOWNLOAD_SERVICE(context, db) {
      const log = await querySyncLog(db)
      if (log) context.addOutputData('USER_SYNC_LOG_DATA', log)
    },
  }),
}

const made = (make: RecordMaker, name: string): BusinessData => make(`zentro.erp.hr.data.${name}`) as BusinessData

/** The answers of a device registration: its code and what the user reads. */
export const deviceAnswers = {
  approved: ['This phone is registered.', 'M40000'],
  submitted: ['New device Submitted for Approval!', 'M40001'],
  unknown: ['This phone is not registered.', 'M40002'],
  ended: ["This phone's registration has ended.", 'M40003'],
  pendingElsewhere: ['You already have a request on another phone.', 'M40004'],
  activeElsewhere: ['You are active on another phone.', 'M40005'],
  pending: ['The registration of this phone still waits for its approval.', 'M40006'],
} satisfies Record<string, [message: string, code: string]>

/** The approval begins with a day: a phone's clock may be some minutes behind the server's. */
export const isApproved = ({ approvalStatus, startDate, endDate }: UserDevice, now: Date): boolean =>
  is(approvalStatus, 'APPROVED') && !!startDate && !!endDate && toStartOfDay(startDate) < now && now < endDate

export const findUser = (db: Database, userId = ''): Promise<User | undefined> =>
  db.first(User, sql`select * from sec_user where userid = ${userId} collate nocase`)

/** Whether the firm still wants the user to work. A last day counts; a moment ends the work at once. */
export function mayWork({ status, endDate }: User): boolean {
  if (status === 'Inactive') return false
  const now = new Date()
  return !endDate || endDate >= (endDate.getTime() === toStartOfDay(endDate).getTime() ? toStartOfDay(now) : now)
}

/** The user, when the password is right and the user may work today. */
export async function checkLogin(db: Database, userId = '', password = ''): Promise<User | undefined> {
  const user = await findUser(db, userId)
  const security = await db.first(UserSecurity, sql`select * from sec_user_security where userid = ${user?.userID}`)
  return user && mayWork(user) && (await checkPassword(password, security?.password)) ? user : undefined
}

/** A phone that keeps nothing of the user's password can't tell whether it is right. */
async function loginFault(db: Database, userId = ''): Promise<string> {
  const kept = await db.value(sql`select password from sec_user_security where userid = ${userId} collate nocase`)
  return kept === null
    ? 'The server has to confirm your login first. Please connect to a network and try again.'
    : 'The user id or the password is wrong.'
}

/** Who the user is, for the services. */
export async function sessionOf(db: Database, user: User): Promise<Session> {
  const [role] = await db.rows(sql`
    select role.rolecode, role.rolename from hr_employee_role map join hr_role role on role.rolecode = map.roleid
    where map.employeeid = ${user.employeeID} and ${validOn('map', new Date())}`)
  return {
    userId: user.userID ?? '',
    employeeCode: user.employeeID ?? '',
    userName: [user.firstName, user.lastName].filter(Boolean).join(' '),
    roleCode: String(role?.rolecode ?? ''),
    roleId: String(role?.rolecode ?? ''),
    entityId: user.entityID ?? '',
  }
}

/** What a login answers of the user: the person, the role, the menu, the first screens and the latest version. */
export async function answerUser(
  context: FrameworkContext,
  db: Database,
  user: User,
  make: RecordMaker,
): Promise<void> {
  const { employeeID: code } = user
  const [employee] = await db.select(
    () => made(make, 'Employee'),
    sql`select * from hr_employee where employeecode = ${code}`,
  )
  const [role] = await db.select(
    () => made(make, 'EmployeeRole'),
    sql`select map.*, role.rolename from hr_employee_role map left join hr_role role on role.rolecode = map.roleid
      where map.employeeid = ${code} and ${validOn('map', new Date())}`,
  )
  context.addOutputData('USER', user)
  if (employee) context.addOutputData('EMPLOYEE_OUTPUT_DATA', employee)
  if (role) context.addOutputData('EMPLOYEE_ROLE_OUTPUT_DATA', role)
  const pages = ['MOBILE-HOME-PAGE', 'MOBILE-SYNC-PAGE', 'OFFLINE-HOME-PAGE']
  const landing = await db.select(
    SystemParameterData,
    sql`select * from fw_system_parameter where module = 'SECURITY' and key in (${pages})`,
  )
  for (const page of landing) context.addOutputData(page.key ?? '', page)
  const menus = await db.select(
    MobileMenu,
    sql`select * from fw_mobile_menu where roleid is null or roleid = ${String(role?.getPropertyValue('roleID'))}
      order by cast(displayorder as integer)`,
  )
  // Groups are for every role, their entries aren't.
  const leads = ({ menuID, parentID }: MobileMenu): boolean =>
    parentID !== undefined || menus.some(entry => entry.parentID === menuID)
  context.addOutputListData('MOBILE_MENUS', menus.filter(leads))
  await answerVersion(context, db)
}

export async function answerVersion(context: FrameworkContext, db: Database): Promise<void> {
  const latest = await db.first(
    MobileAppVersion,
    sql`select * from fw_mobile_app_version where ifnull(status, 'Active') = 'Active' order by appversion desc limit 1`,
  )
  if (latest) context.addOutputData('LATEST_MOBILE_APP_VERSION', latest)
}
