import './link.css'
import { element, Widget } from './widget.ts'

/** A text that leads somewhere. */
export class Link extends Widget {
  constructor(text: string, tap?: () => void) {
    const el = element('button', 'link', text)
    el.type = 'button'
    super(el)
    if (tap) this.on('click', tap)
  }
}
