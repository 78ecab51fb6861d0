import type { Services } from '../../framework/services.ts'
import type { Feature } from '../../shell/features.ts'

const coverage = () => import('./screens/coverage-screen.ts')
const locations = () => import('./screens/tagging-reports.ts')
const targets = () => import('./screens/sales-target-report.ts')

/** The service tables of the module "REPORT". */
const reports: readonly (() => Promise<Services>)[] = [
  async () => (await import('./services/visit-frequency.ts')).frequencyServices,
  async () => (await import('./services/call-reports.ts')).callReports,
  async () => (await import('./services/coverage.ts')).coverageServices,
  async () => (await import('./services/tagging-services.ts')).locationServices,
  async () => (await import('./services/trade-reports.ts')).tradeReports,
  async () => (await import('./services/brand-reports.ts')).brandReports,
  async () => (await import('./services/expense-month.ts')).expenseMonth,
]

export const feature: Feature = {
  screens: {
    OF0007: async () => new (await import('./screens/doctor-call-report.ts')).DoctorCallReportScreen(),
    OF0010: async () => new (await import('./screens/frequency-visit-screen.ts')).FrequencyVisitScreen(),
    OF0015: async () => new (await targets()).SalesTargetReportScreen(),
    OF0030: async () => new (await import('./screens/report-landing.ts')).ReportLandingScreen(),
    'OF0039*': async () => new (await import('./screens/team-calls.ts')).MyTeamCallsScreen(),
    'OF9139*': async () => new (await targets()).SalesTargetSummaryScreen(),
    'OF9140*': async () => new (await import('./screens/daily-call-report.ts')).DailyCallReportScreen(),
    '0F2728*': async () => new (await import('./screens/order-details-report.ts')).OrderDetailsReportScreen(),
    'CL0001*': async () => new (await coverage()).CustomerCoverageListScreen(),
    'CUSLTR1*': async () => new (await locations()).CustomerLocationTaggingScreen(),
    'MK0030*': async () => new (await import('./screens/monthly-expense-report.ts')).MonthlyExpenseReportScreen(),
    'OJCC01*': async () => new (await import('./screens/jcc-report.ts')).JccReportScreen(),
    'ORE0004*': async () => new (await import('./screens/retailer-invoice-report.ts')).RetailerInvoiceReportScreen(),
    'RETLTR1*': async () => new (await locations()).RetailerLocationTaggingScreen(),
    'SFA50038*': async () => new (await import('./screens/brand-detailing-report.ts')).BrandDetailingReportScreen(),
    'SFAD003*': async () => new (await coverage()).CustomerCoverageScreen(),
    'SFAD004*': async () => new (await import('./screens/mvd-coverage.ts')).MvdCoverageScreen(),
    'STLOCTAG*': async () => new (await locations()).StockistLocationReportScreen(),
  },
  services: {
    REPORT: async () => Object.assign({}, ...(await Promise.all(reports.map(load => load())))),
    CALL_MANAGER: async () => (await import('./services/call-reports.ts')).dailyCalls,
  },
  phoneServices: { CALL_MANAGER: async () => (await import('./services/day-rows.ts')).dayRowsForOtherCallers },
}
