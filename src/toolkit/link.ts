import './link.css'
import { element, Widget } from './widget.ts'

/** A text that leads somewhere. */
export class Link extends Widget {
  constructor(text: string, tap?: () => void) {
    super(element('button', 'link', text))
    if (tap) this.on('click', tap)
  }
}
