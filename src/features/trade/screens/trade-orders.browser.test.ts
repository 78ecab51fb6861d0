import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Rows } from '../../../../demo-server/test-firm.ts'
import { Sql } from '../../../framework/sql.ts'
import { phone } from '../../../shell/phone.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { trade } from '../../orders/test-trade.ts'
import { feature } from '../index.ts'
import { FmcgDayPlanScreen } from './day-plan-screen.ts'

const on = (module: string, subModule: string, key: string) => ({ module, subModule, key, value: 'true' })

const shop: Rows = {
  ...trade,
  sfa_dealer_detail: [{ dealerCode: 'RT1', dealerName: 'Corner Shop', category: 'RC', status: 'Approved' }],
  sfa_product_description: ['Blue M', 'Blue L', 'Red M'].map(kind => {
    const [color, size] = kind.split(' ')
    return { productCode: 'P1', color, size }
  }),
  fw_system_parameter: [
    on('FMCG_CALL_MANAGER', 'ORDER_SCREEN', 'MATRIX_REQUIRED'),
    on('ORDER_OWN_DISCOUNT_FREE', 'IS_ENABLE', 'ORDER_OWN_DISCOUNT_FREE_IS_ENABLE'),
  ],
}

async function open(rows: Rows = {}, settings: Parameters<typeof startCalls>[1] = {}) {
  const { db } = await startCalls({ ...shop, ...rows }, settings, 1, [feature])
  pageNavigator.setHomePage(new FmcgDayPlanScreen())
  pageNavigator.showHomePage()
  await page.getByRole('switch').click()
  await expect.element(page.getByText('Corner Shop')).toBeVisible()
  return db
}

const tap = (name: string) => page.getByRole('button', { name, exact: true }).first().click()
const cell = (kind: string) => page.getByRole('spinbutton', { name: `Quantity Cardio 10 - ${kind}` })
const told = page.getByRole('alertdialog')
const total = () => document.querySelector('.page-container:not([hidden]) .order-amount')?.textContent

test('an order is taken in a grid, outlives a break, and makes the party a met one', async () => {
  const db = await open()
  await tap('Start call')
  await tap('Summary')
  await expect.element(told).toHaveTextContent('You should take order for atlease one brand')
  await told.getByRole('button', { name: 'Ok' }).click()
  await tap('Cardio 10')
  await cell('Blue - M').fill('4')
  await cell('Red - M').fill('6')
  expect(total()).toBe('1008.00')
  // The product doesn't come in this colour and size.
  expect(document.querySelectorAll('.matrix-cells input:disabled')).toHaveLength(1)

  await tap('Back')
  await expect.element(told).toHaveTextContent('Do You want to cancel the order ?')
  await told.getByRole('button', { name: 'No' }).click()
  pageNavigator.goBack()
  await tap('Start call')
  await expect.poll(total).toBe('1008.00')

  await expect.poll(() => phone.store.get('UNSAVED_CALLS')).toContain('Red')
  const typed = (await phone.store.get('UNSAVED_CALLS')) ?? ''
  await tap('Summary')
  await tap('Continue')
  await tap('Save Order')
  await expect.element(page.getByText('The order is saved.')).toBeVisible()
  await expect.element(page.getByText('Already Met')).toBeVisible()
  const lines = await db.rows(new Sql('select color, size, quantity, ordervalue from sfa_purchase_order_item'))
  expect(lines).toEqual([
    { color: 'Blue', size: 'M', quantity: 4, ordervalue: '360.00' },
    { color: 'Red', size: 'M', quantity: 6, ordervalue: '540.00' },
  ])
  // As if the client had been closed just then.
  await phone.store.set('UNSAVED_CALLS', typed)
  await tap('Start call')
  await expect.poll(total).toBe('0.00')
})

test('an own offer counts for all colours and sizes, and only one at a time', async () => {
  await open({
    fw_system_parameter: [
      ...(shop.fw_system_parameter ?? []),
      on('PURCHASE_ORDER', 'PRODUCT_LIST_REQUIRED', 'SELECTION_MODE'),
    ],
  })
  await tap('Start call')
  await cell('Blue - L').fill('5')
  await cell('Red - M').fill('5')
  await tap('Own Scheme')
  await page.getByRole('textbox', { name: 'Discount : ' }).fill('10')
  await page.getByRole('spinbutton').last().fill('1')
  await tap('OK')
  await expect.element(told).toHaveTextContent('Please give any one discount or free count...')
  await told.getByRole('button', { name: 'Ok' }).click()
  await page.getByRole('spinbutton').last().fill('')
  await tap('OK')
  expect(total()).toBe('907.20')
  expect(page.getByText('Discount : 10% - 45.00').elements()).toHaveLength(2)
})

test('only a firm that limits credits needs the network for an order', async () => {
  await open({}, { CUSTOMER_CREDIT_LIMIT: { VALIDATION: 'true' } })
  await tap('Start call')
  await expect.element(told).toHaveTextContent('Kindly enable internet to find customer credit limit')
  expect(pageNavigator.currentPage).toBeInstanceOf(FmcgDayPlanScreen)
})
