import { type Figure, figureList, keyFigures, withUnit } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { specialitySearchPopup } from '../../../business/figures/search-popups.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { daysBetween, getToday } from '../../../framework/days.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { Customer } from '../../../records/customers.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { ChartViewData } from '../../../records/reports.ts'
import { namedForForms } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { section } from '../../../shell/widgets/collapsible-panel.ts'
import { newListField } from '../../../shell/widgets/widget-factory.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { type AnyWidget, ColumnPanel, Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { lastMet, metDaysAgo, metMonthsAgo } from '../coverage-filters.ts'
import { percentageOf } from '../services/coverage.ts'

/** What is covered: whom or where an employee was lately, and what is left. */
interface Coverage {
  pageId: string
  title: string
  service: string
  figures: (answer: FrameworkContext) => Figure[]
  /** Titles and lists of the answer: what was met, and what wasn't. */
  met: [title: string, list: string]
  unmet: [title: string, list: string]
  none: string
  /** How the employees are shown. */
  people?: 'employeeName' | 'employeeCode'
  /** Beside the days since the last meeting. */
  calls?: boolean
}

class CoverageScreen extends ReportPage<EmployeeDetail> {
  constructor(coverage: Coverage) {
    const { pageId, title, service, figures, none, people = 'employeeName' } = coverage
    const team = namedForForms()
    super({
      pageId,
      title,
      ...(team.length > 1 && {
        criteria: {
          record: EmployeeDetail,
          fields: [{ kind: 'choice', key: 'accountManagerCode', hint: 'Employee', shows: people }],
          start: { accountManagerCode: team[0]?.accountManagerCode },
          choices: { accountManagerCode: team },
        },
      }),
      load({ accountManagerCode }) {
        const entry = team.find(member => member.accountManagerCode === accountManagerCode)
        const asked = new EmployeeDetail().with({ employeeCode: entry?.employeeCode, accountManagerCode })
        return request('REPORT', service, { EMPLOYEE_DETAIL: asked })
      },
      show(answer) {
        const specialities = new Set<string>()
        const parts = (['met', 'unmet'] as const).map(which => coveragePart(answer, coverage, which, specialities))
        if (!parts.some(({ count }) => count)) return []
        const offered = answer.list(ListValue, 'SPECIALITY_LIST_DATA')
        const redraw = (): void => {
          for (const { draw } of parts) draw()
        }
        return [
          keyFigures(...figures(answer)),
          ...(offered.length ? [specialityButton(offered, specialities, redraw)] : []),
          ...parts.map(({ panel }) => panel),
        ]
      },
      empty: none,
    })
  }
}

/** Narrows all lists to the ticked specialities; without a tick they show every one. */
function specialityButton(offered: readonly ListValue[], chosen: Set<string>, redraw: () => void): AnyWidget {
  const button = new MobileButton('Speciality').asSecond()
  button.el.classList.add('filter-button')
  button.on('click', async () => {
    const ticked = await specialitySearchPopup(
      offered,
      ({ description }) => description,
      ({ code = '' }) => chosen.has(code),
    )
    if (!ticked) return
    chosen.clear()
    for (const { code = '' } of ticked) chosen.add(code)
    button.setButtonText(chosen.size ? `Speciality (${chosen.size})` : 'Speciality')
    redraw()
  })
  return button
}

/** One of the two lists, with a choice of how long ago the last meeting was. */
function coveragePart(
  answer: FrameworkContext,
  coverage: Coverage,
  which: 'met' | 'unmet',
  specialities: ReadonlySet<string>,
) {
  const isMet = which === 'met'
  const [title, key] = coverage[which]
  const rows = answer.list(Customer, key)
  const today = getToday()
  const list = new Panel()
  const choice = newListField<ListValue>('description', isMet ? 'Choose Days Ago' : 'Choose Months Ago')
  const draw = (): void => {
    const filter = isMet ? metDaysAgo : metMonthsAgo
    const shown = filter(rows, choice.getComboValue() ?? new ListValue(), today).filter(
      ({ specialityCode = '' }) => !specialities.size || specialities.has(specialityCode),
    )
    const daysAgo = ({ startDate }: Customer): number | undefined => startDate && daysBetween(today, startDate)
    const lines = ({ customerName, speciality, locationName, startDate, customerCode: calls }: Customer) => [
      customerName,
      [speciality, locationName].filter(Boolean).join(' · '),
      lastMet(startDate) + (isMet && coverage.calls && calls !== '0' ? `, ${calls} calls` : ''),
    ]
    list.showOnly(
      shown.length
        ? figureList(shown, { lines, figures: [{ head: '', of: row => ago(daysAgo(row)), width: 6 }] })
        : new WidgetLabel(coverage.none, 'empty-list'),
    )
  }
  choice.setComboListData(answer.list(ListValue, isMet ? 'MET_DAYS_COMBO_LIST' : 'UNMET_DAYS_COMBO_LIST'))
  choice.on('value', draw)
  draw()
  // What is left to do comes into sight at once.
  const panel = section(title, new ColumnPanel('coverage-list').add(choice, list), !isMet)
  panel.countLabel.text = String(rows.length)
  return { panel, count: rows.length, draw }
}

const ago = (days: number | undefined): HTMLElement | string =>
  days ? withUnit(days, 'days ago') : days === 0 ? 'Today' : ''

const customers = {
  service: 'CUSTOMER_COVERAGE',
  title: 'Customer Coverage',
  met: ['Customers Met', 'CUSTOMER_MET_LIST'],
  unmet: ['Customers Unmet', 'CUSTOMER_UNMET_LIST'],
  none: 'No Customer Found!',
  figures: answer =>
    answer.list(ChartViewData, 'CUSTOMER_COVERAGE_REPORT_DATA').map(({ category, average }) => ({
      value: `${average ?? 0}%`,
      label: `planned ${category}s are covered`,
      share: average?.toNumber() ?? 0,
    })),
} satisfies Partial<Coverage>

/** Which of an employee's customers were met lately, and when each was met last. */
export class CustomerCoverageScreen extends CoverageScreen {
  constructor() {
    super({ ...customers, pageId: 'CUSTOMER_COVERAGE' })
    const open = (): void => pageNavigator.openPage(new TerritoryCoverageScreen())
    this.head(customers.title, [['resources/images/location.png', 'Territory Coverage', open]])
  }
}

/** The same for who knows the team by its employee codes. */
export class CustomerCoverageListScreen extends CoverageScreen {
  constructor() {
    super({ ...customers, pageId: 'CUSTOMER_COVERAGE_LIST', people: 'employeeCode' })
  }
}

/** In which of their territories an employee has worked lately. */
export class TerritoryCoverageScreen extends CoverageScreen {
  constructor() {
    super({
      pageId: 'TERRITORY_COVERAGE',
      title: 'Territory Coverage',
      service: 'TERRITORY_COVERAGE',
      met: ['Territories Worked', 'TERRITORY_MET_LIST'],
      unmet: ['Territories Unmet', 'TERRITORY_UNMET_LIST'],
      none: 'No Territory Found!',
      calls: true,
      figures(answer) {
        const { employeeCode: mapped, employeeName: days } =
          answer.output(EmployeeDetail, 'WORKED_DAYS_AND_MAPPED_TER_COUNT') ?? new EmployeeDetail()
        const share = percentageOf(answer.list(Customer, 'TERRITORY_MET_LIST').length, Number(mapped))
        if (!share) return []
        return [{ value: `${share}%`, label: `Patches are covered in last ${days} days`, share: share.toNumber() }]
      },
    })
  }
}
