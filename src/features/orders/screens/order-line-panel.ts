import type { InvoiceGenerationData } from '../../../records/sales-orders.ts'
import { showAlert } from '../../../shell/alert.ts'
import { MobileIntegerField } from '../../../toolkit/integer-field.ts'
import { IconButton } from '../../../toolkit/page.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { element } from '../../../toolkit/widget.ts'
import { type Entry, figures, is, unitPrice } from '../order-lines.ts'
import { DecimalField } from './decimal-field.ts'
import { showProductInfo } from './product-info-popup.ts'
import { askOwnScheme } from './scheme-selection-popup.ts'

export interface OrderLineOptions {
  /** The party's own users, and some of the firm's, take prices as they are. */
  fixedPrice: boolean
  /** What can be given free; without a choice it is the line's own product. */
  freeProducts?: readonly InvoiceGenerationData[] | undefined
}

const captions = ['Value', 'Discount', 'Tax', 'Total'] as const

/** The note beside the quantity: what the user gives, or the goods that a scheme gives. */
function schemeText({ own }: Entry, free: number): string {
  return is(own?.subSchemeType, 'ownSchemeType1') ? `${own?.discountRate}%` : free ? `${free}F` : ''
}

/** One product of an order: its price, its quantity and what they come to. `changed` gets the line after each key. */
export class OrderLinePanel extends Panel {
  readonly #price = new DecimalField('Price.')
  readonly #quantity = new MobileIntegerField()
  readonly #scheme = new WidgetLabel('', 'line-scheme')
  readonly #amounts = captions.map(() => element('b'))
  readonly #changed: (entry: Entry) => void
  #entry: Entry

  constructor(entry: Entry, { fixedPrice, freeProducts }: OrderLineOptions, changed: (entry: Entry) => void) {
    super('order-line')
    this.#entry = entry
    this.#changed = changed
    const { row } = entry
    const name = row.productName ?? ''
    const tool = (icon: string, label: string, tap: () => void): IconButton =>
      new IconButton(`resources/images/icon/${icon}.png`, `${label} ${name}`, tap)
    this.#price.setFieldEnabled(!fixedPrice)
    this.#price.on('input', () => this.#change({ price: this.#price.getValue() ?? undefined }))
    this.#price.on('blur', () => {
      if (!this.#price.getValue()) this.#fill()
    })
    const input = this.#quantity.getFieldInput()
    this.#quantity.setFieldPlaceholder('Qty')
    input.setAttribute('min', '0')
    input.ariaLabel = `Quantity ${name}`
    this.#quantity.on('input', () => this.#change({ quantity: this.#quantity.getValue() ?? 0 }))
    this.add(
      new RowPanel('line-head').add(
        new WidgetLabel(name, 'line-name'),
        tool('productInfo', 'About', () => showProductInfo(row)),
        tool('taxPercentage', 'Schemes of', async () => {
          if (!this.#entry.quantity) return void showAlert('Please Enter Valid Quantity.')
          const chosen = await askOwnScheme(this.#entry, freeProducts)
          if (chosen) this.#change({ own: chosen.own })
        }),
        tool('clear', 'Clear', () => {
          this.#change({ quantity: 0, price: undefined, own: undefined })
          this.#fill()
        }),
      ),
      new RowPanel('line-entry').add(this.#price, this.#scheme, this.#quantity),
    )
    const cells = captions.map((caption, i) => element('span', '', caption, this.#amounts[i] ?? ''))
    this.el.append(element('div', 'line-figures', ...cells))
    this.#fill()
    this.#draw()
  }

  #change(values: Partial<Entry>): void {
    this.#entry = { ...this.#entry, ...values }
    this.#draw()
    this.#changed(this.#entry)
  }

  #fill(): void {
    const { row, price = unitPrice(row), quantity } = this.#entry
    this.#price.setTextFieldValue(price ? String(price) : null)
    this.#quantity.setTextFieldValue(quantity ? String(quantity) : null)
  }

  #draw(): void {
    const { value, discount, tax, total, free } = figures(this.#entry)
    this.#scheme.text = schemeText(this.#entry, free)
    this.el.classList.toggle('ordered', this.#entry.quantity > 0)
    for (const [i, amount] of [value, discount, tax, total].entries()) this.#amounts[i]?.replaceChildren(String(amount))
  }
}
