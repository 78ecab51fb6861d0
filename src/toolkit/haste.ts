import './haste.css'
import { element } from './widget.ts'

/** How long nobody can have read what has just appeared. */
const haste = 400

let shield: HTMLElement | undefined
let finger: PointerEvent | undefined
let ending = 0

function start(): HTMLElement {
  const show = (event: PointerEvent): void => {
    finger = event
  }
  addEventListener('pointerdown', show, true)
  const once = (event: KeyboardEvent): void => {
    if (event.repeat && event.key === 'Enter' && event.target instanceof HTMLButtonElement) event.preventDefault()
  }
  addEventListener('keydown', once, true)
  const started = element('div', 'haste')
  // A tap that outlasts it would else do what lies below, and any would take the focus away.
  for (const kind of ['touchend', 'mousedown']) started.addEventListener(kind, event => event.preventDefault())
  return started
}

/**
 * Something else stands where the user has tapped. A second tap of the same haste was meant for what stood there before:
 * for a moment that place can't be tapped. Only who goes back twice means it. A key that is held down counts once.
 */
export function appears(within: HTMLElement = document.body): void {
  shield ??= start()
  shield.remove()
  if (!finger) return
  const { clientX: x, clientY: y } = finger
  if (document.elementFromPoint(x, y)?.closest('.page-header > [aria-label=Back]')) return
  shield.style.translate = `${x}px ${y}px`
  within.append(shield)
  clearTimeout(ending)
  ending = window.setTimeout(() => shield?.remove(), haste)
}
