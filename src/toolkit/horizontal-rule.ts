import './horizontal-rule.css'
import { element, Widget } from './widget.ts'

export class HorizontalRule extends Widget {
  constructor() {
    super(element('hr'))
  }
}
