import './spinner.css'
import { MobileImage } from './image.ts'
import { Panel } from './panel.ts'
import { element } from './widget.ts'

/**
 * A text between two arrows, such as the month and year of a calendar. Its owner hears the arrows, and the `change` of
 * a number that can be typed.
 */
export class SpinnerField extends Panel {
  readonly previous: MobileImage
  readonly next: MobileImage
  readonly #text: HTMLOutputElement | HTMLInputElement

  constructor(layout: 'LEFT_RIGHT' | 'UP_DOWN' = 'LEFT_RIGHT', typed = false) {
    super('spinner-field')
    this.#text = element(typed ? 'input' : 'output')
    if (typed) this.#text.setAttribute('type', 'number')
    this.el.dataset.layout = layout
    const isRow = layout === 'LEFT_RIGHT'
    this.previous = new MobileImage(isRow ? 'spinner-left' : 'spinner-down', 'Previous')
    this.next = new MobileImage(isRow ? 'spinner-right' : 'spinner-up', 'Next')
    this.add(this.previous, this.next)
    this.previous.el.after(this.#text)
  }

  get text(): string {
    return this.#text.value
  }

  set text(text: string) {
    this.#text.value = text
  }

  /** What the text is, such as "Year". */
  set label(label: string) {
    this.#text.ariaLabel = label
    this.previous.label = `Previous ${label.toLowerCase()}`
    this.next.label = `Next ${label.toLowerCase()}`
  }
}
