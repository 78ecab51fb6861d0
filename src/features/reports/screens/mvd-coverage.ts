import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { getDefaultToDate, getFirstDateOfMonth, getToday } from '../../../framework/days.ts'
import { Customer } from '../../../records/customers.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { request } from '../../../shell/request.ts'
import { section } from '../../../shell/widgets/collapsible-panel.ts'
import { rangeChecks } from '../choices.ts'
import { lastMet } from '../coverage-filters.ts'

/** The user's customers, who else sees to them, and whether they were met between two days. */
export class MvdCoverageScreen extends ReportPage<EmployeeDetail> {
  constructor() {
    super({
      pageId: 'MVD_COVERAGE',
      title: 'MVD Coverage',
      criteria: {
        record: EmployeeDetail,
        fields: [
          { kind: 'date', key: 'startDate', hint: 'From Date' },
          { kind: 'date', key: 'endDate', hint: 'To Date' },
        ],
        start: { startDate: getFirstDateOfMonth(getToday()), endDate: getDefaultToDate() },
        checks: rangeChecks,
        button: 'Search',
      },
      load: asked => request('REPORT', 'MVD_COVERAGE', { MVD_COVERAGE: asked }),
      show(answer) {
        const lists = ['MET', 'UNMET'].map(key => answer.list(Customer, `MAMAGER_CUSTOMER_${key}_LIST`))
        const [met = [], unmet = []] = lists
        const all = met.length + unmet.length
        if (!all) return []
        return [
          keyFigures(
            { value: `${met.length}/${all}`, label: 'Customers met', share: (met.length / all) * 100 },
            { value: answer.output(EmployeeDetail, 'WORKED_DAYS_COUNT')?.count ?? 0, label: 'Days worked' },
          ),
          ...lists.map((rows, i) => {
            const part = section(['Met', 'Not Met'][i] ?? '', () => figureList(rows, { lines }))
            part.countLabel.text = String(rows.length)
            return part
          }),
        ]
      },
      empty: 'No Customer Found!',
    })
  }
}

const lines = ({ customerName, status, customerRating, startDate }: Customer) => [
  customerName,
  status,
  `Mapped from ${customerRating ?? ''}`,
  lastMet(startDate),
]
