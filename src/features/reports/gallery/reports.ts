import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPanel } from '../../../business/figures/report-page.ts'
import { FrameworkContext } from '../../../framework/context.ts'
import { CallCoverageData } from '../../../records/reports-coverage.ts'
import { showToast } from '../../../shell/widgets/toast.ts'

const people = [
  ['Asha Rao', 'Kesarpur', 9, 2],
  ['Ravi Iyer', 'Nilganga', 12, 4],
  ['Kiran Das', 'Suvarna Trade', 3, 11],
] as const
const rows = people.map(([empName, divisionName, actualMet, missedCount]) =>
  new CallCoverageData().with({ empName, divisionName, actualMet, missedCount }),
)

const list = () =>
  figureList(rows, {
    head: 'Employee',
    lines: row => [row.empName, row.divisionName],
    figures: [
      { head: '#Dr', of: row => row.actualMet },
      { head: '#Ch', of: row => row.missedCount },
    ],
    share: row => (row.actualMet ?? 0) * 10,
    tap: row => showToast(row.empName ?? '', 1500),
  })

export default () => ({
  'A report': new ReportPanel<CallCoverageData>({
    criteria: {
      record: CallCoverageData,
      start: { month: 'this' },
      fields: [
        { kind: 'text', key: 'empName', hint: 'Name' },
        { kind: 'date', key: 'Startdate', hint: 'From Date' },
        { kind: 'options', key: 'month', label: 'Month', options: { this: 'Current Month', last: 'Last Month' } },
      ],
    },
    load: async asked => new FrameworkContext().addOutputListData('ROWS', asked.month === 'this' ? rows : []),
    show: answer =>
      answer.list(CallCoverageData, 'ROWS').length
        ? [keyFigures({ value: 24, label: 'Doctors met' }, { value: '72%', label: 'of the plan', share: 72 }), list()]
        : [],
    empty: 'No calls last month',
  }),
})
