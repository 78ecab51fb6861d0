import { benefitText, offerText } from '../../../business/orders/scheme-selection-popup.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { ItemMaster } from '../../../records/inventory.ts'
import { ProductPriceMapExt } from '../../../records/prices.ts'
import { ProductBundle } from '../../../records/products.ts'
import { ProductSubSchemes } from '../../../records/schemes.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { openedSection, section } from '../../../shell/widgets/collapsible-panel.ts'
import { hinted } from '../../../shell/widgets/hinted.ts'
import { asking } from '../../../shell/widgets/questions.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { MobileComboField } from '../../../toolkit/combo-field.ts'
import { DiscountField } from '../../../toolkit/decimal-field.ts'
import { MobileIntegerField } from '../../../toolkit/integer-field.ts'
import { ColumnPanel, Panel, RowPanel } from '../../../toolkit/panel.ts'
import { MobileTextArea } from '../../../toolkit/text-area.ts'
import { madeByHand } from '../trade-lines.ts'
import type { TradeProduct } from './trade-order.ts'

/** A scheme with all its slabs; a tap picks it. */
function schemeRow(slabs: readonly ProductSubSchemes[], pick: () => void): FourCellRowPanel {
  const row = new FourCellRowPanel('button')
  const terms = slabs.map(slab => `${offerText(slab)} ${benefitText(slab)}`)
  row.setRowMiddleContent(rowTexts(slabs[0]?.schemeName, terms.join('\n')))
  row.on('click', pick)
  return row
}

/** An offer that isn't among the schemes. */
class OtherOffer extends ColumnPanel {
  readonly #type = new MobileComboField<ListValue>('description')
  readonly #discount = new DiscountField('Enter discount rate..')
  readonly #brand = new MobileComboField<ProductBundle>('bundleName')
  readonly #product = new MobileComboField<ProductPriceMapExt>('productName')
  readonly #item = new MobileComboField<ItemMaster>('itemName')
  readonly #free = new MobileIntegerField()
  #hasBrands = false
  #hasItems = false

  constructor(types: readonly ListValue[], done: (offer: ProductSubSchemes) => void) {
    super('other-offer')
    hinted(this.#type, 'Select offer type...', 'Offer Type')
    this.#type.setComboListData(types)
    this.#type.on('value', () => this.#showFields())
    hinted(this.#discount, 'Enter discount rate..', 'Discount')
    hinted(this.#brand, 'Select brand..', 'Brand')
    this.#brand.on('value', brand => this.#readProducts(brand))
    hinted(this.#product, 'Select product...', 'Product')
    hinted(this.#item, 'Select item...', 'Select Item')
    hinted(this.#free, 'Free count')
    for (const field of [this.#discount, this.#free]) field.setFieldTextAlignment('left')
    this.#free.getFieldInput().setAttribute('min', '0')
    const description = hinted(new MobileTextArea(), 'Enter description...', 'Description')
    const ok = new MobileButton('Provide Offer', () => {
      const fault = this.#fault()
      if (fault) showToast(fault, 2000)
      else done(this.#read())
    })
    this.add(this.#type, this.#discount, this.#brand, this.#product, this.#item, this.#free, description, ok)
    this.#showFields()
  }

  get #code(): string {
    return this.#type.getComboValue()?.code ?? ''
  }

  /** Firms write the codes in capitals, too. */
  get #kind(): string {
    return this.#code.toLowerCase()
  }

  #showFields(): void {
    const kind = this.#kind
    this.#discount.show(kind === 'schemetype1')
    this.#free.show(/^schemetype[234]$/.test(kind))
    for (const field of [this.#brand, this.#product]) field.show(kind === 'schemetype3')
    this.#item.show(kind === 'schemetype4')
    if (kind === 'schemetype3' && !this.#hasBrands) this.#readBrands()
    if (kind === 'schemetype4' && !this.#hasItems) this.#readItems()
  }

  async #readBrands(): Promise<void> {
    const answer = await request('FMCG', 'LOAD_BRAND_LIST_SERVICE')
    this.#hasBrands = answer.ok
    this.#brand.setComboListData(answer.list(ProductBundle, 'QUERY_DATA_LIST'))
  }

  async #readProducts(brand: ProductBundle | null): Promise<void> {
    this.#product.clearComboList()
    if (!brand) return
    const data = { PRODUCT_LIST_INPUTDATA: getLoggedInEmployee(), BRAND_BASED_PRODUCT_INPUT: brand }
    const answer = await request('FMCG', 'LOAD_PRODUCT_PRICE_LIST_SERVICE', data)
    if (this.#brand.getComboValue() !== brand) return
    this.#product.setComboListData(answer.list(ProductPriceMapExt, 'BRAND_BASED_PRODUCT_LIST'))
  }

  async #readItems(): Promise<void> {
    const answer = await request('FMCG', 'SAMPLES_INPUT_RETRIVE_SERVICE')
    this.#hasItems = answer.ok
    this.#item.setComboListData(answer.list(ItemMaster, 'QUERY_DATA_LIST'))
  }

  #fault(): string | undefined {
    switch (this.#kind) {
      case '':
        return 'Please select scheme type'
      case 'schemetype1':
        return this.#discount.fault || (this.#discount.getValue()?.sign ? undefined : 'Please enter discount value')
      case 'schemetype2':
        return this.#free.getValue() === null ? 'Please enter free count' : undefined
      case 'schemetype3':
        return this.#product.getComboValue() ? undefined : 'Please select Product'
      case 'schemetype4':
        return this.#item.getComboValue() ? undefined : 'Please select Sample/item'
      default:
        return undefined
    }
  }

  #read(): ProductSubSchemes {
    const code = this.#code
    const kind = this.#kind
    const offer = new ProductSubSchemes().with({ id: madeByHand, subSchemeType: code })
    if (kind === 'schemetype1') return offer.with({ discountRate: this.#discount.getValue() ?? undefined })
    offer.with({ freeItemType: code, freeCount: this.#free.getValue() ?? undefined })
    if (kind === 'schemetype3') {
      const { productCode, productName } = this.#product.getComboValue() ?? {}
      offer.with({ productCode, productName })
    }
    if (kind === 'schemetype4') {
      const { itemCode: productCode, itemName: productName } = this.#item.getComboValue() ?? {}
      offer.with({ productCode, productName })
    }
    return offer
  }
}

/** Lets the user pick a scheme of the product, or make another offer. Undefined when the user closes the panel. */
export const askOffer = ({ terms, pricing }: TradeProduct): Promise<ProductSubSchemes | undefined> =>
  asking('Schemes...', (dialog, answer) => {
    dialog.el.classList.add('order-dialog')
    const schemes = [...Map.groupBy(terms.slabs, ({ schemeId }) => schemeId).values()]
    const rows = schemes.map(slabs => schemeRow(slabs, () => slabs[0] && answer(slabs[0])))
    const close = new MobileButton('Close', () => dialog.hidePopup()).asSecond()
    dialog.add(
      ...(rows.length ? [openedSection('Available Schemes...', new Panel().add(...rows))] : []),
      ...(pricing.offerTypes.length
        ? [section('Others...', new OtherOffer(pricing.offerTypes, answer), !rows.length)]
        : []),
      new RowPanel('dialog-buttons').add(close),
    )
  })
