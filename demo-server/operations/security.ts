import { createHash, randomBytes } from 'node:crypto'
import { FrameworkContext, LOGIN_REFUSED } from '../../src/framework/context.ts'
import type { Database } from '../../src/framework/database.ts'
import { toStartOfDay } from '../../src/framework/dates.ts'
import { deviceAnswers, isApproved } from '../../src/framework/devices.ts'
import { newRecordIdText } from '../../src/framework/ids.ts'
import { checkPassword, hashPassword, isStrongPassword } from '../../src/framework/passwords.ts'
import { insert } from '../../src/framework/record-sql.ts'
import { UserDevice } from '../../src/framework/records/device.ts'
import { SystemParameterData } from '../../src/framework/records/foundation.ts'
import { LoginData, User, UserSecurity } from '../../src/framework/records/security.ts'
import type { Services } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'
import { answerUser, checkLogin, findUser } from '../../src/framework/users.ts'
import { loadRecords } from '../../src/records/index.ts'
import { takeOverVisits } from '../../src/shell/take-over.ts'
import { firm } from '../data/people.ts'
import { keepMail } from '../mail.ts'
import { isOwnSetting } from '../role-settings.ts'
import { endSessions, findSession, openSession } from '../sessions.ts'

const day = 86_400_000
const year = 365 * day

/**
 * When each user's wrong passwords came, by their hashes. After too many, no other is tried for some minutes: nobody gets
 * far by guessing, and a phone that repeats an old password is no guesser.
 */
const wrong = new Map<string, Map<string, number>>()
const most = 10
const pause = 5 * 60_000

/** The user, when the password is right; otherwise the request is refused, with the fault's own words. */
async function authenticate(
  context: FrameworkContext,
  db: Database,
  { userID, password }: { userID?: string | undefined; password?: string | undefined },
  fault: string,
): Promise<User | undefined> {
  const id = (await findUser(db, userID))?.userID ?? ''
  const now = Date.now()
  const hash = createHash('sha256').update(`${password}`).digest('hex')
  const recent = new Map([...(wrong.get(id) ?? [])].filter(([, time]) => time > now - pause))
  if (recent.size >= most && !recent.has(hash)) {
    context.refuse('There were too many wrong passwords. Please try again in some minutes.')
    return undefined
  }
  // Counted before it is checked: guesses may come all at once.
  if (id) wrong.set(id, recent.set(hash, now))
  const user = (await checkLogin(db, id, password)) ?? (await takeMailed(db, id, password))
  if (user) wrong.delete(id)
  else context.refuse(fault, LOGIN_REFUSED)
  return user
}

async function login(context: FrameworkContext, db: Database): Promise<User | undefined> {
  const asked = context.input(LoginData, 'LOGIN_DATA') ?? new LoginData()
  context.inputData.delete('LOGIN_DATA')
  const fault = 'The user id or the password is wrong.'
  if (asked.entityID === firm) return authenticate(context, db, asked, fault)
  context.refuse(fault, LOGIN_REFUSED)
  return undefined
}

/** A first password, or one that was reset, has to be exchanged before anything else. */
async function mustChangePassword(context: FrameworkContext, db: Database, user: User): Promise<boolean> {
  const security = await db.first(UserSecurity, sql`select * from sec_user_security where userid = ${user.userID}`)
  if (!security || !['New', 'Reset'].includes(security.status ?? '')) return false
  security.password = undefined
  context.addOutputData('USER', user).addOutputData('USER_SECURITY', security)
  context.passwordChangeRequired = true
  return true
}

const devicesOf = (db: Database, userId?: string): Promise<UserDevice[]> =>
  db.select(UserDevice, sql`select * from fw_user_device where userid = ${userId}`)

/** Registers the phone for the user, at once or when somebody has approved it, as the firm's setting says. */
async function register(context: FrameworkContext, db: Database, user: User, asked: UserDevice): Promise<void> {
  const deviceId = asked.deviceId ?? newRecordIdText()
  const now = new Date()
  const known = (await devicesOf(db, user.userID)).find(d => d.deviceId === deviceId)
  const device =
    known ?? new UserDevice().with({ id: newRecordIdText(), userId: user.userID, deviceId, createdOn: now })
  const { deviceModel, deviceOS, deviceOSVersion, gcmId } = asked
  device.with({ deviceModel, deviceOS, deviceOSVersion, gcmId, verifiedBy: user.emailID, lastUseDate: now })
  const automatic = await db.value(
    sql`select value from fw_system_parameter where module = 'SECURITY' and key = 'DEVICE_AUTO_APPROVAL'`,
  )
  if (automatic === 'true' && device.approvalStatus !== 'REJECTED')
    device.with({
      approvalStatus: 'APPROVED',
      startDate: toStartOfDay(now),
      endDate: new Date(now.getTime() + year),
    })
  device.approvalStatus ??= 'PENDING'
  await db.write([insert('fw_user_device', device)])
  context.addOutputData('DEVICE_DETAILS', device)
  if (isApproved(device, now)) context.end(...deviceAnswers.approved)
  else if (device.approvalStatus !== 'PENDING') context.end(...deviceAnswers.ended)
  else context.end(...(known ? deviceAnswers.pending : deviceAnswers.submitted))
}

