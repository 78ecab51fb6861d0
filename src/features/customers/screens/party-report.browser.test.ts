import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { feature } from '../index.ts'

test('customers are found by a part of the name, and those without a picture can get one', async () => {
  const { open } = await startCalls(
    { sfa_customer_image_map: [{ ownerid: 'D1', imageTo: 'Customer', imagePath: 'd1.jpg' }] },
    {},
    1,
    [feature],
  )
  open()
  const report = await feature.screens?.['menu054*']?.()
  if (report) pageNavigator.openPage(report)
  const shown = () => [...document.querySelectorAll('.page-container:not([hidden]) .docname')].map(el => el.textContent)
  const search = page.getByPlaceholder('Customer Name')
  await expect.poll(shown).toEqual(['Dr 1', 'Dr 2', 'Dr 3', 'Dr 4'])
  await search.fill('r 2')
  expect(shown()).toEqual(['Dr 2'])
  await search.fill('  ')
  expect(shown()).toHaveLength(4)
  expect(page.getByRole('button', { name: 'Edit' }).elements()).toHaveLength(3)

  await page.getByRole('button', { name: /Dr 2/ }).click()
  await expect.element(page.getByText('2 Main Road')).toBeVisible()
  await page.getByRole('button', { name: 'Back' }).click()
  await page.getByRole('button', { name: 'Edit' }).first().click()
  await expect.element(page.getByRole('heading', { name: 'Customer Image Upload' })).toBeVisible()
})
