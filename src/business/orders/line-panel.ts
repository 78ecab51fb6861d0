import './orders.css'
import type { MobileImage } from '../../toolkit/image.ts'
import { MobileIntegerField } from '../../toolkit/integer-field.ts'
import { type AnyWidget, Panel, RowPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { element } from '../../toolkit/widget.ts'

/** One product of an order: its quantity under the thumb, and below, once there is one, what it comes to. */
export class LinePanel extends Panel {
  protected readonly quantity = new MobileIntegerField()
  readonly #amounts: readonly HTMLElement[]

  /** `lead` stands before the quantity, `captions` over the amounts. */
  constructor(
    name: string,
    lead: readonly AnyWidget[],
    captions: readonly string[],
    tools: readonly MobileImage[] = [],
  ) {
    super('order-line')
    const input = this.quantity.getFieldInput()
    this.quantity.setFieldPlaceholder('Qty')
    input.setAttribute('min', '0')
    input.ariaLabel = `Quantity ${name}`
    this.add(
      new RowPanel('line-head').add(new WidgetLabel(name, 'line-name'), ...tools),
      new RowPanel('line-entry').add(...lead, this.quantity),
    )
    this.#amounts = captions.map(() => element('b'))
    const cells = captions.map((caption, i) => element('span', '', caption, this.#amounts[i] ?? ''))
    this.el.append(element('div', 'line-figures', ...cells))
  }

  protected showAmounts(quantity: number, amounts: readonly unknown[]): void {
    this.el.classList.toggle('ordered', quantity > 0)
    for (const [i, amount] of amounts.entries()) this.#amounts[i]?.replaceChildren(String(amount))
  }
}
