import { LOGIN_REFUSED, NO_CONNECTIVITY, SESSION_ENDED, SUCCESS } from '../../framework/context.ts'

interface SyncOutcome {
  code: string
  installed: number
  latest?: number | undefined
  /** The phone had its data before this synchronisation. */
  databaseAvailable: boolean
  returnToLogin: boolean
}

/** What the user sees after a synchronisation. */
export function afterSync({ code, installed, latest, databaseAvailable, returnToLogin }: SyncOutcome) {
  if (code.toUpperCase() === NO_CONNECTIVITY) return 'no connection'
  if (['M40008', SESSION_ENDED, LOGIN_REFUSED].includes(code)) return 'message and login'
  if (latest !== undefined && installed < latest) return 'upgrade'
  if (code !== SUCCESS) return 'message'
  return databaseAvailable && !returnToLogin ? 'back' : 'login'
}
