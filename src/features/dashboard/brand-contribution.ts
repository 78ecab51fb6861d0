import './brand-contribution.css'
import type { BusinessData } from '../../framework/record.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { ColumnSeriesChart } from '../../toolkit/chart.ts'
import { Panel, RowPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { RadioButton, RadioGroup } from '../../toolkit/radio-button.ts'
import { element } from '../../toolkit/widget.ts'

/** What each brand adds to the sales: rows with the brand as "severity" and its lakhs as "sum". */
export interface BrandContribution {
  primary: readonly BusinessData[]
  secondary: readonly BusinessData[]
}

/** The brands' shares in the primary or the secondary sales. */
export class BrandContributionPanel extends Panel {
  readonly #rows: BrandContribution
  readonly #selected: (panel: BrandContributionPanel) => void
  readonly #chart = new ColumnSeriesChart('severity', ['sum'])

  /** `selected` hears of each choice of the user after it has been drawn. */
  constructor(rows: BrandContribution, selected: (panel: BrandContributionPanel) => void = () => {}) {
    super('brand-contribution')
    this.#rows = rows
    this.#selected = selected
    const choices = new RadioGroup()
    for (const label of ['Primary', 'Secondary']) choices.addRadioButton(new RadioButton('', label))
    choices.el.querySelector('input')?.click()
    const select = new MobileButton('Select')
    select.on('click', () => this.showBrandContributionChart(choices.getCheckedRadioButton()?.label ?? '', true))
    this.#chart.kind = 'pie'
    this.#chart.labelOf = ({ value }) => String(value)
    this.el.append(element('h2', '', 'Brand Contribution'))
    this.add(new RowPanel().add(choices, select), new WidgetLabel('Val.(In Lakhs)', 'unit'), this.#chart)
    this.showBrandContributionChart('primary')
  }

  showBrandContributionChart(choice: string, notify = false): void {
    const { primary, secondary } = this.#rows
    this.#chart.fillChartSeries(choice.toLowerCase() === 'primary' ? primary : secondary)
    if (notify) this.#selected(this)
  }
}
