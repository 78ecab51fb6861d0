import type { StockistMasterDataExt } from '../../../records/stockists.ts'
import { PartyCardPanel } from '../../../shell/widgets/party-card.ts'
import { rowTexts } from '../../../shell/widgets/rows.ts'
import { TickPage } from '../../../shell/widgets/tick-page.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { ColumnPanel, Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'

/** The stockists that supply a wholesaler, as cards, and the way to choose them. Tells when the choice has changed. */
export class DistributorPanel extends ColumnPanel {
  readonly #cards = new Panel('distributor-cards')
  readonly #why = new WidgetLabel('', 'field-error')
  #offered: readonly StockistMasterDataExt[] = []
  #codes: readonly string[] = []

  constructor(viewOnly: boolean) {
    super()
    const choose = new MobileImage('resources/images/touchHandIcon.png', 'Select Distributor', () => this.#choose())
    choose.show(!viewOnly)
    const label = new WidgetLabel('Select Distributor* :', 'form-label')
    this.add(new RowPanel('distributor-choice').add(label, choose), this.#cards, this.#why)
    this.#show()
  }

  get codes(): readonly string[] {
    return this.#codes
  }

  /** May be set before the stockists are known. */
  set codes(codes) {
    this.#codes = codes.filter(Boolean)
    this.#show()
  }

  get chosen(): StockistMasterDataExt[] {
    return this.#offered.filter(({ stockistCode = '' }) => this.#codes.includes(stockistCode))
  }

  /** Those of the territory; `chosen` ones are offered even when they have left it. */
  offer(stockists: readonly StockistMasterDataExt[], chosen?: readonly StockistMasterDataExt[]): void {
    const all = [...(chosen ?? []), ...stockists]
    this.#offered = [...new Map(all.toReversed().map(one => [one.stockistCode, one])).values()].reverse()
    if (chosen) this.#codes = chosen.map(({ stockistCode = '' }) => stockistCode)
    this.#show()
  }

  fault(): string {
    this.#why.text = this.chosen.length ? '' : 'Please select Distributor !!!'
    if (this.#why.text) this.el.scrollIntoView({ block: 'center' })
    return this.#why.text
  }

  #show(): void {
    const cards = this.chosen.map(stockist => {
      const card = new PartyCardPanel(stockist)
      const lines = [stockist.stockistName, stockist.contactPersonName, stockist.cityName]
      for (const [line, text] of lines.entries()) card.setCardLine(line, text)
      return card
    })
    if (cards.length) this.#why.text = ''
    this.#cards.showOnly(...(cards.length ? cards : [new WidgetLabel('No Data!!!', 'empty-list')]))
  }

  #choose(): void {
    pageNavigator.openPage(
      new TickPage<StockistMasterDataExt>({
        pageId: 'WHOLESALER_STOCKIEST_SELECTION_SCREEN',
        title: 'Select stockiest list',
        rows: this.#offered,
        key: stockist => stockist.stockistCode,
        text: stockist => stockist.stockistName,
        row: stockist => rowTexts(stockist.stockistName, stockist.contactPersonName, stockist.cityName),
        ticked: ({ stockistCode = '' }) => this.#codes.includes(stockistCode),
        empty: 'No Data!!!',
        done: chosen => {
          this.codes = chosen.map(({ stockistCode = '' }) => stockistCode)
          this.fire('value', undefined)
        },
      }),
    )
  }
}
