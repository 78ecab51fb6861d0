import { afterAll, beforeAll, expect, test } from 'vitest'
import { sql } from '../src/framework/sql.ts'
import { Client, firmRows } from './client.ts'

let client: Client
beforeAll(async () => {
  client = await Client.ready()
})
afterAll(() => client.close())

/** What the demo server has written to its file by now of claims that were made on the phone. */
async function claimed() {
  const items = await firmRows(sql`
    select item.expensecode, item.expenseamount from sfa_expense_dailyclaimsmaster_detail claim
    join sfa_expense_dailyclaimsitem_detail item on item.claimid = claim.claimid
    where claim.createdby = 'E1' order by item.expensecode`)
  return items.map(item => [item.expensecode, item.expenseamount])
}

test('a day is claimed by its road, and what changes is calculated anew before it is saved', async () => {
  const { page } = client
  page.setDefaultTimeout(8000)
  const choose = async (field: string, value: string): Promise<void> => {
    await page.getByPlaceholder(field, { exact: true }).click()
    await page.getByRole('option', { name: value, exact: true }).click()
  }
  const find = async (field: string, town: string): Promise<void> => {
    await page.getByPlaceholder(field, { exact: true }).pressSequentially(town)
    await page.getByRole('option', { name: `${town}, Suvarna, India`, exact: true }).click()
  }
  const told = async (text: string): Promise<void> => {
    await page.getByRole('alertdialog').getByText(text).waitFor()
    await client.tap('Ok')
  }
  await client.open('My Claims', 'Expenses')
  await find('From*', 'Kesarpur')
  await client.tap('Go')
  await told('Please enter To place')
  await find('To*', 'Nilganga')
  const distance = page.getByPlaceholder('Distance')
  await expect.poll(() => distance.inputValue()).toMatch(/^\d+\.\d+$/)
  const km = Number(await distance.inputValue())
  await choose('Station*', 'Outstation')
  await choose('Travel Mode*', 'Two Wheeler')
  await client.tap('Go')
  await page.getByText(`Total KM: ${km.toFixed(2)}`).waitFor()
  await page.locator('#exhead003').fill('350')
  await page.keyboard.press('Tab')
  await page.getByText('PARKING should not be greater than 200.00').waitFor()

  // One way: half the road, and nothing can be saved for the whole.
  await page.getByText('One Way').click()
  const half = Number(await distance.inputValue())
  expect(half).toBeCloseTo(km / 2, 1)
  await client.tap('Save')
  await told('Please Click on Go Button')
  await client.tap('Go')
  await client.tap('Add Monthly')
  await client.tap('Save')
  await page.getByText('Expenses added successfully.').waitFor()
  await expect.poll(claimed).toEqual([
    ['exhead001', (half * 4).toFixed(2)],
    ['exhead002', '900.00'],
    ['exhead003', '200.00'],
    ['exhead004', '500.00'],
    ['exhead005', '0.00'],
  ])
})
