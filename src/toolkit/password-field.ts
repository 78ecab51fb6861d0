/*
 * Text fields whose input gets its password type before the base constructor takes it; one variant
 * presets the `phone` option.
 */
import type { FieldOptions } from './field.ts'
import { TextField } from './text-field.ts'
import { element } from './widget.ts'

export class PasswordField extends TextField {
  constructor(options: FieldOptions = {}) {
    const input = element('input')
    input.type = 'password'
    super(options, input)
  }
}

export class MobilePasswordField extends PasswordField {
  constructor() {
    super({ phone: true })
  }
}
