import type { PageContainer } from './page.ts'

let page: PageContainer | undefined
let listening = false

/**
 * The page that is opening, until the user taps or types. A request that fails meanwhile was for what the page shows, and
 * the page itself offers to try again.
 */
export const openingPage = (): PageContainer | undefined => page

export function pageOpens(opened: PageContainer): void {
  page = opened
  if (listening) return
  listening = true
  for (const kind of ['pointerdown', 'keydown'])
    addEventListener(
      kind,
      () => {
        page = undefined
      },
      true,
    )
}
