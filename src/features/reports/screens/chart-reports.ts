import { type Report, ReportPanel } from '../../../business/figures/report-page.ts'
import { getLastThreeMonths } from '../../../framework/days.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { User } from '../../../framework/records/security.ts'
import type { EmployeeDetail } from '../../../records/people.ts'
import { ChartViewData, type MobilityReports } from '../../../records/reports.ts'
import { SpecialityCoverageReportData } from '../../../records/reports-coverage.ts'
import { FrequencyVisitReport } from '../../../records/reports-visits.ts'
import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { namedForForms } from '../../../shell/employee.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { ResizableChartPanel } from '../../../shell/widgets/chart-panel.ts'
import { type BaseChart, ColumnSeriesChart, GroupedSeriesChart, TypedSeriesChart } from '../../../toolkit/chart.ts'
import { OverlayDialog } from '../../../toolkit/dialog.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { shortAmount, visitColor } from '../chart-looks.ts'
import { monthChoices, monthOf, ofChosen } from '../choices.ts'

/** Charts over the whole page; what they are asked for stands in a panel that the filter icon opens. */
export abstract class ReportChartScreen extends PageContainer {
  constructor(
    { reportName = '' }: MobilityReports,
    team: readonly EmployeeDetail[],
    { load, show, isOfOneMonth }: Pick<Report<FrequencyVisitReport>, 'load' | 'show'> & { isOfOneMonth?: boolean },
  ) {
    super('REPORT_CHART')
    const panel = new OverlayDialog(true)
    panel.el.classList.add('criteria-panel')
    panel.setPopupCaption(reportName)
    const months = monthChoices(getLastThreeMonths())
    const report = new ReportPanel<FrequencyVisitReport>({
      criteria: {
        record: FrequencyVisitReport,
        fields: [
          ...(team.length
            ? [
                {
                  kind: 'choice',
                  key: 'accCode',
                  hint: 'Employee',
                  shows: 'employeeName',
                  keeps: 'accountManagerCode',
                } as const,
              ]
            : []),
          { kind: 'choice', key: 'metDate', hint: isOfOneMonth ? 'Month' : 'From Month', shows: 'metDate' },
          ...(isOfOneMonth
            ? []
            : [{ kind: 'choice', key: 'yearMonth', hint: 'To Month', shows: 'metDate', keeps: 'metDate' } as const]),
        ],
        choices: { accCode: namedForForms(team), metDate: months, yearMonth: months },
        button: 'Apply',
      },
      load: asked => {
        panel.hidePopup()
        return load(
          ofChosen(asked.with({ empCode: loginSession.sessionEmployeeCode }), team).with({
            startDate: monthOf(asked.metDate) ?? new Date(),
            endDate: monthOf(asked.yearMonth),
          }),
        )
      },
      show,
      empty: 'No Data Retrieved...!!!',
    })
    if (report.criteria) panel.add(report.criteria)
    this.own(panel)
    this.head(reportName, [['resources/images/icon/Filter-2-icon.png', 'Filter', () => panel.centerPopup()]])
    this.setPageContent(report)
  }
}

function drawn<C extends BaseChart>(chart: C, rows: readonly BusinessData[], looks: Partial<BaseChart>): C {
  Object.assign(chart, looks)
  chart.fillChartSeries(rows)
  return chart
}

const charts = (...all: BaseChart[]): ResizableChartPanel => {
  const panel = new ResizableChartPanel()
  for (const chart of all) panel.addChartToPanel(chart)
  return panel
}

