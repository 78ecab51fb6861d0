import type { PageContainer } from './page.ts'
import { hearWindow } from './window-events.ts'

let page: PageContainer | undefined

/**
 * The page that is opening, until the user taps or types. A request that fails meanwhile was for what the page shows, and
 * the page itself offers to try again.
 */
export const openingPage = (): PageContainer | undefined => page

export function pageOpens(opened: PageContainer): void {
  page = opened
}

const forget = (): void => {
  page = undefined
}
for (const kind of ['pointerdown', 'keydown']) hearWindow(kind, forget, true)
