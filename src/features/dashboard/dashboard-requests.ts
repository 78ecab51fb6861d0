import { type FrameworkContext, NO_CONNECTIVITY } from '../../framework/context.ts'
import { getMonthYearText, getToday } from '../../framework/days.ts'
import type { BusinessData } from '../../framework/record.ts'
import type { EmployeeDivision } from '../../records/people.ts'
import type { Product } from '../../records/products.ts'
import { ReportData } from '../../records/reports.ts'
import type { CallCoverageData } from '../../records/reports-coverage.ts'
import type { SecondarySales } from '../../records/secondary-sales.ts'
import { StockistSalesData } from '../../records/stockist-sales.ts'
import { loginSession } from '../../shell/login-session.ts'
import { type RequestOptions, request } from '../../shell/request.ts'
import type { SalesKind } from './screens/brand-contribution.ts'

export type Period = 'Monthly' | 'Quarterly' | 'Yearly'

/** What the figures of a dashboard are of. */
export interface Asked {
  division?: EmployeeDivision | undefined
  period: Period
  /** The first day of the month that counts when the period is a month. */
  month?: Date | undefined
  /** Which sales the cards show. */
  kinds: ReadonlySet<SalesKind>
}

/** Without a month of its own the period is the one that today lies in. */
function filterDetails({ period, month }: Pick<Asked, 'period' | 'month'>): ReportData {
  const today = getToday()
  const days = period === 'Monthly' && month ? { startDate: month } : { startDate: today, endDate: today }
  return new ReportData().with({ ...days, month: period })
}

const monthOf = ({ period, month }: Asked): Date | undefined => (period === 'Monthly' ? month : undefined)

function selectedMonth(asked: Asked): StockistSalesData {
  const fromDate = monthOf(asked)
  const month = fromDate && getMonthYearText(fromDate)
  return new StockistSalesData().with({ fromDate, month, divisionCode: asked.division?.divisionID })
}

/** The figures live on the server only, in every mode. */
const ask = (
  module: string,
  action: string,
  asked: Asked,
  data: Record<string, BusinessData | undefined>,
  options: RequestOptions = {},
): Promise<FrameworkContext> =>
  request(module, action, { FILTER_DETAILS: filterDetails(asked), ...data }, { remote: true, action: true, ...options })

/** Without a network a page of lists may give way to another. */
const list = { handles: [NO_CONNECTIVITY] }

/** The sales of the user, or those of the people below someone. */
export function loadSales(asked: Asked, above?: SecondarySales): Promise<FrameworkContext> {
  const SELECTED_MONTH = selectedMonth(asked)
  if (!above) return ask('SECONDARY_SALES', 'GET_TORS_EMPLOYEE_HIERARCHICAL_SALES', asked, { SELECTED_MONTH }, list)
  above.with({ checkBox: false, startDate: monthOf(asked) })
  const data = { SELECTED_DATA: above, SELECTED_MONTH }
  return ask('SECONDARY_SALES', 'GET_TORS_SELECTED_EMPLOYEE_DETAILS_SALES', asked, data, list)
}

/** The brands from which the user may choose for someone's contribution. */
export const loadBrands = (asked: Asked, person: SecondarySales): Promise<FrameworkContext> =>
  ask('OVERALLSALES_MODULE', 'BRAND_SELECTION_MOBILE', asked, {
    BRAND_SELECTION_INPUT_DATA: selectedMonth(asked),
    SELECTED_EMPLOYEE_DETAILS: person.with({ startDate: monthOf(asked) }),
  })

/** What these brands, or all, add to someone's sales; the user goes on meanwhile. */
export const loadBrandContribution = (
  asked: Asked,
  person: SecondarySales,
  brands: readonly Product[],
): Promise<FrameworkContext> =>
  ask(
    'OVERALLSALES_MODULE',
    'SEARCH_ACTION_MOBILE',
    asked,
    {
      BRAND_CONTRIBUTION_INPUT_DATA: loginSession.sessionEmployee,
      SELETED_DIVISION: asked.division,
      SELECTED_EMPLOYEE_LIST: person.with({ startDate: monthOf(asked) }),
    },
    { quiet: true, answerLists: { SELECTED_BRAND_LIST: brands } },
  )

const effort =
  (action: string, options?: RequestOptions) =>
  (asked: Asked, person?: CallCoverageData): Promise<FrameworkContext> =>
    ask(
      'EFFORT_AND_PERFORMANCE',
      action,
      asked,
      {
        SELETED_EMP_DETAILS: person?.with({ Startdate: monthOf(asked) }),
        SELECTED_DIVISION: asked.division,
      },
      options,
    )

/** The field work of the user, or of the people below someone. */
export const loadEffort = effort('GET_ALL_DETAILS', list)

/** One person's work by speciality. */
export const loadEffortDetails = effort('GET_POPUP_DETAILS')
