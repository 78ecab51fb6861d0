import './dialog.css'
import { picture } from './icons.ts'
import { Popup } from './popup.ts'
import { element } from './widget.ts'

/** A popup with a caption line. */
export class OverlayDialog extends Popup {
  protected readonly captionRow = element('header', 'dialog-caption')
  readonly #caption = element('h2')

  constructor(autoHide = false) {
    super('dialog', autoHide)
    this.modal = true
    this.captionRow.append(this.#caption)
    this.el.append(this.captionRow)
  }

  setPopupCaption(text: string): void {
    this.#caption.textContent = text
    this.el.setAttribute('aria-label', text)
  }
}

/** A captioned dialog with a close image. */
export class DialogPanel extends OverlayDialog {
  constructor() {
    super()
    this.el.classList.add('dialog-default')
    const close = closeButton('closeImage_Dialog')
    close.addEventListener('click', () => this.hidePopup())
    this.captionRow.append(close)
  }
}

export function closeButton(id: string): HTMLButtonElement {
  const close = element('button', 'icon-button', picture('close'))
  close.type = 'button'
  close.id = id
  close.setAttribute('aria-label', 'Close')
  return close
}
