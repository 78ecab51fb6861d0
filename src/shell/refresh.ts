import { worksOffline } from '../framework/client-manager.ts'
import { localDatabase } from '../framework/execute.ts'
import { forgetCached } from './cache.ts'
import { refreshEmployee } from './employee.ts'
import { refreshParameters } from './parameters.ts'

const forgotten: (() => void)[] = []

/** `forget` drops what was read from the database and kept; it runs after each login and download. */
export const onRefresh = (forget: () => void): void => void forgotten.push(forget)

/** Settings, team and calendars anew, at the end of a login and of each download: screens read them while they build. */
export async function refreshShell(): Promise<void> {
  if (worksOffline()) forgetCached(await localDatabase())
  for (const forget of forgotten) forget()
  await Promise.all([refreshParameters(), refreshEmployee()])
}
