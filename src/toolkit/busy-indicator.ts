import './busy-indicator.css'
import { picture } from './icons.ts'
import { Popup } from './popup.ts'
import { element } from './widget.ts'

/** Lies over everything while something runs: takes the taps at once, but shows its wheel only when it takes long. */
export class BusyIndicator extends Popup {
  constructor() {
    super(false, 'busy')
    this.closable = false
    this.el.role = 'status'
    this.el.append(element('div', 'busy-box', picture('resources/images/loading.gif')))
  }
}
