import { ProductPriceMapExt } from '../../../records/prices.ts'
import type { ProductBundle } from '../../../records/products.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { CollapsiblePanel } from '../../../shell/widgets/collapsible-panel.ts'
import { EntryList } from '../../../shell/widgets/entry-list.ts'
import { SearchBox } from '../../../shell/widgets/search-box.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { addUp, offerNote, workOut } from '../trade-lines.ts'
import { TradeLinePanel } from './product-line.ts'
import { ProductMatrixPanel } from './product-matrix-panel.ts'
import { type Place, type TradeOrder, type TradeProduct, titleOf } from './trade-order.ts'

/** As many products as a phone shows at a glance. */
const shortList = 8

/** Products in rows; a long list can be searched by name, colour and size. */
class ProductList extends EntryList<ProductPriceMapExt, never> {
  constructor(products: readonly ProductPriceMapExt[], row: (product: ProductPriceMapExt) => AnyWidget) {
    super({ key: titleOf, text: titleOf, row, empty: 'No products' })
    this.el.classList.add('order-lines')
    this.showItems(products)
    const search = new SearchBox(typed => this.filterItems(typed), 'Search by name')
    search.show(products.length > shortList)
    this.insert(search, 0)
  }
}

const unpriced = (row: ProductPriceMapExt): AnyWidget =>
  new Panel('order-line').add(
    new WidgetLabel(titleOf(row), 'line-name'),
    new WidgetLabel('No price for this party', 'line-offer'),
  )

/** A line for each colour and size of the products. */
export class OrderLineListPanel extends ProductList {
  constructor(
    order: TradeOrder,
    priced: ReadonlyMap<string | undefined, TradeProduct>,
    variants: readonly ProductPriceMapExt[],
  ) {
    super(variants, row => {
      const product = priced.get(row.productCode)
      return product ? new TradeLinePanel(order, product, row) : unpriced(row)
    })
  }
}

/** Shows what was ordered within a place of the range beside its name, and what it holds once it is opened. */
export abstract class OrderSection extends CollapsiblePanel {
  protected readonly order: TradeOrder
  protected readonly place: Place
  #loaded = false

  constructor(order: TradeOrder, title: string, place: Place) {
    super()
    this.order = order
    this.place = place
    this.setSectionTitle(title)
    this.#count()
    this.own(order.watch(() => this.#count()))
  }

  /** Fills the body; false to try again when the section is opened the next time. */
  protected abstract load(): Promise<boolean>

  override async setSectionOpen(open: boolean): Promise<void> {
    super.setSectionOpen(open)
    if (!open || this.#loaded) return
    this.#loaded = true
    this.#loaded = await this.load()
  }

  #count(): void {
    this.countLabel.text = String(this.order.count(this.place) || '')
  }
}

/** One product of a brand, with its colours and sizes. */
export class ProductOrderRow extends OrderSection {
  readonly #row: ProductPriceMapExt
  readonly #product: TradeProduct
  /** How many of its colours and sizes are ordered, and what they earn. */
  readonly #earned = new WidgetLabel('', 'line-offer')

  constructor(order: TradeOrder, product: TradeProduct, row: ProductPriceMapExt) {
    super(order, titleOf(row), { product: row.productCode })
    this.#row = row
    this.#product = product
    if (row.schemeId) this.setSectionSchemeText('Scheme')
    this.setSectionSummaryWidget(this.#earned)
    this.#showEarned()
    this.own(order.watch(changed => changed === product && this.#showEarned()))
  }

  #showEarned(): void {
    const lines = this.#product.lines.filter(({ quantity }) => quantity > 0).length
    const ordered = lines && `${lines} ${lines === 1 ? 'line' : 'lines'}`
    // Each line can have an offer of its own.
    const offers = Map.groupBy(workOut(this.#product), ({ offer }) => offer)
    const notes = [...offers.values()].map(alike => offerNote(addUp(alike)))
    this.#earned.text = [ordered, ...notes].filter(Boolean).join(' · ')
  }

  protected override async load(): Promise<boolean> {
    const data = { PRODUCT_INPUT_DATA: this.#row, CALL_MANAGER_DETAILS: this.order.start.call }
    const answer = await request('FMCG', 'GET_COLOR_AND_SIZE_LIST', data, { quiet: true })
    const list = (key: string) => answer.list(ProductPriceMapExt, key)
    const rows = list('PRODUCT_VARIANT_LIST')
    const colors = list('COLOR_LIST').flatMap(({ color }) => color ?? [])
    const sizes = list('SIZE_LIST').flatMap(({ size }) => size ?? [])
    // A grid needs both; other products have a line for each kind.
    const inMatrix =
      parameters.isOn('FMCG_CALL_MANAGER', 'ORDER_SCREEN', 'MATRIX_REQUIRED') &&
      rows.every(({ color, size }) => color && size)
    this.setSectionBody(
      inMatrix
        ? new ProductMatrixPanel(this.order, this.#product, { colors, sizes, rows })
        : new OrderLineListPanel(this.order, new Map([[this.#row.productCode, this.#product]]), rows),
    )
    return answer.ok
  }
}

/** One brand, in which its products are ordered. */
export class BrandOrderSection extends OrderSection {
  readonly #brand: ProductBundle

  constructor(order: TradeOrder, brand: ProductBundle, within: Place) {
    super(order, brand.bundleName ?? '', { ...within, brand: brand.bundleCode })
    this.#brand = brand
  }

  protected override async load(): Promise<boolean> {
    const { order } = this
    const data = { BRAND_BASED_PRODUCT_INPUT: this.#brand, CALL_MANAGER_DETAILS: order.start.call }
    const answer = await request('FMCG', 'BRAND_BASED_PRODUCT_LIST_LOAD_SERVICE', data, { quiet: true })
    const products = answer.list(ProductPriceMapExt, 'QUERY_DATA_LIST')
    const priced = new Map<string | undefined, TradeProduct>()
    await Promise.all(
      products.map(async row => {
        const product = await order.product(row, { ...this.place, product: row.productCode })
        if (product) priced.set(row.productCode, product)
      }),
    )
    const variants = answer.list(ProductPriceMapExt, 'PRODUCT_VARIANT_LIST')
    const kinds = Map.groupBy(variants, ({ productCode }) => productCode)
    this.setSectionBody(
      parameters.isOn('PURCHASE_ORDER', 'PRODUCT_LIST_REQUIRED', 'SELECTION_MODE')
        ? new OrderLineListPanel(order, priced, variants)
        : new ProductList(products, row => {
            const product = priced.get(row.productCode)
            const [only, ...others] = kinds.get(row.productCode) ?? []
            if (!product || !only) return unpriced(row)
            // What comes in one kind has nothing to choose from.
            return others.length ? new ProductOrderRow(order, product, row) : new TradeLinePanel(order, product, only)
          }),
    )
    return answer.ok
  }
}
