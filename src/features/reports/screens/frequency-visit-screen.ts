import { figureList } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { formatDate } from '../../../framework/dates.ts'
import { getDashboardMonthList } from '../../../framework/days.ts'
import { User } from '../../../framework/records/security.ts'
import { is } from '../../../framework/text.ts'
import { FrequencyVisitReport } from '../../../records/reports-visits.ts'
import { getEmployeeDetailList, getLoggedInEmployee, namedForForms } from '../../../shell/employee.ts'
import { askingUser, loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { openedSection } from '../../../shell/widgets/collapsible-panel.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { AnyWidget } from '../../../toolkit/panel.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { monthChoices, monthOf, ofChosen } from '../choices.ts'
import { matrixHeader, type VisitCell, VisitFrequencyMatrixRow } from './visit-matrix.ts'

/** How often an employee's customers were visited in a month, beside how often they were to be. */
export class FrequencyVisitScreen extends ReportPage<FrequencyVisitReport> {
  constructor() {
    const months = monthChoices(getDashboardMonthList())
    const people = namedForForms()
    super({
      pageId: 'FREQUENCY VISIT',
      title: 'Frequency Visit',
      criteria: {
        record: FrequencyVisitReport,
        fields: [
          { kind: 'choice', key: 'metDate', hint: 'Month', shows: 'metDate' },
          { kind: 'choice', key: 'accCode', hint: 'empName', shows: 'employeeName', keeps: 'accountManagerCode' },
        ],
        start: {
          metDate: months[0]?.metDate,
          accCode: people.length === 1 ? people[0]?.accountManagerCode : undefined,
        },
        choices: { metDate: months, accCode: people },
      },
      load: asked => request('REPORT', 'FREQUENCY_VISIT_SERVICE', inputOf(asked)),
      show: showFrequencyVisitMatrix,
      empty: 'No data retrived',
    })
  }
}

/** Unless somebody is chosen, the report is about the user. */
function inputOf(asked: FrequencyVisitReport): Record<string, unknown> {
  const team = getEmployeeDetailList()
  asked.accCode ??= getLoggedInEmployee().accountManagerCode
  const { employeeCode: employeeID, userId: userID } =
    team.find(({ accountManagerCode }) => accountManagerCode === asked.accCode) ?? getLoggedInEmployee()
  const isOwn = employeeID === loginSession.sessionEmployeeCode
  return {
    USER: isOwn ? askingUser() : new User().with({ employeeID, userID }),
    FREQUNECY_VISIT_INPUT_DATA: ofChosen(asked, team).with({ startDate: monthOf(asked.metDate) }),
  }
}

function showFrequencyVisitMatrix(answer: FrameworkContext, asked: FrequencyVisitReport): AnyWidget[] {
  const counts = answer.list(FrequencyVisitReport, 'VISIT_COUNT_DETAILS')
  const open = (cell: VisitCell): void => pageNavigator.openPage(new CustomerDetailsScreen(asked, cell))
  const people = Map.groupBy(answer.list(FrequencyVisitReport, 'VISIT_TYPE_DETAILS'), ({ empCode }) => empCode)
  return [...people.values()].map(plans => {
    const rows = plans.map(plan => {
      const isSame = (row: FrequencyVisitReport): boolean =>
        is(row.empCode, plan.empCode) && row.totalDoctors === plan.metCount
      return new VisitFrequencyMatrixRow(plan, counts.find(isSame), open)
    })
    return openedSection(plans[0]?.employeeName ?? '', new Panel('visit-matrix').add(matrixHeader(), ...rows))
  })
}

/** The customers behind a count of the matrix, each with the days of its calls. */
export class CustomerDetailsScreen extends ReportPage {
  constructor(month: FrequencyVisitReport, { empCode, planned, visits }: VisitCell) {
    const cell = new FrequencyVisitReport().with({ empCode, visitType: planned, metCount: visits })
    super({
      pageId: 'CUSTOMER_DETAILS',
      title: 'Customer Details',
      load: () =>
        request('REPORT', 'CUSTOMER_VISIT_TYPE_SERVICE', {
          ...inputOf(new FrequencyVisitReport().with({ metDate: month.metDate, accCode: month.accCode, empCode })),
          CUSTOMER_VISIT_TYPE_DETAILS: cell,
        }),
      show(answer) {
        const rows = answer.list(FrequencyVisitReport, 'CUSTOMER_DETAILS').filter(row => row.visitType === planned)
        // Servers may answer no codes.
        const customerOf = ({ custCode, customerName, speciality }: FrequencyVisitReport): string =>
          custCode ?? `${customerName}, ${speciality}`
        const customers = [...Map.groupBy(rows, customerOf).values()]
        const dates = (calls: FrequencyVisitReport[]): string =>
          calls.flatMap(({ startDate }) => (startDate ? formatDate(startDate, 'dd-MMM-yyyy') : [])).join(', ')
        if (!customers.length) return []
        return [
          figureList(customers, {
            head: `${customers.length} Drs`,
            lines: calls => [calls[0]?.customerName, calls[0]?.speciality, dates(calls)],
            figures: [{ head: 'Planned', of: () => `${planned}V`, width: 6 }],
          }),
        ]
      },
      empty: 'No data retrived',
    })
  }
}
