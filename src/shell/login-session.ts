import { User } from '../framework/records/security.ts'
import type { Employee, EmployeeRole } from '../records/people.ts'

export interface LoginSession {
  sessionEmployee: Employee | undefined
  sessionEmployeeCode: string
  sessionEmployeeRole: EmployeeRole | undefined
  sessionUserName: string
  sessionRoleCode: string
  sessionRoleTitle: string
  sessionUserId: string
  /** As the login has answered it. */
  sessionUser?: User
}

/** Who is logged in, for screens; services ask their context's `session`. */
export let loginSession: Readonly<LoginSession> = {
  sessionEmployee: undefined,
  sessionEmployeeCode: '',
  sessionEmployeeRole: undefined,
  sessionUserName: '',
  sessionRoleCode: '',
  sessionRoleTitle: '',
  sessionUserId: '',
}

export function setLoginSession(session: LoginSession): void {
  loginSession = session
}

/** Who is logged in, as requests name it. */
export function askingUser(): User {
  const { sessionEmployeeCode: employeeID, sessionUserName: firstName, sessionUserId: userID } = loginSession
  return new User().with({ employeeID, firstName, userID })
}
