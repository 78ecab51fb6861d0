import { isDoctor } from '../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { is } from '../../../framework/text.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { CollapsiblePanel } from '../../../shell/widgets/collapsible-panel.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { GroupedSeriesChart } from '../../../toolkit/chart.ts'
import { MobileComboField } from '../../../toolkit/combo-field.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { auditLabel } from './history-sections.ts'

/** What a party sold or prescribed month by month, of the firm's brands and of others. */
export class AuditTrend extends CollapsiblePanel {
  readonly #label = auditLabel()
  readonly #brand = new MobileComboField<BrandDetailsData>('brandName')
  readonly #party = new MobileComboField<CallManagerData>('partyName')
  readonly #nothing: WidgetLabel
  /** The answer has the month as the molecule, whose brands they are as the division, and the pieces as the competitors'. */
  readonly #chart = new GroupedSeriesChart('molecule', 'divisionname', 'compQuantity')

  constructor(call: CallManagerData, answer: FrameworkContext) {
    super()
    const label = this.#label ?? 'RCPA'
    this.setSectionTitle(`${label} Details`)
    this.#nothing = new WidgetLabel(`${label} Details not available!!`, 'nothing-known')
    this.#chart.title = `${label} Analysis`
    this.#chart.colorOf = series => (series === 'Our brand' ? '#2888A2' : '#7AB4C9')
    const brands = answer.list(BrandDetailsData, 'BRAND_DETAIL_LIST')
    const parties = answer.list(CallManagerData, 'CUST_DEALER_MAP')
    const other = is(this.#label, 'rcpa') ? 'Chemist' : 'Dealer'
    this.#brand.setFieldPlaceholder('Select Brand...')
    this.#brand.setComboListData(brands)
    this.#party.setFieldPlaceholder(`Select ${isDoctor(call) ? other : 'Customer'}...`)
    this.#party.setComboListData(parties)
    const go = new MobileButton('Go', () => this.#ask(call))
    const filter = new Panel('audit-filter').add(this.#brand, this.#party, go)
    this.setSectionContent(new Panel('history').add(filter, this.#nothing, this.#chart))
    const trend = answer.list(BrandDetailsData, 'RCPA_DETAILS')
    filter.show(trend.length > 0)
    this.showRcpaAnalysisChart(trend)
  }

  showRcpaAnalysisChart(trend: readonly BrandDetailsData[]): void {
    this.#nothing.show(!trend.length)
    this.#chart.show(trend.length > 0)
    if (trend.length) this.#chart.fillChartSeries(trend)
    else showAlert(`${this.#label ?? ' RCPA'}  Details not available!!`)
  }

  async #ask(call: CallManagerData): Promise<void> {
    const wanted = new CallManagerData().with({
      brandName: this.#brand.getComboValue()?.brandCode,
      partyCode: this.#party.getComboValue()?.partyCode,
    })
    const data = { CALL_MANAGER_DATA: call, SELECTED_DETAILS: wanted }
    const answer = await request('CALL_MANAGER', 'RCPA_REPORT_SERVICE', data)
    if (answer.ok) this.showRcpaAnalysisChart(answer.list(BrandDetailsData, 'QUERY_DATA_LIST'))
  }
}
