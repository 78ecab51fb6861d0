import { pageNavigator } from '../../toolkit/navigator.ts'
import type { PageContainer } from '../../toolkit/page.ts'
import { createScreenForMenu, prepareScreen } from '../features.ts'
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

/** Back to where the page was opened from; the first page of all leads to a new login. */
export function leave(page: PageContainer): void {
  if (page === pageNavigator.homePage) showLogin()
  else pageNavigator.goBack()
}
