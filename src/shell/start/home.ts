import { UserDevice } from '../../framework/records/device.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import type { PageContainer } from '../../toolkit/page.ts'
import { createScreenForMenu, prepareScreen } from '../features.ts'
import { runLocalQuery, runLocalStore } from '../local-store.ts'
import { phone } from '../phone.ts'
import { stopLocationTracking } from '../tracking.ts'

/** Makes a new screen of the id the page that everything returns to; false for an id that no feature offers. */
export async function showHome(id: string): Promise<boolean> {
  const page = await createScreenForMenu(id)
  if (!page) return false
  pageNavigator.setHomePage(page)
  pageNavigator.showHomePage()
  return true
}

const lastHome = 'first-screen'

/** The first screen after a login. */
export function showFirst(id: string): Promise<boolean> {
  phone.store.set(lastHome, id)
  return showHome(id)
}

/** While the user types the password, the phone gets ready what the last login led to. */
export async function prepareFirst(): Promise<void> {
  const id = await phone.store.get(lastHome)
  if (id) prepareScreen(id)
}

/** Nobody's ways are recorded until the next login. */
export function showLogin(): Promise<boolean> {
  stopLocationTracking()
  return showHome('LOGIN')
}

/** Until somebody logs in, the client no longer does it by itself when it starts. */
export async function logOut(): Promise<void> {
  const device = await runLocalQuery('REGISTRATION', UserDevice)
  if (device) await runLocalStore('REGISTRATION', device.with({ isLoggedIn: false }))
  await showLogin()
}

/** Back to where the page was opened from; the first page of all leads to a new login. */
export function leave(page: PageContainer): void {
  if (page === pageNavigator.homePage) logOut()
  else pageNavigator.goBack()
}
