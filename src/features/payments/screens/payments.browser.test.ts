import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { operations } from '../../../../demo-server/operations/payments.ts'
import { startOnlineClient } from '../../../../demo-server/test-client.ts'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { Sql } from '../../../framework/sql.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { InvoiceListScreen } from './invoice-list-screen.ts'

afterEach(() => vi.restoreAllMocks())

const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
const choose = async (mode: string) => {
  await page.getByRole('combobox', { name: 'Payment Mode' }).click()
  await page.getByRole('option', { name: mode }).click()
}
const amount = page.getByLabelText('Amount', { exact: true })

/** A shop's invoice of 500.50, opened to be paid. */
async function openInvoice() {
  const db = await openFirm(
    {
      sfa_purchase_order_master: [
        { orderId: 'PO1', partyCode: 'C1', accountManagerCode: 'AM1', totalOrderValue: Decimal.from('500.50') },
      ],
      fw_list_value: ['Cash', 'Cheque'].map(description => ({
        domain: 'PAYMENT_MODE',
        code: description,
        description,
      })),
    },
    await openSqlite(':memory:'),
  )
  const line = await startOnlineClient(db, operations)
  pageNavigator.setHomePage(new InvoiceListScreen('secondary'))
  pageNavigator.showHomePage()
  await page.getByText('Party Name :City Chemist').click()
  const paid = async () => {
    const payments = await db.rows(
      new Sql('select paidamount, paymentmethod, chequenumber from server_payment order by rowid'),
    )
    return payments.map(row => Object.values(row).join())
  }
  /** The firm has the payment, and the phone hasn't heard of it. */
  const payUnheard = async (rupees: string) => {
    await amount.fill(rupees)
    line.lost = 'answer'
    await tap('Save')
    await tap('Ok')
    line.lost = undefined
  }
  return { payUnheard, paid }
}

test('an invoice is paid to the paisa, once, and not beyond its balance', async () => {
  const { payUnheard, paid } = await openInvoice()
  await choose('Cheque')
  await page.getByLabelText('Cheque No.').fill('x1')
  await choose('Cash')
  await amount.fill('500.75')
  await tap('Save')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Paid amount should not greater than balance')
  await tap('Ok')

  await amount.fill('0.99')
  await tap('Save')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('should not give less than')
  await tap('Ok')

  await payUnheard('300')
  await amount.fill('500.10')
  await tap('Save')
  await page.getByText('Party Name :City Chemist').click()
  await expect.element(page.getByText('0.40')).toBeInTheDocument()
  await choose('Cash')
  await amount.fill('0.4')
  await tap('Save')
  await expect.element(page.getByText('No invoices to pay.')).toBeInTheDocument()
  expect(await paid()).toEqual(['500.10,Cash,', '0.40,Cash,'])
})

test.each([
  ['is the same one, corrected', '', ['200.00,Cash,']],
  ['is another one after "Clear"', 'Clear', ['300.00,Cash,', '200.00,Cash,']],
  ['is another one when the page is opened later', 'Back', ['300.00,Cash,', '200.00,Cash,']],
])('what is paid after a payment whose answer was lost %s', async (_, before, expected) => {
  const { payUnheard, paid } = await openInvoice()
  await choose('Cash')
  await payUnheard('300')
  if (before) await tap(before)
  if (before === 'Back') await page.getByText('Party Name :City Chemist').click()
  if (before) await choose('Cash')
  await amount.fill('200')
  await tap('Save')
  await expect.element(page.getByText('Payment saved successfully.')).toBeInTheDocument()
  expect(await paid()).toEqual(expected)
})

test('who has gone on to another page while the payment was sent stays there', async () => {
  await openInvoice()
  await choose('Cash')
  await amount.fill('200')
  const next = new InvoiceListScreen('secondary')
  const save = page.getByRole('button', { name: 'Save', exact: true }).element() as HTMLElement
  save.click()
  pageNavigator.openPage(next)
  await expect.element(page.getByText('Payment saved successfully.')).toBeInTheDocument()
  expect(pageNavigator.currentPage).toBe(next)
})
