import { hearWindow } from './window-events.ts'

/** How long nobody can have read what has just appeared. */
const unread = 400
/** How far apart two quick taps of a thumb lie, in pixels. */
const thumb = 24

/** The last touch of the screen, and the one after which something else appeared there. */
let last: PointerEvent | undefined
let first: PointerEvent | undefined
let appeared = 0

/**
 * To be called when something else appears where the user has tapped: a second quick tap there was meant for what stood
 * there before, and does nothing.
 */
export function ignoreSecondTap(): void {
  first = last
  appeared = performance.now()
}

const hear = <K extends keyof WindowEventMap>(kind: K, run: (event: WindowEventMap[K]) => void): void =>
  hearWindow(kind, run, true)
hear('pointerdown', event => {
  last = event
})
// A "mousedown" that came through would move the focus.
for (const kind of ['mousedown', 'click'] as const)
  hear(kind, event => {
    if (!isSecondTap(event)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  })
// A key that is held down counts once.
hear('keydown', event => {
  if (event.repeat && event.key === 'Enter' && event.target instanceof HTMLButtonElement) event.preventDefault()
})

function isSecondTap({ detail, target }: MouseEvent): boolean {
  if (!first || !last || last.timeStamp > appeared + unread) return false
  // A mouse counts its clicks, fingers don't. Keys and the client's own code click without a touch.
  if (detail < (last.pointerType === 'mouse' ? 2 : 1)) return false
  const apart = Math.hypot(last.clientX - first.clientX, last.clientY - first.clientY)
  // Who goes back twice means it.
  return apart < thumb && !(target as Element).closest('.page-header > [aria-label=Back]')
}
