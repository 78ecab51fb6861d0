import { Decimal } from '../framework/decimal.ts'
import { TextFieldBase } from './text-field.ts'
import { element } from './widget.ts'

/** An amount, a price or a percentage. It stays as it was typed: 85.5 isn't the same price as 85.50. */
export class DecimalField extends TextFieldBase<Decimal> {
  constructor(placeholder: string) {
    super(element('input'), { phone: true })
    const input = this.getFieldInput()
    input.autocomplete = 'off'
    input.ariaLabel = placeholder
    this.setFieldPlaceholder(placeholder)
    this.setFieldTextAlignment('right')
    this.takeNumbers('decimal')
    this.react('beforeinput', event => {
      if (event.inputType.startsWith('insert') && /[^\d.]/.test(event.data ?? '')) event.preventDefault()
    })
  }

  override getValue(): Decimal | null {
    return Decimal.parse(this.getFieldInput().value) ?? null
  }

  override unreadable(): string {
    return this.getFieldInput().value && !this.getValue() ? 'Please enter a number' : ''
  }
}

export class DiscountField extends DecimalField {
  constructor(placeholder: string) {
    super(placeholder)
    this.addFieldValidator(rate => (rate && rate.compare(100) > 0 ? ['A discount is at most 100 %.'] : []))
  }
}
