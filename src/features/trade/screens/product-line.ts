import { LinePanel } from '../../../business/orders/line-panel.ts'
import { askOwnScheme } from '../../../business/orders/scheme-selection-popup.ts'
import type { ProductPriceMapExt } from '../../../records/prices.ts'
import { showAlert } from '../../../shell/alert.ts'
import { parameters } from '../../../shell/parameters.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { ColumnPanel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { addUp, computeLineValues, money, offerNote, plainNumber } from '../trade-lines.ts'
import { askOffer } from './scheme-offer-panel.ts'
import { type TradeOrder, type TradeProduct, titleOf } from './trade-order.ts'

const ownWords = {
  title: 'Own Schemes...',
  discount: 'Discount : ',
  free: 'Free : ',
  both: 'Please give any one discount or free count...',
}

const isOn = (name: string): boolean => parameters.isOn(name, 'IS_ENABLE', `${name}_IS_ENABLE`)

export interface ProductLineOptions {
  order: TradeOrder
  product: TradeProduct
  name: string
  /** Its colours and sizes that are entered here. */
  rows: readonly ProductPriceMapExt[]
  captions: readonly string[]
  hasPrices: boolean
  hasOwnOffers: boolean
}

/** A product, or one colour and size of it: prices, quantity, what that comes to, and the offers. */
export class ProductLine extends LinePanel {
  readonly #options: ProductLineOptions
  readonly #note = new WidgetLabel('', 'line-offer')
  readonly #offer = new MobileButton('Provide Offer').asSecond()
  readonly #noOffer = new MobileButton('Cancel Offer').asSecond()

  constructor(options: ProductLineOptions) {
    const { order, product, name, rows, captions, hasPrices, hasOwnOffers } = options
    const { price, taxRate } = product.terms
    const mrp = rows[0]?.mrp?.round(2, 'up')
    const prices = [`MRP ${mrp}`, `PTR ${money(price)}`, `Tax ${plainNumber(taxRate)}%`]
    super(
      name,
      [new ColumnPanel('line-prices').add(...(hasPrices ? prices.map(text => new WidgetLabel(text)) : []))],
      captions,
    )
    this.#options = options
    this.#offer.on('click', async () => {
      const picked = await askOffer(product)
      if (picked) product.pick(rows, picked)
    })
    this.#noOffer.on('click', () => product.pick(rows, undefined))
    const own = new MobileButton('Own Scheme', () => this.#askOwn()).asSecond()
    own.show(hasOwnOffers)
    const stock = new MobileImage('resources/images/icon/productInfo.png', `Check Available Stock of ${name}`, () => {
      const known = rows.map(row => row.getPropertyValue('availableQuantity')).filter(count => count !== undefined)
      const sum = known.reduce<number>((total, count) => total + Number(count), 0)
      showAlert(known.length ? `Available Stock : ${sum}` : 'The stock of this product is not known.')
    })
    const clear = new MobileImage('resources/images/delete.png', `Cancel Order of ${name}`, () =>
      this.clearQuantities(),
    )
    this.add(this.#note, new RowPanel('line-tools').add(this.#offer, this.#noOffer, own, stock, clear))
    this.own(order.watch(changed => changed === product && this.refresh()))
  }

  protected get ordered(): number {
    const { product, rows } = this.#options
    return rows.reduce((total, row) => total + product.line(row).quantity, 0)
  }

  protected clearQuantities(): void {
    const { product, rows } = this.#options
    for (const row of rows) if (product.line(row).quantity) product.order(row, 0)
    this.quantity.setTextFieldValue(null)
  }

  protected refresh(): void {
    const { product, rows } = this.#options
    const figures = addUp(product.figuresOf(rows))
    // Without a discount all pieces are rounded together, not colour by colour.
    const whole = figures.discounting ? figures : computeLineValues(product.terms, this.ordered)
    const cost = money(whole.value)
    const tax = money(whole.tax)
    this.showAmounts(this.ordered, [cost, tax, cost.plus(tax)])
    this.#note.text = offerNote(figures)
    const { canPick } = product.pricing
    const isPicked = rows.some(row => product.line(row).picked)
    this.#offer.show(canPick && !isPicked)
    this.#noOffer.show(canPick && isPicked)
  }

  async #askOwn(): Promise<void> {
    const { product, rows } = this.#options
    const { productCode, productName } = rows[0] ?? {}
    const answer = await askOwnScheme({ product: { productCode }, own: product.own }, undefined, ownWords)
    if (!answer) return
    const { own } = answer
    own?.with({ productCode, productName, discountRate: own.discountRate && money(own.discountRate) })
    if (!own) product.pick(rows, undefined)
    product.give(own)
    if (own && !this.ordered) showToast('Please enter total quantity...!!!', 2000)
  }
}

/** One colour and size of a product. */
export class TradeLinePanel extends ProductLine {
  constructor(order: TradeOrder, product: TradeProduct, row: ProductPriceMapExt) {
    super({
      order,
      product,
      rows: [row],
      name: titleOf(row),
      captions: ['Total Cost', 'Total tax', 'Tot. Amt'],
      hasPrices: isOn('ORDER_DISPLAY_MRP_TAX'),
      hasOwnOffers: isOn('ORDER_OWN_DISCOUNT_FREE'),
    })
    const known = product.line(row).quantity
    this.quantity.setTextFieldValue(known ? String(known) : null)
    this.quantity.on('input', () => product.order(row, this.quantity.getValue() ?? 0))
    this.refresh()
  }
}
