import { createHash, randomBytes } from 'node:crypto'
import type { Session } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import { sql, validOn } from '../src/framework/sql.ts'
import { findUser, mayWork } from '../src/framework/users.ts'

const days = 30
const hash = (token: string): string => createHash('sha256').update(token).digest('hex')

export const prepareSessions = (db: Database): Promise<unknown> =>
  db.write([
    sql`create table if not exists server_session(id text primary key, userid text, lastuse integer)`,
    sql`create table if not exists server_mailed_password(userid text primary key, password text, validto integer)`,
  ])

/** A new session; the server keeps only a hash of what the client gets. */
export async function openSession(db: Database, userId: string): Promise<string> {
  const token = randomBytes(24).toString('base64url')
  await db.write([sql`insert into server_session values(${hash(token)}, ${userId}, ${new Date()})`])
  return token
}

/** Who holds the session, as long as it has been used within the last days and the user may still work. */
export async function findSession(db: Database, token: string | undefined): Promise<Session | undefined> {
  if (!token) return undefined
  const now = Date.now()
  const id = hash(token)
  const userId = await db.value(
    sql`select userid from server_session where id = ${id} and lastuse > ${now - days * 86_400_000}`,
  )
  const user = userId && (await findUser(db, String(userId)))
  if (!user || !mayWork(user)) return undefined
  await db.write([sql`update server_session set lastuse = ${now} where id = ${id}`])
  const { userID = '', employeeID: employeeCode = '', entityID: entityId = '', firstName, lastName } = user
  const role = await db.value(
    sql`select roleid from hr_employee_role map where employeeid = ${employeeCode} and ${validOn('map', new Date())}
      order by startdate desc`,
  )
  const userName = [firstName, lastName].filter(Boolean).join(' ')
  return { userId: userID, employeeCode, userName, roleCode: String(role ?? ''), entityId }
}

/** After a change of the password every other device has to log in anew. */
export const endSessions = (db: Database, userId: string): Promise<unknown> =>
  db.write([sql`delete from server_session where userid = ${userId}`])