/** What each brand adds to the sales, and the sales beside their targets. */
export class OverallSalesReportScreen extends ReportChartScreen {
  constructor(entry: MobilityReports, team: readonly EmployeeDetail[]) {
    super(entry, team, {
      load: ({ empCode, accCode, startDate, endDate }) =>
        request(
          '',
          'MobileOverallSalesReportService',
          {
            USER: new User().with({ employeeID: empCode }).setPropertyValue('ACC_CODE', accCode),
            SELECTED_DATE: new SpecialityCoverageReportData().with({ startDate, endDate }),
            BRAND_CONTRIBUTION_INPUT_DATA: new StockistSalesData(),
          },
          { remote: true },
        ),
      show(answer) {
        const brands = answer.list(ChartViewData, 'BRAND_EXPOSURE_SALES_LIST')
        const sales = [
          ...answer.list(ChartViewData, 'TARGET_DETAILS_LIST'),
          ...answer.list(ChartViewData, 'SALES_DETAILS_LIST'),
        ]
        const total = brands.reduce((sum, brand) => sum + (brand.sum?.toNumber() ?? 0), 0)
        const contribution = drawn(new ColumnSeriesChart('severity', ['sum']), brands, {
          kind: 'pie',
          title: 'Brand Contribution',
          // Thin slices have no room for it.
          labelOf: ({ value }) => (value / total < 0.06 ? '' : `${Math.round((value / total) * 100)}%`),
          options: { plugins: { legend: { labels: { boxWidth: 12 } } } },
        })
        // Filled at once: a second filling would take the targets away.
        const targets = drawn(new GroupedSeriesChart('category', 'severity', 'sum'), sales, {
          title: 'Target vs Primary',
          colorOf: series => (series === 'Target' ? '#8CAAC0' : '#396383'),
          labelOf: ({ value }) => shortAmount(value),
        })
        return [charts(...(brands.length ? [contribution] : []), targets)]
      },
    })
  }
}

const visits = ['noMetDoctorsCount', 'oneTimeVisit', 'twoTimeVisit', 'threeTimeVisit', 'fourTimeVisit']
const visitNames = ['Not Met', '1 Time', '2 Times', '3 Times', '4 Times']

/** How many doctors were met, and how far their visits lie from the plan. */
export class DoctorCoverageChartScreen extends ReportChartScreen {
  constructor(entry: MobilityReports, team: readonly EmployeeDetail[]) {
    super(entry, team, {
      // Visits are planned by the month.
      isOfOneMonth: true,
      load: asked => request('REPORT', 'DOCTOR_COVERAGE_SERVICE', { FREQUNECY_VISIT_INPUT_DATA: asked }),
      show(answer) {
        const coverage = answer.list(FrequencyVisitReport, 'DOCTOR_COVERAGE_DATA')
        const ring = drawn(new ColumnSeriesChart('status', ['metCount']), coverage, {
          kind: 'doughnut',
          title: `Total Doctors - ${coverage[0]?.totalDoctors}`,
          colorOf: (_, status) => (status === 'Met' ? '#4EB547' : '#E44039'),
          labelOf: ({ value }) => String(value),
          options: { rotation: -90, circumference: 180, cutout: '80%' } as BaseChart['options'],
        })
        const analysis = drawn(
          new TypedSeriesChart('bar', visits.toReversed(), 'metCount'),
          answer.list(FrequencyVisitReport, 'FREQUENCY_VISIT_DETAILS'),
          {
            title: 'Coverage Analysis',
            stacked: true,
            colorOf: (series, planned) => visitColor(Number(planned), visits.indexOf(series)),
            labelOf: ({ value }) => String(value),
            options: {
              plugins: { legend: { display: false } },
              scales: { x: { title: { display: true, text: 'Planned visits a month' } } },
            },
          },
        )
        analysis.setChartTooltipFormatter(({ series, value }) => `${visitNames[visits.indexOf(series)]}: ${value}`)
        return [charts(...(coverage.length ? [ring] : []), analysis)]
      },
    })
  }
}

type ChartScreen = new (entry: MobilityReports, team: readonly EmployeeDetail[]) => ReportChartScreen

const screens: Record<string, ChartScreen> = {
  OVERALL_SALES: OverallSalesReportScreen,
  DOCTOR_COVERAGE: DoctorCoverageChartScreen,
}

/** The chart report of an entry; undefined for one that this version doesn't know. */
export function createReportScreen(entry: MobilityReports, team: readonly EmployeeDetail[]): PageContainer | undefined {
  const Screen = screens[entry.pageId ?? '']
  return Screen && new Screen(entry, team)
}
