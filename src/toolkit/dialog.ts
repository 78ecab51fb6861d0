import './dialog.css'
import { MobileImage } from './image.ts'
import { Popup } from './popup.ts'
import { element } from './widget.ts'

/** A popup with a caption line. */
export class OverlayDialog extends Popup {
  protected readonly captionRow = element('div', 'dialog-caption')
  readonly #caption = element('h2')

  constructor(autoHide = false) {
    super(autoHide, 'dialog')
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
    this.captionRow.append(closeImage(this, 'closeImage_Dialog'))
  }
}

/** The picture that closes the popup. */
export function closeImage(popup: Popup, id: string): HTMLElement {
  const { el } = new MobileImage('close', 'Close', () => popup.hidePopup())
  el.id = id
  return el
}
