import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { getDashboardMonthList } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { HeaderListData, ReportData } from '../../../records/reports.ts'
import { oncePerPerson } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { missing } from '../../../shell/widgets/field-checks.ts'
import { monthChoices } from '../choices.ts'

/** What an employee has claimed in a month, day by day. */
export class MonthlyExpenseReportScreen extends ReportPage<EmployeeDetail> {
  constructor() {
    super({
      pageId: 'MONTHLY_EXPENSE_REPORT',
      title: 'Expense Report',
      criteria: {
        record: EmployeeDetail,
        fields: [
          { kind: 'choice', key: 'employeeCode', hint: 'EMPLOYEE ID', shows: 'employeeCode' },
          { kind: 'choice', key: 'startDateString', hint: 'Month', shows: 'metDate', keeps: 'metDate' },
        ],
        choices: { employeeCode: oncePerPerson(), startDateString: monthChoices(getDashboardMonthList()) },
        checks: [
          missing('employeeCode', 'Please provide the employeecode'),
          missing('startDateString', 'Please chose the month'),
        ],
        button: 'Search',
      },
      waits: true,
      clearsWhenRefused: true,
      load: asked => request('REPORT', 'MONTHLY_EXPENSE_REPORT', { EMPLOYEE_DETAILS: asked }),
      show(answer) {
        const claims = answer.list(ReportData, 'EXPENSE_CLAIM')
        const columns = answer.list(HeaderListData, 'HEADER')
        const day = columns[0]
        const total = columns.at(-1)
        if (!claims.length || !day || !total) return []
        const cell = (row: ReportData, { headerCode = '' }: HeaderListData): string =>
          String(row.getPropertyValue(headerCode) ?? '')
        const sum = Decimal.sum(claims.map(row => Decimal.parse(cell(row, total))))
        // The first column names the row, the last one is its figure; what lies between follows with its names.
        const between = (row: ReportData): string =>
          columns
            .slice(1, -1)
            .flatMap(column => (cell(row, column) ? `${column.headerName} ${cell(row, column)}` : []))
            .join(' · ')
        return [
          keyFigures(
            { value: sum.toString(), label: total.headerName ?? '' },
            { value: claims.length, label: claims.length === 1 ? 'Claim' : 'Claims' },
          ),
          figureList(claims, {
            head: day.headerName ?? '',
            lines: row => [cell(row, day), between(row)],
            figures: [{ head: total.headerName ?? '', of: row => cell(row, total), width: 8 }],
          }),
        ]
      },
      empty: 'No Data Retrived',
    })
    const { criteria } = this.report
    criteria?.form.on('value', key => {
      if (key === 'startDateString') criteria.ask()
    })
  }
}
