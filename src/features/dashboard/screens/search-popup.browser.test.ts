import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Product } from '../../../records/products.ts'
import { BrandSearchPopup } from './search-popup.ts'

test('ticks outlast a search, and "All" ticks what it has found', async () => {
  const names = ['Corvelin', 'Dolunar', 'Corvelin', 'Cormax']
  const brands = names.map((productName, n) => new Product().with({ productCode: `BR${n}`, productName }))
  let chosen: (string | undefined)[] = []
  const popup = new BrandSearchPopup(records => {
    chosen = records.map(({ productCode }) => productCode)
  })
  popup.fill(brands, ({ productCode }) => productCode === 'BR1')
  popup.centerPopup()
  const all = page.getByRole('checkbox', { name: 'All' })
  await page.getByPlaceholder('Brand Name').fill('corv')
  await expect.poll(() => document.querySelectorAll('.list-row').length).toBe(2)
  await all.click()
  await page.getByPlaceholder('Brand Name').fill('')
  await expect.element(all).not.toBeChecked()
  await page.getByText('Dolunar').click()
  await page.getByRole('button', { name: 'OK' }).click()
  expect(chosen).toEqual(['BR0', 'BR2'])
  expect(popup.showing).toBe(false)
})
