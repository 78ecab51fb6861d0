import './button.css'
import type { OneOf } from './enumerations.ts'
import { FieldWidget } from './field.ts'
import { picture } from './icons.ts'
import { keepFocus } from './keep-focus.ts'
import { element, newWidgetId } from './widget.ts'

/** A button with a text and, when an address is given, an image beside it. */
export class ButtonBase extends FieldWidget {
  declare readonly el: HTMLButtonElement
  readonly #text = element('span')
  readonly #inner: HTMLElement | undefined

  constructor(text = '', image = '', side: OneOf<'ImageAlignment'> = 'LEFT') {
    super(element('button', 'movra_vko_button'))
    if (image) {
      this.#inner = element('span', 'button-content', picture(image), this.#text)
      this.#inner.dataset.image = side.toLowerCase()
      this.el.append(this.#inner)
      this.#nameParts(newWidgetId())
    } else {
      this.el.append(this.#text)
      this.el.id = newWidgetId()
    }
    this.setButtonText(text)
  }

  getButtonText(): string {
    return this.#text.textContent ?? ''
  }

  setButtonText(text: string): void {
    this.#text.textContent = text
  }

  setButtonEnabled(enabled: boolean): void {
    if (!enabled) keepFocus(this.el)
    this.el.disabled = !enabled
    this.fire(enabled ? 'EnableEvent' : 'DisableEvent', undefined)
  }

  set enabled(enabled: boolean) {
    this.setButtonEnabled(enabled)
  }

  /** For what stands beside the main thing to do. */
  asSecond(): this {
    this.el.classList.add('second')
    return this
  }

  setButtonWidth(width: string): void {
    this.el.style.width = width
  }

  setButtonHeight(height: string): void {
    this.el.style.height = height
  }

  setButtonSize(width: string, height: string): void {
    this.setButtonWidth(width)
    this.setButtonHeight(height)
  }

  setButtonElementIds(id: string): void {
    this.el.id = id
    this.#nameParts(id)
  }

  /** Changes the image of a button that was built with one. */
  setButtonImage(address: string): void {
    const before = this.#inner?.firstElementChild
    const image = picture(address)
    if (before) image.id = before.id
    before?.replaceWith(image)
  }

  /** Puts an arrow at the end of the button, which opens its context menu. */
  showMenuIcon(): void {
    const arrow = element('span', '', picture('drop-down'))
    arrow.id = 'movra-vko-menu-icon'
    this.el.append(arrow)
    this.react('click', event => {
      if (arrow.contains(event.target as Node)) this.showFieldPopup()
    })
  }

  #nameParts(id: string): void {
    if (!this.#inner?.firstElementChild) return
    this.#inner.id = `${id}_divElement`
    this.#inner.firstElementChild.id = `${id}_imageElement`
    this.#text.id = `${id}_labelElement`
  }
}

export class Button extends ButtonBase {
  constructor(text = '', tap?: () => void) {
    super(text)
    if (tap) this.on('click', tap)
  }
}

export class MobileButton extends Button {}

export class MobileImageButton extends ButtonBase {
  constructor(icon: string, text: string, side: OneOf<'ImageAlignment'> = 'LEFT') {
    super(text, icon, side)
  }
}
