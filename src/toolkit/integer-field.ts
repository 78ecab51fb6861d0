import type { FieldOptions } from './field.ts'
import { TextFieldBase } from './text-field.ts'
import { element } from './widget.ts'

const longest = 9

/** A whole number of at most nine characters; none below nothing once its input has a `min`. */
export class IntegerField extends TextFieldBase<number> {
  constructor(options: FieldOptions = {}, type = 'text') {
    const input = element('input')
    input.type = type
    input.maxLength = longest
    super(input, options)
    this.takeNumbers('numeric')
    this.react('beforeinput', event => {
      if (this.#refuses(event)) event.preventDefault()
    })
  }

  override getValue(): number | null {
    return this.getIntegerFieldValue()
  }

  getIntegerFieldValue(): number | null {
    const text = this.getTextFieldText() ?? ''
    return /^[+-]?\d+$/.test(text) ? Number(text) : null
  }

  override unreadable(): string {
    const { value, validity } = this.getFieldInput()
    return (value || validity.badInput) && this.getValue() === null ? 'Please enter a whole number' : ''
  }

  #refuses({ inputType, data }: InputEvent): boolean {
    if (inputType === 'insertFromPaste' || inputType === 'insertFromDrop') return true
    if (!data) return false
    const input = this.getFieldInput()
    const signed = !input.hasAttribute('min')
    if (data === '-') {
      // An input of type number gives no text for a minus sign alone.
      if (!signed || input.value.includes('-') || input.validity.badInput) return true
      input.value = ''
      return false
    }
    // Inputs of type number have no greatest length of their own.
    const replaced = getSelection()?.toString().length ?? 0
    return !(signed ? /^-?\d+$/ : /^\d+$/).test(data) || input.value.length - replaced + data.length > longest
  }
}

export class MobileIntegerField extends IntegerField {
  constructor(label = '') {
    super({ label, phone: true }, 'number')
    this.setFieldTextAlignment('right')
  }
}
