import './busy-indicator.css'
import { MobileButton } from './button.ts'
import { picture } from './icons.ts'
import { Popup } from './popup.ts'
import { element } from './widget.ts'

/** Lies over everything while something runs: takes the taps at once, but shows its wheel only when it takes long. */
export class BusyIndicator extends Popup {
  /** With the text of a button to give up the wait, which closes the popup, as Escape and the phone's back button do then. */
  constructor(giveUp = '') {
    super(false, 'busy')
    this.closable = Boolean(giveUp)
    const box = element('div', 'busy-box', picture('resources/images/loading.gif'))
    this.el.append(box)
    if (giveUp) {
      this.modal = true
      this.el.ariaLabel = 'Please wait'
      box.append(new MobileButton(giveUp, () => this.hidePopup()).asSecond().el)
    } else this.el.role = 'status'
  }
}
