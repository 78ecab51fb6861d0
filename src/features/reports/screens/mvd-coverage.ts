import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { getDefaultToDate, getFirstDateOfMonth, getToday } from '../../../framework/days.ts'
import { Customer } from '../../../records/customers.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { request } from '../../../shell/request.ts'
import { type CollapsiblePanel, section } from '../../../shell/widgets/collapsible-panel.ts'
import { rangeOfDays } from '../choices.ts'
import { lastMet } from '../coverage-filters.ts'

/** The user's customers, who else sees to them, and whether they were met between two days. */
export class MvdCoverageScreen extends ReportPage<EmployeeDetail> {
  constructor() {
    super({
      pageId: 'MVD_COVERAGE',
      title: 'MVD Coverage',
      criteria: rangeOfDays(getFirstDateOfMonth(getToday()), getDefaultToDate()),
      load: asked => request('REPORT', 'MVD_COVERAGE', { MVD_COVERAGE: asked }),
      show(answer) {
        const met = answer.list(Customer, 'MAMAGER_CUSTOMER_MET_LIST')
        const unmet = answer.list(Customer, 'MAMAGER_CUSTOMER_UNMET_LIST')
        const all = met.length + unmet.length
        if (!all) return []
        return [
          keyFigures(
            { value: `${met.length}/${all}`, label: 'Customers met', share: (met.length / all) * 100 },
            { value: answer.output(EmployeeDetail, 'WORKED_DAYS_COUNT')?.count ?? 0, label: 'Days worked' },
          ),
          customerSection('Met', met),
          customerSection('Not Met', unmet),
        ]
      },
      empty: 'No Customer Found!',
    })
  }
}

function customerSection(title: string, customers: readonly Customer[]): CollapsiblePanel {
  const panel = section(title, () => figureList(customers, { lines }))
  panel.countLabel.text = String(customers.length)
  return panel
}

const lines = ({ customerName, status: speciality, customerRating: territories, startDate }: Customer) => [
  customerName,
  speciality,
  `Mapped from ${territories ?? ''}`,
  lastMet(startDate),
]
