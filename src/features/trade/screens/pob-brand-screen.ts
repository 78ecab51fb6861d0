import type { MoleculeData } from '../../../records/brands.ts'
import { ProductBundle } from '../../../records/products.ts'
import { request } from '../../../shell/request.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { BrandOrderSection } from './brand-order-section.ts'
import { OrderPage } from './order-page.ts'
import type { Place, TradeOrder } from './trade-order.ts'

/** The brands of one molecule. Where the range has no other, the order begins and ends here. */
export class PobBrandScreen extends OrderPage {
  readonly #brands = new Panel('order-brands')

  constructor(order: TradeOrder, molecule: MoleculeData, therapy: string | undefined, isAlone = false) {
    const within = { therapy, molecule: molecule.moleculeCode }
    super(order, {
      pageId: 'POB_BRAND_LIST',
      title: molecule.moleculeName ?? '',
      place: within,
      cancel: isAlone ? 'Do You want to cancel the order ?' : undefined,
    })
    this.setPageContent(this.#brands)
    this.#load(molecule, within)
  }

  async #load(molecule: MoleculeData, within: Place): Promise<void> {
    const answer = await request('FMCG', 'LOAD_BRAND_LIST_SERVICE', { BRAND_DESC_DETAILS: molecule }, { quiet: true })
    const brands = answer.list(ProductBundle, 'QUERY_DATA_LIST')
    const sections = brands.map(brand => new BrandOrderSection(this.order, brand, within))
    this.#brands.showOnly(...(sections.length ? sections : [new WidgetLabel('No brands', 'empty-list')]))
    if (sections.length === 1) sections[0]?.openSection()
  }
}
