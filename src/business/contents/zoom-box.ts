import './zoom-box.css'
import { element, Widget } from '../../toolkit/widget.ts'

const largest = 5

/**
 * Two fingers, or a mouse wheel, enlarge what it holds; one finger then moves it about. The value-change event tells the
 * scale. At 1 all of a picture is seen, or the whole width of a text, and swipes pass through.
 */
export class ZoomBox extends Widget<number> {
  readonly #content: HTMLElement
  #scale = 1

  constructor(content: HTMLElement) {
    super(element('div', 'zoom-box', content))
    this.#content = content
    let from: { apart: number; scale: number } | undefined
    this.react('touchstart', event => {
      from = event.touches.length === 2 ? { apart: span(event).apart, scale: this.#scale } : undefined
      if (from) event.preventDefault()
    })
    this.react('touchmove', event => {
      if (!from || event.touches.length !== 2) return
      event.preventDefault()
      const { apart, x, y } = span(event)
      this.zoomTo((from.scale * apart) / from.apart, x, y)
    })
    this.react('wheel', event => {
      const { deltaX, deltaY, ctrlKey } = event
      const scrolls = !(content instanceof HTMLImageElement) && !ctrlKey
      if (scrolls || Math.abs(deltaX) > Math.abs(deltaY)) return
      event.preventDefault()
      this.zoomTo(this.#scale * Math.exp(-deltaY / 400), event.clientX, event.clientY)
    })
  }

  get scale(): number {
    return this.#scale
  }

  /** What lies at that place of the window stays there. */
  zoomTo(wanted: number, x = innerWidth / 2, y = innerHeight / 2): void {
    const scale = Math.min(Math.max(wanted, 1), largest)
    if (scale === this.#scale) return
    const before = this.#content.getBoundingClientRect()
    this.#scale = scale
    this.el.style.setProperty('--scale', String(scale))
    this.el.classList.toggle('zoomed', scale > 1)
    const after = this.#content.getBoundingClientRect()
    this.el.scrollLeft += after.left - x + ((x - before.left) / before.width) * after.width
    this.el.scrollTop += after.top - y + ((y - before.top) / before.height) * after.height
    this.fire('value', scale)
  }
}

/** How far two fingers are apart, and the point between them. */
function span({ touches: [a, b] }: TouchEvent): { apart: number; x: number; y: number } {
  if (!a || !b) return { apart: 1, x: 0, y: 0 }
  return {
    apart: Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY) || 1,
    x: (a.clientX + b.clientX) / 2,
    y: (a.clientY + b.clientY) / 2,
  }
}
