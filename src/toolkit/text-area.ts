import './text-area.css'
import type { FieldOptions } from './field.ts'
import { TextField } from './text-field.ts'
import { element } from './widget.ts'

/** Several lines of text. */
export class TextArea extends TextField {
  constructor(options: FieldOptions = {}) {
    super(options, element('textarea', 'movra_vko_textarea_input_div'))
    this.box.classList.add('movra_vko_textarea_input_div')
  }
}

export class MobileTextArea extends TextArea {
  constructor() {
    super({ phone: true })
  }
}
