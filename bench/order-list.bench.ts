import { expect, test } from 'vitest'
import { startCalls } from '../src/features/calls/screens/test-call.ts'
import { OrderProductListScreen } from '../src/features/orders/screens/order-product-list.ts'
import { always, trade } from '../src/features/orders/services/test-trade.ts'
import { Decimal } from '../src/framework/decimal.ts'
import { User } from '../src/framework/records/security.ts'
import { DealerDetail } from '../src/records/dealers.ts'
import { keepUnsaved } from '../src/shell/unsaved-entries.ts'
import { pageNavigator } from '../src/toolkit/navigator.ts'

const codes = Array.from({ length: 1000 }, (_, i) => `P${i}`)
const frame = 1000 / 60

/** How long the page works on a key, until what it shows stands. */
function press(input: HTMLInputElement, text: string): number {
  const start = performance.now()
  input.value = text
  input.dispatchEvent(new Event('input', { bubbles: true }))
  document.body.getBoundingClientRect()
  return performance.now() - start
}

test('a key in an order of 1,000 products, and one in its search', async () => {
  await startCalls(
    {
      ...trade,
      sfa_product: codes.map(productCode => ({
        productCode,
        productName: `Tablets ${productCode}`,
        bundleCode: 'B1',
        status: 'ACTIVE',
      })),
      sfa_product_group_map: codes.map(productCode => ({ groupMapId: productCode, groupId: 'G', productCode })),
      sfa_product_price_mapping: codes.map(productCode => ({
        productCode,
        state: 'KA',
        mrp: Decimal.from('112'),
        ...always,
      })),
      sfa_product_tax_group_map: codes.map(productCode => ({ id: productCode, productCode, groupCode: 'TGKA' })),
    },
    {},
  )
  keepUnsaved('ORDER,asha,RT1,', { lines: codes.map(code => [code, 7]) })
  const dealer = new DealerDetail().with({ dealerCode: 'RT1', category: 'RC' })
  const user = new User().with({ userID: 'asha' })
  const order = { orderId: 'O1', party: { dealer }, user, visit: undefined, colleagues: [], people: [] }
  pageNavigator.openPage(new OrderProductListScreen(order))
  while (!document.querySelector('.order-line')) await new Promise(requestAnimationFrame)
  const total = () => document.querySelector('.order-amount')?.textContent
  const before = total()
  const quantity = document.querySelectorAll<HTMLInputElement>('.order-line input[type=number]')[3] as HTMLInputElement
  const keys = ['1', '12', '120', '12', '1', '', '4', '42'].map(text => press(quantity, text))
  expect(total()).not.toBe(before)
  const search = document.querySelector('.order-search input') as HTMLInputElement
  const letters = ['p', 'p9', 'p99', 'p9', 'p', ''].map(text => press(search, text))
  for (const [name, times] of Object.entries({ keys, letters })) {
    console.log(`${name}: ${times.map(t => t.toFixed(1)).join(' ')} ms, limit ${frame.toFixed(1)}`)
    expect(Math.max(...times)).toBeLessThanOrEqual(frame)
  }
})
