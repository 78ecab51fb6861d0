import { brandSearchPopup } from '../../../business/figures/search-popups.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { Product } from '../../../records/products.ts'
import { ChartViewData } from '../../../records/reports.ts'
import { SecondarySales } from '../../../records/secondary-sales.ts'
import { openScreen } from '../../../shell/features.ts'
import { section } from '../../../shell/widgets/collapsible-panel.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { ScreenHeaderBar } from '../../../shell/widgets/screen-header-bar.ts'
import { DialogPanel } from '../../../toolkit/dialog.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { AnyWidget } from '../../../toolkit/panel.ts'
import { menuButton } from '../../../toolkit/slide-menu.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { type Asked, loadBrandContribution, loadBrands, loadSales } from '../dashboard-requests.ts'
import { BrandContributionPanel, type SalesKind } from './brand-contribution.ts'
import { CriteriaBar } from './criteria-bar.ts'
import { DashboardScreen, isOn, type Place } from './dashboard-screen.ts'
import { EffortDashboardScreen } from './effort-dashboard-screen.ts'
import { SalesHierarchyCard, salesOf } from './person-cards.ts'

/** What the user and the people below have sold, beside their targets, and which brands have a part in it. */
export class SalesDashboardScreen extends DashboardScreen<SecondarySales> {
  readonly #coverage = new MobileImage('resources/images/coveragenew.png', 'Field work', () =>
    pageNavigator.openPage(new EffortDashboardScreen()),
  )
  protected readonly load = loadSales
  /** What the charts show; no brand chosen stands for all. */
  #kind: SalesKind = 'Primary'
  #brands: readonly Product[] = []

  constructor() {
    super('SALES_DASHBOARD', new CriteriaBar(['Secondary', 'Primary']))
    const header = new ScreenHeaderBar()
    header.setHeaderTitleText('SALES')
    header.addHeaderLeftWidget(menuButton())
    header.addHeaderLeftWidget(new MobileImage('resources/images/home.png', 'My figures', () => this.#home()))
    const calls = new MobileImage('resources/images/callmanager.png', 'Call manager', () => openScreen('OF001'))
    const info = this.own(legend())
    const help = new MobileImage('resources/images/informationIcon.png', 'Info', () => info.centerPopup())
    for (const tool of [calls, this.#coverage, help]) header.addHeaderRightWidget(tool)
    this.#coverage.hide()
    this.setPageHeader(header)
    this.reload()
  }

  /** The kind of sales that the user has chosen stays for the charts of others. */
  showBrandContribution({ kind }: BrandContributionPanel): void {
    this.#kind = kind
  }

  protected override answered(answer: FrameworkContext): void {
    super.answered(answer)
    this.#coverage.show(isOn(answer, 'COVERAGE_REQUIRED'))
  }

  protected rowsOf(answer: FrameworkContext): SecondarySales[] {
    return answer.list(SecondarySales, 'HIERARCHY_SALES_LIST')
  }

  protected codeOf({ accountManagerCode }: SecondarySales): string | undefined {
    return accountManagerCode
  }

  protected cardsOf(rows: readonly SecondarySales[], { hasAbove, isOwn, hasTeam }: Place): AnyWidget[] {
    const { kinds } = this.criteria.asked
    return rows.map((person, i) => {
      const own = isOwn(person.accountManagerCode)
      const card = new SalesHierarchyCard(person, kinds, {
        '<': !own && hasAbove && (() => this.openAbove()),
        View: !own && (() => this.showDetails(person)),
        '>': hasTeam(person.partyType, false) && (() => this.openTeam(person)),
      })
      const panel = section([person.empName, person.partyType].filter(Boolean).join(' - '), card, i === 0)
      panel.countLabel.text = salesOf(person)[kinds.has('Primary') ? 'Primary' : 'Secondary'].achieved ?? ''
      return panel
    })
  }

  /** The chart is of whoever the list belongs to, until the user looks at somebody else's. */
  protected listShown(rows: readonly SecondarySales[], above: SecondarySales | undefined): void {
    const whose = above ?? rows[0]
    if (whose) this.showDetails(whose, false)
    else this.hideDetails()
  }

  protected leavesWithoutNetwork(isFirst: boolean): boolean {
    return isFirst
  }

  protected loadDetails(asked: Asked, person: SecondarySales): Promise<FrameworkContext> {
    return loadBrandContribution(asked, person, this.#brands)
  }

  protected drawDetails(answer: FrameworkContext, person: SecondarySales): AnyWidget {
    const rows = {
      Primary: answer.list(ChartViewData, 'PRIMARY_SALES_LIST'),
      Secondary: answer.list(ChartViewData, 'SECONDARY_SALES_LIST'),
    }
    return new BrandContributionPanel(rows, {
      name: person.empName ?? '',
      kind: this.#kind,
      chosen: panel => this.showBrandContribution(panel),
      select: () => this.#selectBrands(person),
      selected: this.#brands.length,
    })
  }

  async #selectBrands(person: SecondarySales): Promise<void> {
    const answer = await loadBrands(this.criteria.asked, person)
    if (!answer.ok) return
    const before = new Set(this.#brands.map(({ productCode }) => productCode))
    const chosen = await brandSearchPopup(
      answer.list(Product, 'BRAND_LIST'),
      ({ productName }) => productName,
      ({ productCode }) => before.has(productCode),
    )
    if (!chosen) return
    this.#brands = chosen
    this.forgetDetails()
    this.showDetails(person)
  }

  #home(): void {
    this.criteria.reset(this.criteria.asked.month)
    this.reload([])
  }
}

const terms = {
  'PCR ': '- Primary Current Rate',
  'PRR ': '- Primary Required Rate',
  'SCR ': '- Secondary Current Rate',
  'SRR ': '- Secondary Required Rate',
  CurrentValue: '- Primary or Secondary Value ',
  TotalValue: '- (TargetValue - (PrimaryValue or SecondaryValue))',
  CurrentDays: '- Month Start Date  To Today Date',
  TotalDays: '- Month Start Date  To Month End Date',
}

/** What the short names on the cards mean. */
function legend(): DialogPanel {
  const dialog = new DialogPanel()
  dialog.autoHide = true
  dialog.setPopupCaption('Info')
  const sums = [' CR   -    currentValue / currentDays', 'RR   -    totalValue / totalDays']
  dialog.add(
    new Widget(
      element(
        'div',
        'dashboard-legend',
        facts(terms).el,
        element('strong', '', 'Calculation :'),
        ...sums.map(text => element('p', '', text)),
      ),
    ),
  )
  return dialog
}
