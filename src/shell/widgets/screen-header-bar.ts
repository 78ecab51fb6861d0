import { type AnyWidget, Panel } from '../../toolkit/panel.ts'
import { element } from '../../toolkit/widget.ts'

/** A header with icons at both ends, a title and a widget in the middle; goes into a page by `setPageHeader`. */
export class ScreenHeaderBar extends Panel {
  readonly #left = element('div', 'page-toolbar')
  readonly #title = element('h1', 'page-title')
  readonly #center = element('div', 'header-center')
  readonly #right = element('div', 'page-toolbar')

  constructor(className = '') {
    super(`page-header ${className}`.trim())
    this.el.append(this.#left, this.#title, this.#center, this.#right)
  }

  setHeaderTitleText(text: string): void {
    this.#title.textContent = text
  }

  setHeaderTitleWidget(label: AnyWidget): void {
    this.showInto(this.#title, label)
  }

  /** Stands together with the title. */
  setHeaderCenterWidget(widget: AnyWidget): void {
    this.showInto(this.#center, widget)
    this.#center.prepend(this.#title)
  }

  addHeaderLeftWidget(widget: AnyWidget): void {
    this.addInto(this.#left, widget)
  }

  addHeaderRightWidget(widget: AnyWidget): void {
    this.addInto(this.#right, widget)
  }
}
