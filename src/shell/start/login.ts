import { getAppId, getAppVersion, getCommunicationMode } from '../../framework/client-manager.ts'
import { type FrameworkContext, REFUSED } from '../../framework/context.ts'
import { executeService, localDatabase } from '../../framework/execute.ts'
import { hashPassword } from '../../framework/passwords.ts'
import { UserAppVersion } from '../../framework/records/device.ts'
import type { LoginData } from '../../framework/records/security.ts'
import { sql } from '../../framework/sql.ts'
import { checkLocalDatabase } from '../../framework/sync.ts'
import { phone } from '../phone.ts'
import { keepDevicePassword } from './device-registration.ts'
import { newSecurityContext } from './security-context.ts'

/** Whether the phone can answer by itself: it works offline and has its data. */
export const hasLocalDatabase = async (): Promise<boolean> =>
  getCommunicationMode() === 'OFFLINE-ONLINE' && checkLocalDatabase(await localDatabase())

const ask = (login: LoginData, remote: boolean): Promise<FrameworkContext> => {
  const version = { userId: login.userID, appId: getAppId(), appVersion: getAppVersion() }
  const context = newSecurityContext(login, 'DO_LOGIN', 'SECURITY_DO_LOGIN')
  return executeService(context.addInputData('USER_APP_VERSION', new UserAppVersion().with(version)), { remote })
}

/** Logs in on the phone's own database, when it has one, and otherwise on the server. */
export async function sendDeviceLoginRequest(login: LoginData, databaseAvailable: boolean): Promise<FrameworkContext> {
  if (!databaseAvailable) return loginOnServer(login)
  const answer = await ask(login, false)
  if (answer.code !== REFUSED || phone.connection.type === 'none') return answer
  // The password may have been changed or reset since the phone last heard of it.
  const online = await loginOnServer(login)
  if (!online.ok) return answer
  if (online.passwordChangeRequired) return online
  const again = await ask(login, false)
  if (!again.ok) again.refuse('This phone holds the data of another user.')
  return again
}

/** What the phone keeps of the password, it keeps once the server has accepted it. */
export async function loginOnServer(login: LoginData): Promise<FrameworkContext> {
  const answer = await ask(login, true)
  if (!answer.ok || answer.passwordChangeRequired) return answer
  await keepDevicePassword(login)
  if (await hasLocalDatabase()) {
    const hash = await hashPassword(login.password ?? '')
    const db = await localDatabase()
    await db.write([sql`update sec_user_security set password = ${hash} where userid = ${login.userID} collate nocase`])
  }
  return answer
}
