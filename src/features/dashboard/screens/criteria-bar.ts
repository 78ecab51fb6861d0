import { getDashboardMonthList, getMonthYearText } from '../../../framework/days.ts'
import { is } from '../../../framework/text.ts'
import { EmployeeDivision } from '../../../records/people.ts'
import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { getEmployeeDetailList } from '../../../shell/employee.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { MobileCheckBox } from '../../../toolkit/check-box.ts'
import { MobileComboField } from '../../../toolkit/combo-field.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import type { Asked, Period } from '../dashboard-requests.ts'
import type { SalesKind } from './brand-contribution.ts'

const periods: Record<Period, string> = { Monthly: 'MTD', Quarterly: 'QTD', Yearly: 'YTD' }

/** The divisions of the user and of the people below. */
const teamDivisions = (): EmployeeDivision[] =>
  [...new Map(getEmployeeDetailList().map(({ divisionID, divisionName }) => [divisionID, divisionName]))].flatMap(
    ([divisionID, divisionName]) => (divisionID ? new EmployeeDivision().with({ divisionID, divisionName }) : []),
  )

/** Division, month and period of a dashboard, and which kinds of sales it shows. Its value-change event tells that the user has chosen others. */
export class CriteriaBar extends Panel {
  divisions: readonly EmployeeDivision[] = teamDivisions()
  /** The one with which the page was opened. */
  #first = this.divisions[0]
  readonly #division = new MobileComboField<EmployeeDivision>('divisionName')
  readonly #month = new MobileComboField<StockistSalesData>('month')
  readonly #months = getDashboardMonthList().map(fromDate =>
    new StockistSalesData().with({ fromDate, month: getMonthYearText(fromDate) }),
  )
  readonly #buttons = new Map<Period, MobileButton>()
  readonly #kinds = new Map<SalesKind, MobileCheckBox>()
  readonly #label = new WidgetLabel('', 'dashboard-month')
  #hasMonths = false
  #asked: Asked = { period: 'Monthly', month: this.#months[0]?.fromDate, kinds: new Set(['Primary']) }

  constructor(kinds: readonly SalesKind[] = []) {
    super('dashboard-criteria')
    this.#division.setFieldPlaceholder('DIVISION')
    this.#division.setComboListData(this.divisions)
    this.#division.setComboEnabled(this.divisions.length > 1)
    this.#month.setFieldPlaceholder('MONTH')
    this.#month.setComboListData(this.#months)
    this.#division.on('value', division => this.#choose({ division: division ?? undefined }))
    this.#month.on('value', month => this.#choose({ month: month?.fromDate }))
    const buttons = new Panel('dashboard-periods')
    for (const [period, label] of Object.entries(periods) as [Period, string][]) {
      const button = new MobileButton(label, () => this.#choose({ period }))
      this.#buttons.set(period, button)
      buttons.add(button)
    }
    const below = new Panel('dashboard-kinds').add(this.#label)
    for (const kind of kinds) {
      const box = new MobileCheckBox(kind)
      box.on('value', () => {
        const ticked = kinds.filter(other => this.#kinds.get(other)?.checked)
        // A card without figures would say nothing.
        this.#choose({ kinds: new Set(ticked.length ? ticked : ['Primary']) })
      })
      this.#kinds.set(kind, box)
      below.add(box)
    }
    this.add(this.#division, this.#month, buttons, below)
    this.reset()
  }

  get asked(): Asked {
    return this.#asked
  }

  /** Shows what is asked for, and tells nobody. */
  set asked(asked: Asked) {
    this.#asked = asked
    this.#division.selectComboItem(asked.division ?? null)
    this.#month.selectComboItem(this.#months.find(({ fromDate }) => fromDate === asked.month) ?? null)
    this.#month.show(this.#hasMonths && asked.period === 'Monthly')
    for (const [period, button] of this.#buttons) button.el.ariaPressed = String(period === asked.period)
    for (const [kind, box] of this.#kinds) box.checked = asked.kinds.has(kind)
  }

  /** What the figures are of, in the server's words. */
  set label(text: string) {
    this.#label.text = text
  }

  /** The month of the division with which the page was opened: this one, unless another is named. */
  reset(month = this.#months[0]?.fromDate): void {
    this.asked = { ...this.#asked, division: this.#first, period: 'Monthly', month }
  }

  /** Whether it says what the page was opened with. */
  get isReset(): boolean {
    const { division, period, month } = this.#asked
    return division === this.#first && period === 'Monthly' && month === this.#months[0]?.fromDate
  }

  /** Exchanges the divisions to choose from. The one that the figures are of stays, if it is among them. */
  offerDivisions(divisions: readonly EmployeeDivision[]): void {
    const among = (known?: EmployeeDivision) =>
      divisions.find(({ divisionID }) => is(divisionID, known?.divisionID)) ?? divisions[0]
    this.divisions = divisions
    this.#division.clearComboList()
    this.#division.setComboListData(divisions)
    this.#division.setComboEnabled(divisions.length > 1)
    this.#first = among(this.#first)
    this.asked = { ...this.#asked, division: among(this.#asked.division) }
  }

  offerMonths(offered: boolean): void {
    this.#hasMonths = offered
    this.asked = this.#asked
  }

  #choose(chosen: Partial<Asked>): void {
    this.asked = { ...this.#asked, ...chosen }
    this.fire('value', undefined)
  }
}
