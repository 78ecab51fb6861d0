import { worksOffline } from '../framework/client-manager.ts'
import { localDatabase } from '../framework/execute.ts'
import { forgetCalendars } from './calendars.ts'
import { refreshEmployee } from './employee.ts'
import { forgetKept } from './kept.ts'
import { refreshParameters } from './parameters.ts'

/** Settings, team and calendars anew, at the end of a login and of each download: screens read them while they build. */
export async function refreshShell(): Promise<void> {
  if (worksOffline()) forgetKept(await localDatabase())
  forgetCalendars()
  await Promise.all([refreshParameters(), refreshEmployee()])
}
