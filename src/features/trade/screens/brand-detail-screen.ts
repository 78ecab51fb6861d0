import { MoleculeData, type TherapyData } from '../../../records/brands.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { ColumnPanel, Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { openTradePlayer } from '../../detailing/index.ts'
import { OrderSection } from './brand-order-section.ts'
import { OrderPage } from './order-page.ts'
import { PobBrandScreen } from './pob-brand-screen.ts'
import type { TradeOrder } from './trade-order.ts'

/** Whether contents can be shown while an order is taken. */
export const hasDetailing = (): boolean => parameters.isOn('CALL_MANAGER', 'EDETAILING', 'ENABLE')

export async function readMolecules(therapy: TherapyData): Promise<MoleculeData[]> {
  const answer = await request('FMCG', 'LOAD_BRAND_DESCRIPTION_SERVICE', { BRAND_DETAILS: therapy }, { quiet: true })
  return answer.list(MoleculeData, 'QUERY_DATA_LIST')
}

/** The molecules of a therapy. An only one opens its brands at once. */
class BrandSectionPanel extends OrderSection {
  readonly #therapy: TherapyData
  #molecules: readonly MoleculeData[] = []

  constructor(order: TradeOrder, therapy: TherapyData) {
    super(order, therapy.therapyName ?? '', { therapy: therapy.therapyCode })
    this.#therapy = therapy
  }

  override async setSectionOpen(open: boolean): Promise<void> {
    const page = pageNavigator.currentPage
    if (open && !this.#molecules.length) this.#molecules = await readMolecules(this.#therapy)
    const [only, ...others] = this.#molecules
    if (!open || !only || others.length || hasDetailing()) return super.setSectionOpen(open)
    // The user may have left, or tapped twice.
    if (pageNavigator.currentPage === page) this.#openBrands(only)
  }

  protected override async load(): Promise<boolean> {
    const rows = this.#molecules.map(molecule => this.#row(molecule))
    this.setSectionBody(
      new Panel('molecules').add(...(rows.length ? rows : [new WidgetLabel('No brands', 'empty-list')])),
    )
    return rows.length > 0
  }

  #row(molecule: MoleculeData): Panel {
    const row = new FourCellRowPanel('button')
    row.setRowMiddleContent(rowTexts(molecule.moleculeName))
    row.on('click', () => this.#openBrands(molecule))
    const show = async (): Promise<void> =>
      await openTradePlayer(this.order.start.call, molecule, () => this.#openBrands(molecule))
    const player = new MobileImage('resources/images/EdetailingIcon1.png', `Show ${molecule.moleculeName}`, show)
    return new RowPanel('molecule-row').add(row, ...(hasDetailing() ? [player] : []))
  }

  #openBrands(molecule: MoleculeData): void {
    pageNavigator.openPage(new PobBrandScreen(this.order, molecule, this.#therapy.therapyCode))
  }
}

/** The whole range by therapies, from which an order is taken. */
export class BrandDetailScreen extends OrderPage {
  constructor(order: TradeOrder) {
    const { call, stockist, therapies } = order.start
    super(order, {
      pageId: 'BRAND_LIST',
      title: call.partyName ?? '',
      place: {},
      cancel: 'Do you really want to cancel the order?',
    })
    const sections = therapies.map(therapy => new BrandSectionPanel(order, therapy))
    this.setPageContent(
      new ColumnPanel().add(
        new WidgetLabel(`Stockist: ${stockist.stockistName}`, 'order-stockist'),
        new Panel().add(...sections),
      ),
    )
    if (sections.length === 1) sections[0]?.openSection()
  }
}
