import './slide-menu.css'
import { openLayer } from './back-button.ts'
import { MobileImage } from './image.ts'
import { type AnyWidget, Panel } from './panel.ts'
import { hearSwipes } from './swipes.ts'
import type { Release } from './widget.ts'

/** The side menu: one panel over every page. A tap beside it, a swipe to the left, Escape and back close it. */
export class SlideMenu {
  readonly #overlay = new Panel('menuOverlayContainer')
  readonly #menu = new Panel('menuContainer')
  #closed: Release | undefined
  #before: Element | null = null

  constructor() {
    this.#menu.el.tabIndex = -1
    this.#menu.el.role = 'dialog'
    this.#menu.el.ariaLabel = 'Menu'
    for (const panel of [this.#overlay, this.#menu]) {
      panel.hide()
      panel.on('keydown', event => {
        if (event.key === 'Escape') this.close()
      })
      hearSwipes(panel.el, step => {
        if (step === 1) this.close()
      })
    }
    this.#overlay.on('click', () => this.close())
    document.body.append(this.#overlay.el, this.#menu.el)
  }

  setSlideMenuContent(widget: AnyWidget): void {
    this.#menu.showOnly(widget)
  }

  open(): void {
    if (this.#closed) return
    this.#before = document.activeElement
    this.#overlay.show()
    this.#menu.show()
    this.#coverPage(true)
    this.#menu.el.focus()
    this.#closed = openLayer(() => this.close())
  }

  close(): void {
    if (!this.#closed) return
    this.#overlay.hide()
    this.#menu.hide()
    this.#coverPage(false)
    this.#closed()
    this.#closed = undefined
    if (this.#before instanceof HTMLElement) this.#before.focus()
  }

  /** Neither the Tab key nor a screen reader leaves the open menu. */
  #coverPage(covered: boolean): void {
    for (const page of document.querySelectorAll<HTMLElement>('.page-container')) page.inert = covered
  }
}

let only: SlideMenu | undefined

/** The client's one side menu, made on first use. */
export function slideMenu(): SlideMenu {
  only ??= new SlideMenu()
  return only
}

/** The icon at the left of a landing page's header. */
export const menuButton = (): MobileImage =>
  new MobileImage('resources/images/homeMenu.png', 'Menu', () => slideMenu().open())
