import type { PageContainer } from './page.ts'

let page: PageContainer | undefined
let listening = false

/** The page that opens. Until the user does something, what is asked for is what the page shows. */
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
