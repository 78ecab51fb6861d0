import './spinner.css'
import { picture } from './icons.ts'
import { Panel } from './panel.ts'
import { Popup } from './popup.ts'
import { element, Widget } from './widget.ts'

/**
 * A text between two arrows, such as the month and year of a calendar. Its owner hears the arrows, and the `change` of
 * a number that can be typed.
 */
export class SpinnerField extends Panel {
  readonly previous = arrow('Previous')
  readonly next = arrow('Next')
  readonly #text: HTMLOutputElement | HTMLInputElement

  constructor(layout: 'LEFT_RIGHT' | 'UP_DOWN' = 'LEFT_RIGHT', typed = false) {
    super('spinner-field')
    this.#text = element(typed ? 'input' : 'output')
    if (typed) this.#text.setAttribute('type', 'number')
    this.el.dataset.layout = layout
    const sides = layout === 'LEFT_RIGHT' ? ['spinner-left', 'spinner-right'] : ['spinner-down', 'spinner-up']
    this.previous.el.append(picture(sides[0] as string))
    this.next.el.append(picture(sides[1] as string))
    this.add(this.previous, this.next)
    this.previous.el.after(this.#text)
  }

  get text(): string {
    return this.#text.value
  }

  set text(text: string) {
    this.#text.value = text
  }

  setTextSize(width: string, fontSize: string): void {
    this.#text.style.width = width
    this.#text.style.fontSize = fontSize
  }
}

function arrow(label: string): Widget {
  const button = element('button', 'icon-button')
  button.type = 'button'
  button.setAttribute('aria-label', label)
  return new Widget(button)
}

/** Lies over everything while something runs: takes the taps at once, but shows its wheel only when it takes long. */
export class BusyIndicator extends Popup {
  readonly #text = element('p')

  constructor(text = '') {
    super('busy')
    this.closable = false
    this.el.role = 'status'
    this.el.append(element('div', 'busy-box', picture('resources/images/loading.gif'), this.#text))
    this.text = text
  }

  /** How far the work has come. */
  set text(text: string) {
    this.#text.textContent = text
  }
}
