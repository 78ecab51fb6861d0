import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { FrameworkContext } from '../../../framework/context.ts'
import { addMonths, getFirstDateOfMonth, getMonthYearText, getToday } from '../../../framework/days.ts'
import { startClient } from '../../../framework/execute.ts'
import { ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import { ServiceRegistry } from '../../../framework/services.ts'
import { readRequest, writeAnswer } from '../../../framework/wire.ts'
import { loadRecords } from '../../../records/index.ts'
import { EmployeeDetail, EmployeeDivision } from '../../../records/people.ts'
import { ReportData } from '../../../records/reports.ts'
import { CallCoverageData } from '../../../records/reports-coverage.ts'
import { SecondarySales } from '../../../records/secondary-sales.ts'
import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { setEmployeeDetailList } from '../../../shell/employee.ts'
import { joinFeatures } from '../../../shell/features.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { EffortDashboardScreen } from './effort-dashboard-screen.ts'
import { SalesDashboardScreen } from './sales-dashboard-screen.ts'

class Home extends PageContainer {}

/** What the server was asked, without the charts. */
let asked: FrameworkContext[] = []
let network: 'wifi' | 'none' = 'wifi'
/** Holds an answer back, or fails it. */
let line: (request: FrameworkContext) => unknown
let effort: CallCoverageData[] = []

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
const shown = (selector: string): string[] =>
  [...(pageNavigator.currentPage?.el.querySelectorAll(selector) ?? [])].map(el => el.textContent ?? '')
const periods = (): string[] =>
  asked.map(context => `${context.operation.includes('SELECTED') ? 'team' : 'top'} ${filterOf(context).month}`)
const filterOf = (context: FrameworkContext): ReportData =>
  context.input(ReportData, 'FILTER_DETAILS') ?? new ReportData()

const person = (territory: string, above: string, empName: string, partyType: string, fileType: string) =>
  new SecondarySales().with({ accountManagerCode: territory, id: above, empName, partyType, fileType, hqCode: '72%' })

function answer(context: FrameworkContext): void {
  const on = new SystemParameterData().with({ value: 'TRUE' })
  const period = filterOf(context).month ?? ''
  const below = context.input(SecondarySales, 'SELECTED_DATA')?.accountManagerCode
  const people = below
    ? [person('AM1', 'AM3', 'Asha', 'MR', period), person('AM2', 'AM3', '<b>Ravi</b>', 'ABM', period)]
    : [person('am3', '', 'Meera', 'ABM', period)]
  context
    .addInputData('MONTH_REQUIRED', on)
    .addInputData('COVERAGE_REQUIRED', on)
    .addInputData('SELECTED_MONTH_DESC', new StockistSalesData().with({ month: `All of ${period}` }))
    .addOutputListData('HIERARCHY_SALES_EMP_LIST', [new ListValue().with({ description: 'SMR, MR' })])
    .addOutputListData('HIERARCHY_SALES_LIST', below === 'AM2' ? [] : people)
    .addOutputListData('DIVISION_DETAILS', [
      new EmployeeDivision().with({ divisionID: 'DIV1', divisionName: 'Pharma' }),
      new EmployeeDivision().with({ divisionID: 'DIV2', divisionName: 'Trade' }),
      new EmployeeDivision().with({ divisionID: 'DIV3', divisionName: 'Surgery' }),
    ])
    .addOutputListData('GET_EMPLOYEEES_EFFORT_LIST', effort)
}

beforeEach(async () => {
  asked = []
  network = 'wifi'
  line = () => {}
  const records = await loadRecords()
  vi.spyOn(window, 'fetch').mockImplementation(async (_, init) => {
    if (network === 'none') throw new TypeError('Failed to fetch')
    const context = new FrameworkContext()
    readRequest(String(init?.body), context, records)
    const isChart = context.module === 'OVERALLSALES_MODULE'
    if (!isChart) {
      asked.push(context)
      await line(context)
      answer(context)
    }
    return new Response(writeAnswer(context))
  })
  startClient({
    database: () => Promise.reject(new Error('The dashboards need no database')),
    services: new ServiceRegistry(),
    records: async () => records,
    connectionType: () => network,
    busy: { show: () => {}, hide: () => {} },
  })
  const member = { accountManagerCode: 'AM3', employeeCode: 'E3', loggedInUser: 'TRUE' }
  setEmployeeDetailList([
    new EmployeeDetail().with({ ...member, divisionID: 'DIV1', divisionName: 'Pharma' }),
    new EmployeeDetail().with({ accountManagerCode: 'AM4', divisionID: 'DIV2', divisionName: 'Trade' }),
  ])
  joinFeatures([{ screens: { OF001: async () => new Home('DAY') } }])
  pageNavigator.setHomePage(new Home('HOME'))
  pageNavigator.showHomePage()
})
afterEach(() => {
  vi.restoreAllMocks()
  for (const box of document.querySelectorAll<HTMLDialogElement>('dialog')) box.remove()
})

async function openSales(): Promise<void> {
  pageNavigator.openPage(new SalesDashboardScreen())
  await expect.poll(() => shown('.collapsible-title')).toEqual(['Meera - ABM'])
}

test('a team is opened from its leader, kept for the way back, and asked for anew with another period', async () => {
  await openSales()
  expect(shown('.card-steps button')).toEqual(['>Team'])
  const [first] = asked.map(filterOf)
  expect([first?.startDate, first?.endDate]).toEqual([getFirstDateOfMonth(getToday()), undefined])
  expect(asked[0]?.input(StockistSalesData, 'SELECTED_MONTH')?.divisionCode).toBe('DIV1')

  await tap('> Team')
  await expect.poll(() => shown('.collapsible-title')).toEqual(['Asha - MR', '<b>Ravi</b> - ABM'])
  expect(shown('.card-steps button')).toEqual(['<Up', 'View', '<Up', 'View', '>Team'])
  pageNavigator.currentPage?.goBack()
  await tap('> Team')
  expect(periods()).toEqual(['top Monthly', 'team Monthly'])

  await tap('QTD')
  await expect.poll(() => shown('.card-figure').join()).toContain('Quarterly')
  expect(shown('.collapsible-title')).toEqual(['Asha - MR', '<b>Ravi</b> - ABM'])
  expect(periods().slice(2)).toEqual(['top Quarterly', 'team Quarterly'])
  expect(filterOf(asked[3] as FrameworkContext).endDate).toBeInstanceOf(Date)
  await page.getByText('<b>Ravi</b> - ABM').click()
  await tap('> Team')
  await expect.element(page.getByText('There is nobody below <b>Ravi</b>.')).toBeVisible()
})

test('figures never stand under a period that they are not of', async () => {
  await openSales()
  let arrive = (): void => {}
  const late = new Promise<void>(resolve => {
    arrive = resolve
  })
  line = context => filterOf(context).month === 'Quarterly' && late
  await tap('QTD')
  await tap('YTD')
  await expect.poll(() => shown('.dashboard-month')).toEqual(['All of Yearly'])
  arrive()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(shown('.dashboard-month')).toEqual(['All of Yearly'])

  network = 'none'
  await tap('MTD')
  await page.getByRole('button', { name: 'Ok' }).click()
  expect(shown('[aria-pressed=true]')).toEqual(['YTD'])
  expect(shown('.dashboard-month')).toEqual(['All of Yearly'])
})

test('"My figures" keeps the month of the sales, and shows no quarter as the month of the field work', async () => {
  await openSales()
  const before = getMonthYearText(addMonths(-1, getToday()))
  await page.getByRole('combobox', { name: 'MONTH' }).click()
  await page.getByRole('option', { name: before }).click()
  await tap('My figures')
  await expect.poll(() => asked.length).toBe(3)
  expect(asked.at(-1)?.input(StockistSalesData, 'SELECTED_MONTH')?.month).toBe(before)

  effort = [new CallCoverageData().with({ empName: 'Meera', role: 'ABM', divisionCode: 'DIV1', userAccMgr: 'AM3' })]
  vi.mocked(window.fetch).mockResolvedValueOnce(new Response('', { status: 503 }))
  pageNavigator.openPage(new EffortDashboardScreen())
  await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible()
  await tap('QTD')
  await expect.poll(() => shown('.dashboard-month')).toEqual(['All of Quarterly'])
  await page.getByRole('button', { name: 'Team' }).click()
  await expect.poll(() => shown('.dashboard-team')).toEqual(['Team of Meera'])
  await tap('My figures')
  await expect.poll(() => shown('.dashboard-month')).toEqual(['All of Monthly'])
  expect(shown('.dashboard-team')).toEqual([])
})

test('cards always show some sales', async () => {
  await openSales()
  await page.getByRole('checkbox', { name: 'Primary' }).click()
  await expect.element(page.getByRole('checkbox', { name: 'Primary' })).toBeChecked()
  await expect.poll(() => asked.length).toBe(2)
  expect(shown('.card-figure > span')).toEqual(['Target', 'Pri Sal', 'Pri Ach'])
})

test('without a network the day’s calls take the page’s place; a server that fails can be asked again', async () => {
  vi.mocked(window.fetch).mockResolvedValueOnce(new Response('', { status: 503 }))
  pageNavigator.openPage(new SalesDashboardScreen())
  await tap('Try again')
  await expect.poll(() => shown('.collapsible-title')).toEqual(['Meera - ABM'])

  network = 'none'
  pageNavigator.openPage(new SalesDashboardScreen())
  await expect.element(page.getByText('Please check your internet connection!!')).toBeVisible()
  await expect
    .poll(() => [pageNavigator.currentPage, pageNavigator.homePage].map(at => at?.pageId))
    .toEqual(['DAY', 'DAY'])
  await tap('Ok')
})

test('field work stands once below each name, by the divisions that there are', async () => {
  const work = (empName: string, role: string | undefined, divisionCode: string, userAccMgr: string) =>
    new CallCoverageData().with({ empName, role, divisionCode, userAccMgr, divisionName: `In ${divisionCode}` })
  effort = [
    work('Meera', 'ABM', 'div1', 'AM3'),
    work('Meera', 'ABM', 'DIV2', 'AM3'),
    work('Ravi', undefined, 'DIV9', 'AM2'),
    work('Ravi', undefined, 'DIV2', 'AM2'),
    work('Asha', 'MR', 'DIV1', 'AM1'),
  ]
  pageNavigator.openPage(new EffortDashboardScreen())
  await expect
    .poll(() => shown('.dashboard-person, .collapsible-title'))
    .toEqual(['Meera - ABM', 'In div1', 'In DIV2', 'Ravi', 'In DIV2', 'Asha - MR', 'In DIV1'])
  expect(shown('.card-steps')).toEqual(['more...>Team', 'more...>Team', 'more...>Team', 'more...'])

  await tap('YTD')
  await expect.poll(() => asked.length).toBe(2)
  await page.getByRole('button', { name: 'My figures' }).click()
  await expect.poll(() => shown('.dashboard-month')).toEqual(['All of Monthly'])
  expect(asked.length).toBe(2)

  // The firm offers a division that nobody of the team has.
  await page.getByRole('combobox', { name: 'DIVISION' }).click()
  await page.getByRole('option', { name: 'Surgery' }).click()
  await expect.poll(() => asked.at(-1)?.input(EmployeeDivision, 'SELECTED_DIVISION')?.divisionID).toBe('DIV3')
})
