import { Decimal } from '../framework/decimal.ts'
import { type CurrencyType, currencySymbols } from './currency.ts'
import type { FieldOptions } from './field.ts'
import { TextFieldBase } from './text-field.ts'
import { element } from './widget.ts'

/** The shortest text of the number; a whole number ends in ".00". */
function amountText(amount: Decimal | number): string {
  const text = String(Decimal.from(amount))
  const shortest = text.includes('.') ? text.replace(/\.?0+$/, '') : text
  return shortest.includes('.') ? shortest : `${shortest}.00`
}

interface AmountOptions extends FieldOptions {
  currency?: CurrencyType | undefined
  /** The places that always show. */
  places?: number
}

/** An amount of money or a percentage. Zero counts as not entered. */
export class AmountField extends TextFieldBase<Decimal> {
  readonly #places: number | undefined

  constructor({ currency, places, ...options }: AmountOptions = {}) {
    const input = element('input')
    const symbol = currency && element('b', 'currency', currencySymbols[currency])
    super(input, symbol ? { ...options, icon: symbol, iconSide: 'LEFT' } : options)
    this.#places = places
    this.setFieldTextAlignment('right')
    this.takeNumbers('decimal')
    this.react('beforeinput', event => {
      if (event.inputType.startsWith('insertText') && /[^\d.-]/.test(event.data ?? '')) event.preventDefault()
    })
    this.onLeave(() => {
      if (!this.unreadable()) input.value = this.#text(this.getAmountValue())
    })
  }

  override getValue(): Decimal | null {
    return this.getAmountValue()
  }

  getAmountValue(): Decimal | null {
    const amount = Decimal.parse(this.getFieldInput().value)
    return amount?.sign ? amount : null
  }

  setAmountValue(amount: Decimal | number | null): void {
    if (amount !== null) this.setFieldWrong(false)
    this.getFieldInput().value = this.#text(amount)
  }

  override unreadable(): string {
    const { value } = this.getFieldInput()
    return value && !Decimal.parse(value) ? 'Please enter a number' : ''
  }

  #text(amount: Decimal | number | null): string {
    if (this.#places !== undefined) return String(Decimal.from(amount ?? 0).round(this.#places, 'half-even'))
    return amount === null ? '0.0' : amountText(amount)
  }
}

export class MobileAmountField extends AmountField {
  constructor(currency?: CurrencyType) {
    super({ currency, phone: true })
  }
}
