import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { rows as lists } from '../../../../demo-server/data/lists.ts'
import { rows as settings } from '../../../../demo-server/data/settings.ts'
import { operations } from '../../../../demo-server/operations/secondary-sales.ts'
import { primaryInvoices } from '../../../../demo-server/primary-invoices.ts'
import { startOnlineClient } from '../../../../demo-server/test-client.ts'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import { getMonthYearText } from '../../../framework/days.ts'
import type { ServiceAreas } from '../../../framework/services.ts'
import { Sql } from '../../../framework/sql.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { SecondarySalesMaster } from '../../../records/secondary-sales.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { getSecondarySalesMonths } from '../statement-rules.ts'
import { SecondarySalesScreen } from './secondary-sales-screen.ts'

afterEach(() => vi.restoreAllMocks())

const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
const choose = async (field: string, option: string) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).click()
}
const closing = page.getByRole('spinbutton', { name: 'Closing(Qty) Corvelin 5 mg Tablets' })

const month = getSecondarySalesMonths()[1] ?? new Date()

/** The firm, and how a page with the stockist's statement is opened. */
async function startStatements(areas: ServiceAreas = operations) {
  const db = await openFirm(
    {
      ...(await lists(new Date(), true)),
      ...(await settings(new Date(), true)),
      osp_company_division: [{ divisionCode: 'DIV1', divisionName: 'Pharma', effectiveDate: new Date(0) }],
      sfa_stockist_master_data: [
        { stockistCode: 'ST1', stockistName: 'Depot' },
        { stockistCode: 'ST2', stockistName: 'Harbour' },
      ],
      sfa_dealer_stockist_map: [
        { stockistCode: 'ST1', accountManagerCode: 'AM1' },
        { stockistCode: 'ST2', accountManagerCode: 'AM2' },
      ],
    },
    await openSqlite(':memory:'),
  )
  const line = await startOnlineClient(db, areas)
  const open = async () => {
    pageNavigator.setHomePage(new SecondarySalesScreen())
    pageNavigator.showHomePage()
    await choose('Month', getMonthYearText(month))
    await choose('Stockist', 'Depot')
    await tap('GO')
  }
  return { db, line, open }
}

test("a stockist's month: what is typed is lost by nothing, and is handed in once", async () => {
  const { db, line, open } = await startStatements()
  await open()
  await tap('Enter Closing Details')
  await closing.fill('7')
  const invoice = page.getByRole('checkbox').last()
  await invoice.click()
  await tap('Ok')
  await tap('Save')
  await expect.element(page.getByText('Click on Submit Button')).toBeInTheDocument()
  await tap('Submit')
  await expect.element(invoice).not.toBeInTheDocument()
  await expect.element(closing).toHaveValue(7)

  await open()
  await tap('Enter Closing Details')
  await expect.element(closing).toHaveValue(7)
  line.lost = 'answer'
  await tap('Save')
  await tap('Yes')
  await tap('Ok')
  await expect.element(closing).toHaveValue(7)
  line.lost = undefined
  await tap('Save')
  await tap('Yes')
  await expect.element(page.getByText('saved successfully')).toBeInTheDocument()
  const [saved] = await db.rows(
    new Sql('select opening + receipts - sales as closing, count(*) over () as lines from server_statement_line'),
  )
  expect(saved).toEqual({ closing: 7, lines: 14 })
})

// The firm has ticked the first two of three.
test.each([
  ['unticked', 0, [1]],
  ['ticked', 2, [0, 1, 2]],
])('an invoice that was %s when the page was left stays so, with its pieces', async (_, at, arrived) => {
  const { db, open } = await startStatements()
  const invoices = primaryInvoices('ST1', 'DIV1', month)
  const tick = page.getByRole('checkbox', { name: invoices[at]?.number ?? '' })
  await open()
  await tap('Enter Closing Details')
  await closing.fill('7')
  await tick.click()
  await tap('Ok')

  await open()
  await tap('Enter Closing Details')
  await expect.element(closing).toHaveValue(7)
  await tap('Save')
  await tap('Yes')
  await expect.element(page.getByText('saved successfully')).toBeInTheDocument()
  const received = arrived.flatMap(i => invoices[i]?.lines ?? []).reduce((sum, { quantity }) => sum + quantity, 0)
  const numbers = 'select group_concat(number) from server_statement_invoice'
  const saved = await db.rows(
    new Sql(`select (${numbers}) as numbers, sum(receipts) as received from server_statement_line`),
  )
  expect(saved).toEqual([{ numbers: arrived.map(i => invoices[i]?.number).join(), received }])
})

test('a manager can go on to the stockist of another employee, and tick invoices as the firm said once, be it with a refusal', async () => {
  let answers = 0
  const { db } = await startStatements({
    SECONDARY_SALE: async () => {
      const services = (await operations.SECONDARY_SALE?.()) ?? {}
      return {
        ...services,
        async QUERY_SERVICE(context, db) {
          await services.QUERY_SERVICE?.(context, db)
          if (answers++) context.outputListData.delete('INVOICE_SELECTION_REQUIRED')
          else context.addOutputListData('MASTER_DATA_LIST', [new SecondarySalesMaster()])
        },
      }
    },
  })
  await db.write([
    new Sql("update sfa_account_manager_relation set parentacmcode = 'AM1' where accountmanagercode = 'AM2'"),
  ])
  pageNavigator.setHomePage(new SecondarySalesScreen())
  pageNavigator.showHomePage()
  await choose('Employee', 'Person 1')
  await choose('Stockist', 'Depot')
  await choose('Employee', 'Person 2')
  await choose('Stockist', 'Harbour')
  await choose('Month', getMonthYearText(month))
  await tap('GO')
  await expect.element(page.getByText('already uploaded')).toBeVisible()
  await choose('Stockist', 'Harbour')
  await choose('Month', getMonthYearText(month))
  await tap('GO')
  await expect.element(page.getByRole('checkbox').last()).toBeEnabled()
})
