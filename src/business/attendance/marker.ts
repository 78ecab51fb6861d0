import { getLoggedInEmployee } from '../../shell/employee.ts'
import { loginSession } from '../../shell/login-session.ts'
import type { Marker } from './marking-rules.ts'

/** The user, as the rules for marking and claiming days know him. */
export const marker = (): Marker => ({
  roleCode: loginSession.sessionRoleCode,
  divisionId: getLoggedInEmployee().divisionID ?? '',
})
