import { pageNavigator } from '../../toolkit/navigator.ts'
import type { PageContainer } from '../../toolkit/page.ts'
import { createScreenForMenu } from '../features.ts'
import { stopLocationTracking } from '../tracking.ts'

/** Makes a new screen of the id the page that everything returns to; false for an id that no feature offers. */
export async function showHome(id: string): Promise<boolean> {
  const page = await createScreenForMenu(id)
  if (!page) return false
  pageNavigator.setHomePage(page)
  pageNavigator.showHomePage()
  return true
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
