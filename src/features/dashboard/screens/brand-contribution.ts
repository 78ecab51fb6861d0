import './brand-contribution.css'
import type { BusinessData } from '../../../framework/record.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { ColumnSeriesChart } from '../../../toolkit/chart.ts'
import { Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { RadioButton, RadioGroup } from '../../../toolkit/radio-button.ts'
import { element } from '../../../toolkit/widget.ts'

const kinds = ['Primary', 'Secondary'] as const
export type SalesKind = (typeof kinds)[number]

/** What each brand adds to the sales: rows with the brand as "severity" and its lakhs as "sum". */
export type BrandContribution = Record<SalesKind, readonly BusinessData[]>

export interface ContributionOptions {
  /** Whose sales they are. */
  name?: string
  kind?: SalesKind
  /** Hears of each choice of the user after it has been drawn. */
  chosen?: (panel: BrandContributionPanel) => void
  /** Lets the user choose among the brands, of which so many are chosen; none stands for all. */
  select?: () => void
  selected?: number
}

/** The brands' shares in the primary or the secondary sales. */
export class BrandContributionPanel extends Panel {
  kind: SalesKind
  readonly #rows: BrandContribution
  readonly #chart = new ColumnSeriesChart('severity', ['sum'])

  constructor(rows: BrandContribution, options: ContributionOptions = {}) {
    super('brand-contribution')
    const { name, kind = 'Primary', chosen, select, selected } = options
    this.#rows = rows
    this.kind = kind
    const choices = new RadioGroup()
    for (const label of kinds) {
      const button = new RadioButton('', label)
      button.checked = label === kind
      button.on('value', () => {
        this.showBrandContributionChart(label)
        chosen?.(this)
      })
      choices.addRadioButton(button)
    }
    const brands = new MobileButton(selected ? `Select (${selected})` : 'Select')
    brands.el.title = 'Select brands'
    brands.show(Boolean(select))
    brands.on('click', () => select?.())
    this.#chart.kind = 'pie'
    this.#chart.options = { plugins: { legend: { position: 'right', labels: { boxWidth: 14, font: { size: 14 } } } } }
    this.el.append(element('h2', '', 'Brand Contribution', ...(name ? [element('small', '', name)] : [])))
    this.add(new RowPanel().add(choices, brands), new WidgetLabel('Val.(In Lakhs)', 'unit'), this.#chart)
    this.showBrandContributionChart(kind)
  }

  showBrandContributionChart(kind: SalesKind): void {
    this.kind = kind
    const rows = this.#rows[kind]
    const total = rows.reduce((sum, row) => sum + Number(row.getPropertyValue('sum')), 0)
    // Thin slices have no room for it.
    this.#chart.labelOf = ({ value }) => (value / total < 0.06 ? '' : String(value))
    this.#chart.fillChartSeries(rows)
  }
}
