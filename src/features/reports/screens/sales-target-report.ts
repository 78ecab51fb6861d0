import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { formatDate } from '../../../framework/dates.ts'
import { getToday } from '../../../framework/days.ts'
import { stepMonth } from '../../../framework/month-grid.ts'
import { ReportData } from '../../../records/reports.ts'
import { SalesTarget } from '../../../records/sales-targets.ts'
import { request } from '../../../shell/request.ts'
import { type AnyWidget, WidgetLabel } from '../../../toolkit/panel.ts'
import { wholeAmount } from '../chart-looks.ts'

/** Targets beside sales, by product or by month, with their sums first. */
function showTargets(
  rows: readonly SalesTarget[],
  head: string,
  nameOf: (row: SalesTarget) => string | undefined,
): AnyWidget[] {
  if (!rows.length) return []
  const sum = (of: 'totalTarget' | 'netValue'): number =>
    rows.reduce((total, row) => total + (row[of]?.toNumber() ?? 0), 0)
  const target = sum('totalTarget')
  const sold = sum('netValue')
  const share = target > 0 ? Math.round((sold / target) * 100) : undefined
  return [
    keyFigures(
      { value: share === undefined ? '–' : `${share}%`, label: 'of the target', share: share ?? 0 },
      { value: wholeAmount(sold), label: `of ${wholeAmount(target)} sold` },
    ),
    figureList(rows, {
      head,
      lines: row => [nameOf(row)],
      figures: [
        { head: '#T', of: ({ totalTarget }) => totalTarget, width: 7 },
        { head: '#PS', of: ({ netValue }) => netValue, width: 7 },
        { head: '%', of: ({ totalAchievement }) => totalAchievement ?? '–', width: 3 },
      ],
      share: ({ totalAchievement }) => totalAchievement,
    }),
  ]
}

const months = { thisMonth: 'Current Month', previousMonth: 'Last Month' }

/** The targets of the user's team by product, and what was sold. */
export class SalesTargetReportScreen extends ReportPage<ReportData> {
  constructor() {
    super({
      pageId: 'SALES_TARGET_REPORT',
      title: 'Sales Target Report',
      criteria: {
        record: ReportData,
        fields: [{ kind: 'options', key: 'month', label: 'Month', options: months }],
        start: { month: 'thisMonth' },
      },
      load: ({ month }) => {
        const startDate = stepMonth(getToday(), month === 'thisMonth' ? 0 : -1)
        const asked = new ReportData().with({ startDate })
        return request('REPORT', 'SALES_TARGET_DATA', { SELECTED_MONTH: asked }, { remote: true })
      },
      show(answer, { month }) {
        const rows = answer.list(SalesTarget, 'SALES_TARGET_DATA')
        const targets = showTargets(rows, 'Product Name', ({ productName }) => productName)
        const heading = new WidgetLabel(formatDate(getToday(), 'MMM - yyyy'), 'report-heading')
        return targets.length && month === 'thisMonth' ? [heading, ...targets] : targets
      },
      empty: 'No targets in this month',
    })
  }
}

/** The same month by month. */
export class SalesTargetSummaryScreen extends ReportPage {
  constructor() {
    super({
      pageId: 'SALES_TARGET_SUMMARY',
      title: 'Sales Target Summary',
      load: () => request('REPORT', 'SALES_TARGET_SUMMARY', {}, { remote: true }),
      show: answer =>
        showTargets(answer.list(SalesTarget, 'SALES_TARGET_DATA'), 'Month', ({ month, year }) => `${month}-${year}`),
      empty: 'No targets',
    })
  }
}
