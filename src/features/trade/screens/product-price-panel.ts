import './product-price-panel.css'
import '../../../shell/widgets/rows.css'
import { newIconImage } from '../../../shell/widgets/widget-factory.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'

/** A product with its maximum price, the price to the retailer, and from when to when they hold. */
export class ProductPriceInfoPanel extends Panel {
  readonly #name = new WidgetLabel('', 'row-title')
  readonly #maximum = new WidgetLabel()
  readonly #retailer = new WidgetLabel()
  readonly #validity = new WidgetLabel()

  constructor() {
    super('list-row product-price')
    const part = (icon: string, ...texts: WidgetLabel[]): Panel =>
      new Panel('price-part').add(newIconImage(`resources/images/${icon}.png`, '20px', '20px'), ...texts)
    this.add(
      this.#name,
      part('mrpIcon', new WidgetLabel('MRP'), this.#maximum),
      part('ptrIcon', new WidgetLabel('PTR'), this.#retailer),
      part('calendar1', this.#validity),
    )
  }

  setProductPriceName(name: string): void {
    this.#name.text = name
  }

  setProductPriceValues(maximum: string, retailer: string): void {
    this.#maximum.text = maximum
    this.#retailer.text = retailer
  }

  setProductPriceValidity(dates: string): void {
    this.#validity.text = dates
  }
}