/** Operations that a client may ask for before it has a session; each checks a password or an address itself. */
export const open: Services = {
  async SECURITY_DO_LOGIN(context, db) {
    const user = await login(context, db)
    if (!user || (await mustChangePassword(context, db, user))) return
    context.header.sessionID = await openSession(db, user.userID ?? '')
    // Who works online has no phone that does it.
    const session = await findSession(db, context.header.sessionID)
    if (session) await takeOverVisits(Object.assign(new FrameworkContext(), { session }), db)
    await answerUser(context, db, user, await loadRecords())
    const pages = sql`select * from fw_system_parameter where key like '%-HOME-PAGE' and ${isOwnSetting(user.employeeID)}`
    for (const page of await db.select(SystemParameterData, pages)) context.addOutputData(page.key ?? '', page)
  },

  async USER_MOBILE_REGISTRATION_SERVICE(context, db) {
    const user = await login(context, db)
    if (!user) return
    if (context.input(User, 'USER_DETAIL')?.emailID?.toLowerCase() !== user.emailID?.toLowerCase())
      return context.refuse('This is not the e-mail address of the user.')
    if (await mustChangePassword(context, db, user)) return
    const device = context.input(UserDevice, 'DEVICE_DETAILS') ?? new UserDevice()
    const now = new Date()
    const others = (await devicesOf(db, user.userID)).filter(d => d.deviceId !== device.deviceId)
    const active = others.find(d => isApproved(d, now))
    const pending = others.find(d => d.approvalStatus === 'PENDING')
    if (active) {
      context.addOutputData('OLD_DEVICE_DETAILS', active)
      context.end(...deviceAnswers.activeElsewhere)
    } else if (pending) {
      context.addOutputData('PENDING_DEVICE_DETAILS', pending)
      context.end(...deviceAnswers.pendingElsewhere)
    } else await register(context, db, user, device)
  },

  /** Moves the registration from the user's other phones to this one. */
  async CHANGE_USER_DEVICE_SERVICE(context, db) {
    const user = await login(context, db)
    const device = context.input(UserDevice, 'NEW_DEVICE_DETAILS')
    if (!user) return
    if (!device) return context.refuse('The request names no phone.')
    await db.write([
      sql`delete from fw_user_device where userid = ${user.userID} and deviceid is not ${device.deviceId}`,
    ])
    await register(context, db, user, device)
  },

  async UPDATE_USER_SECURITY(context, db) {
    const asked = context.input(UserSecurity, 'USER_SECURITY')
    const { userID, OldPassword: old, password = '' } = asked ?? {}
    context.inputData.clear()
    const user = await authenticate(context, db, { userID, password: old }, 'The old password is wrong.')
    if (!user) return
    if (!isStrongPassword(password) || password === old) return context.refuse('The new password is too simple.')
    await storeSecurity(db, { userID: user.userID, password: await hashPassword(password), status: 'Active' })
    await endSessions(db, user.userID ?? '')
  },

  /** Sends a new first password by mail; the answer doesn't tell whether the user exists. */
  async RESET_PASSWORD(context, db) {
    const asked = context.input(User, 'USER')
    const user = await findUser(db, asked?.userID)
    if (!user?.emailID || user.emailID.toLowerCase() !== asked?.emailID?.toLowerCase()) return
    const password = `a1${randomBytes(6).toString('hex')}`
    const mail = { receiver: user.emailID, subject: 'Your new password', body: `Your new password: ${password}` }
    await db.write([
      sql`insert or replace into server_mailed_password
        values(${user.userID}, ${await hashPassword(password)}, ${Date.now() + day})`,
      ...keepMail(mail),
    ])
  },
}

/**
 * A password that was mailed takes the place of the old one when it is first used: anybody may have asked for it, and must
 * not lock the user out.
 */
async function takeMailed(db: Database, userID: string, password = ''): Promise<User | undefined> {
  const mailed = await db.value(
    sql`select password from server_mailed_password where userid = ${userID} and validto > ${Date.now()}`,
  )
  if (!(await checkPassword(password, String(mailed ?? '')))) return undefined
  await storeSecurity(db, { userID, password: String(mailed), status: 'Reset' })
  await endSessions(db, userID)
  return checkLogin(db, userID, password)
}

function storeSecurity(
  db: Database,
  { userID, password, status }: Pick<UserSecurity, 'userID' | 'password' | 'status'>,
): Promise<unknown> {
  const now = new Date()
  return db.write([
    sql`update sec_user_security set password = ${password}, status = ${status}, lastchangedate = ${now},
      lastmodifiedon = ${now} where userid = ${userID}`,
    sql`update sec_user set status = ${status}, lastmodifiedon = ${now} where userid = ${userID}`,
    sql`delete from server_mailed_password where userid = ${userID}`,
  ])
}
