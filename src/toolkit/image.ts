import './image.css'
import { picture } from './icons.ts'
import { keepFocus } from './keep-focus.ts'
import { element, Widget } from './widget.ts'

/** A built-in picture or a photo; `label` says what it shows to those who can't see it. */
export class FormImage extends Widget {
  #address = ''

  constructor(address = '', label = '', el: HTMLElement = element('span', 'form-image')) {
    super(el)
    this.address = address
    this.label = label
  }

  get address(): string {
    return this.#address
  }

  set address(address: string) {
    this.#address = address
    this.el.replaceChildren(...(address ? [picture(address)] : []))
  }

  set label(label: string) {
    this.el.title = label
    this.el.ariaLabel = label || null
    // A button has a role of its own.
    if (!(this.el instanceof HTMLButtonElement)) this.el.role = label ? 'img' : null
  }
}

/** A picture that can be tapped; `label` says what the tap does. */
export class MobileImage extends FormImage {
  declare readonly el: HTMLButtonElement

  constructor(address = '', label = '', tap?: () => void) {
    super(address, label, element('button', 'icon-button'))
    if (tap) this.on('click', tap)
  }

  set enabled(enabled: boolean) {
    if (!enabled) keepFocus(this.el)
    this.el.disabled = !enabled
  }
}
