import { isVacant, vacantTerritory } from '../../src/features/reports/services/scope.ts'
import type { FrameworkContext } from '../../src/framework/context.ts'
import type { Database } from '../../src/framework/database.ts'
import { formatDate } from '../../src/framework/dates.ts'
import { getToday } from '../../src/framework/days.ts'
import { Decimal } from '../../src/framework/decimal.ts'
import { stepMonth } from '../../src/framework/month-grid.ts'
import { User } from '../../src/framework/records/security.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'
import type { EmployeeDetail } from '../../src/records/people.ts'
import { ChartViewData, MobilityReports, ReportData } from '../../src/records/reports.ts'
import { SpecialityCoverageReportData } from '../../src/records/reports-coverage.ts'
import { SalesTarget } from '../../src/records/sales-targets.ts'
import { teamOf } from '../../src/shell/team.ts'
import { brands, products } from '../data/products.ts'
import { primaryInvoices } from '../primary-invoices.ts'

/** The chart reports, by the page that draws them; all roles see them. */
const reports = { OVERALL_SALES: 'Overall Sales', DOCTOR_COVERAGE: 'Doctor Coverage' }

interface Sales {
  product: (typeof products)[number]
  month: Date
  target: Decimal
  sold: Decimal
}

/**
 * What the firm has delivered of each product to the stockists of these people in a month. A stockist can serve several of
 * them, and somebody can stand there twice: each delivery counts once.
 */
async function deliveries(db: Database, people: readonly EmployeeDetail[], month: Date): Promise<Map<string, Decimal>> {
  const sums = new Map<string, Decimal>()
  for (const division of new Set(people.map(({ divisionID = '' }) => divisionID))) {
    const territories = people
      .filter(({ divisionID = '' }) => divisionID === division)
      .map(({ accountManagerCode }) => accountManagerCode)
    const stockists = await db.rows(
      sql`select distinct stockistcode as code from sfa_dealer_stockist_map where accountmanagercode in (${territories})`,
    )
    for (const { code } of stockists)
      for (const { product, value } of primaryInvoices(String(code), division, month).flatMap(({ lines }) => lines))
        sums.set(product.code, (sums.get(product.code) ?? Decimal.zero).plus(value))
  }
  return sums
}

/** Sales and targets by product: a tenth more than on average in the three months before. */
export async function salesOf(db: Database, people: readonly EmployeeDetail[], month: Date): Promise<Sales[]> {
  const [sold, ...before] = await Promise.all([0, -1, -2, -3].map(n => deliveries(db, people, stepMonth(month, n))))
  return products.flatMap(product => {
    const sum = Decimal.sum(before.map(one => one.get(product.code)))
    const target = sum.times(11).over(30, 0)
    return target.sign ? [{ product, month, target, sold: (sold?.get(product.code) ?? Decimal.zero).round(0) }] : []
  })
}

/** The months from the first to the last, whichever was named first; a year of them at most. */
function monthsBetween(start: Date, end = start): Date[] {
  const [first, last] = [start, end].map(date => stepMonth(date, 0)).sort((a, b) => a.getTime() - b.getTime())
  return Array.from({ length: 12 }, (_, n) => stepMonth(first ?? start, n)).filter(month => month <= (last ?? end))
}

const targetRow = (sales: readonly Sales[], about: Partial<SalesTarget>): SalesTarget => {
  const totalTarget = Decimal.sum(sales.map(({ target }) => target))
  const netValue = Decimal.sum(sales.map(({ sold }) => sold))
  const totalAchievement = totalTarget.sign ? netValue.times(100).over(totalTarget, 0).toNumber() : undefined
  return new SalesTarget().with({ totalTarget, netValue, totalAchievement, ...about })
}

/** The user's team, or the one of it that is named: an employee, or a territory that is vacant. */
async function asked(context: FrameworkContext, db: Database, user?: User): Promise<EmployeeDetail[]> {
  const vacant = await vacantTerritory(context, db, user?.getPropertyValue('ACC_CODE') as string | undefined)
  if (vacant) return [vacant]
  const team = await teamOf(context, db)
  const employeeCode = user?.employeeID
  const isOther = employeeCode && employeeCode !== context.session.employeeCode
  return isOther ? team.filter(member => member.employeeCode === employeeCode && !isVacant(member)) : team
}

export const operations: ServiceAreas = {
  Report: async () => ({
    async ReportThumbnailService(context, db) {
      const entries = Object.entries(reports).map(([pageId, reportName]) =>
        new MobilityReports().with({ pageId, reportName, iconPath: 'reports/', iconName: `${pageId}.svg` }),
      )
      context.addOutputListData('THUMBNAIL_GRID_LIST', entries)
      context.addOutputListData('EMPLOYEE_DETAIL_LIST', await teamOf(context, db))
    },
  }),

  '': async () => ({
    async MobileOverallSalesReportService(context, db) {
      const people = await asked(context, db, context.input(User, 'USER'))
      const { startDate = getToday(), endDate } = context.input(SpecialityCoverageReportData, 'SELECTED_DATE') ?? {}
      const months = monthsBetween(startDate, endDate)
      const sales = (await Promise.all(months.map(month => salesOf(db, people, month)))).flat()
      const point = (category: string, severity: string, sum: Decimal): ChartViewData =>
        new ChartViewData().with({ category, severity, sum })
      const byMonth = (severity: string, key: 'target' | 'sold'): ChartViewData[] =>
        months.map(month => {
          const ofMonth = sales.filter(one => one.month === month)
          return point(formatDate(month, 'MMM'), severity, Decimal.sum(ofMonth.map(one => one[key])))
        })
      const contribution = brands
        .map(({ code, name }) => {
          const ofBrand = sales.filter(({ product }) => product.brand === code)
          return point('', name, Decimal.sum(ofBrand.map(({ sold }) => sold)))
        })
        .filter(({ sum }) => sum?.sign)
      if (contribution.length) context.addOutputListData('BRAND_EXPOSURE_SALES_LIST', contribution)
      context.addOutputListData('TARGET_DETAILS_LIST', byMonth('Target', 'target'))
      context.addOutputListData('SALES_DETAILS_LIST', byMonth('Primary', 'sold'))
    },
  }),

  REPORT: async () => ({
    async SALES_TARGET_DATA(context, db) {
      const month = context.input(ReportData, 'SELECTED_MONTH')?.startDate ?? getToday()
      const sales = await salesOf(db, await teamOf(context, db), month)
      const rows = sales.map(one => targetRow([one], { productCode: one.product.code, productName: one.product.name }))
      context.addOutputListData('SALES_TARGET_DATA', rows)
    },

    /** The last half year, the latest month first. */
    async SALES_TARGET_SUMMARY(context, db) {
      const people = await teamOf(context, db)
      const months = Array.from({ length: 6 }, (_, n) => stepMonth(getToday(), -n))
      const rows = await Promise.all(
        months.map(async month =>
          targetRow(await salesOf(db, people, month), { month: formatDate(month, 'MMM'), year: month.getFullYear() }),
        ),
      )
      context.addOutputListData('SALES_TARGET_DATA', rows)
    },
  }),
}
