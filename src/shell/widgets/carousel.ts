import './carousel.css'
import { type AnyWidget, Panel } from '../../toolkit/panel.ts'
import { element } from '../../toolkit/widget.ts'

/** Pages side by side that follow the finger. The value-change event tells the index of the page now on show. */
export class CarouselPanel extends Panel<number> {
  readonly #pages = new Panel('carousel-pages')
  readonly #indicator = element('div', 'carousel-indicator')
  #current = 0
  #looping = false
  /** It scrolls to a page that was asked for: those on the way there aren't told. */
  #isTravelling = false
  #rest = 0

  constructor() {
    super('carousel')
    this.add(this.#pages).el.append(this.#indicator)
    // Keys scroll only what can have the focus.
    this.#pages.el.tabIndex = 0
    // Not every web view tells the end of a scroll.
    this.#pages.on('scroll', () => {
      const follow = (): void => {
        const { scrollLeft, clientWidth } = this.#pages.el
        if (clientWidth) this.#turnTo(Math.round(scrollLeft / clientWidth))
      }
      if (!this.#isTravelling) follow()
      clearTimeout(this.#rest)
      this.#rest = window.setTimeout(() => {
        this.#isTravelling = false
        follow()
      }, 80)
    })
    // The page on show stays when the phone is turned.
    let width = 0
    const size = new ResizeObserver(() => {
      if (width === this.#pages.el.clientWidth) return
      width = this.#pages.el.clientWidth
      this.#scroll('instant')
    })
    size.observe(this.#pages.el)
    this.own(() => size.disconnect())
  }

  /** From 0. */
  get currentPage(): number {
    return this.#current
  }

  addCarouselPage(widget: AnyWidget): void {
    this.#pages.add(widget)
    this.#indicator.append(element('i'))
    this.#mark()
  }

  showCarouselPage(index: number): void {
    const { length } = this.#pages.children
    if (!length) return
    const target = this.#looping ? (index + length) % length : Math.min(Math.max(index, 0), length - 1)
    clearTimeout(this.#rest)
    this.#isTravelling = target !== this.#current
    this.#turnTo(target)
    this.#scroll('smooth')
  }

  clearCarousel(): void {
    this.#pages.clear()
    this.#indicator.replaceChildren()
    this.#current = 0
    // Else pages that are added at once would stand at the old place.
    this.#pages.el.scrollLeft = 0
  }

  /** Whether `showCarouselPage` goes on with the first page after the last. */
  setCarouselLooping(looping: boolean): void {
    this.#looping = looping
  }

  #turnTo(index: number): void {
    if (index === this.#current) return
    this.#current = index
    this.#mark()
    this.fire('value', index)
  }

  #scroll(behavior: ScrollBehavior): void {
    const { el } = this.#pages
    el.scrollTo({ left: this.#current * el.clientWidth, behavior })
  }

  #mark(): void {
    for (const [i, dot] of [...this.#indicator.children].entries()) dot.classList.toggle('current', i === this.#current)
  }
}
