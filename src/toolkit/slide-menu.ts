import './slide-menu.css'
import { type AnyWidget, Panel } from './panel.ts'

/** The side menu: one panel over every page. */
export class SlideMenu {
  readonly #overlay = new Panel('menuOverlayContainer')
  readonly #menu = new Panel('menuContainer')

  constructor() {
    this.#overlay.on('click', () => this.close())
    this.close()
    document.body.append(this.#overlay.el, this.#menu.el)
  }

  setSlideMenuContent(widget: AnyWidget): void {
    this.#menu.clear()
    this.#menu.add(widget)
  }

  open(): void {
    this.#overlay.show()
    this.#menu.show()
  }

  close(): void {
    this.#overlay.hide()
    this.#menu.hide()
  }
}

let only: SlideMenu | undefined

/** The client's one side menu, made on first use. */
export function slideMenu(): SlideMenu {
  only ??= new SlideMenu()
  return only
}
