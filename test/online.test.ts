import { afterAll, beforeAll, expect, test } from 'vitest'
import { sql } from '../src/framework/sql.ts'
import { Client, firmRows } from './client.ts'

const today = new Date().setHours(0, 0, 0, 0)
let client: Client

beforeAll(async () => {
  client = await Client.open([
    sql`update fw_system_parameter set value = 'OF001' where key = 'MOBILE-HOME-PAGE'`,
    sql`delete from cm_event where startdate = ${today}`,
  ])
  const { phone } = client
  await phone.grantPermissions(['geolocation'])
  await phone.setGeolocation({ latitude: 17.61, longitude: 77.52 })
  await client.workOnline()
  await client.register()
  await client.login()
})
afterAll(() => client.close())

test('a presentation is shown from the phone, and a call whose answer got lost is stored once, also when it was changed', async () => {
  const { page, phone } = client
  await client.open('E-Detailing', 'Content Download')
  await client.tap('Download Corvelin')
  await page.getByText('Download completed!!!').waitFor()
  await client.tap('Ok')
  await expect.poll(() => page.getByTitle('Not on this phone yet').filter({ visible: true }).count()).toBe(8)
  await client.tap('Back')
  expect(await firmRows(sql`select 1 from sfa_detailing_content where localfilepath is not null`)).toEqual([])

  await page.getByRole('switch').click()
  const start = async (doctor: string) => {
    await page.locator('.party-card', { hasText: doctor }).getByRole('button', { name: 'Start call' }).click()
    await client.tap('Ok')
  }
  const save = async () => {
    await client.tap('Save')
    await client.tap('No')
    await page.getByText('Regular Call').click()
    await client.tap('OK')
  }
  const saveAgain = async () => {
    await save()
    await page.getByText('This was already saved at the first try.').waitFor()
    await client.tap('Ok')
  }
  await start('Dr Harish Gupta')
  await client.tap('E-Detailing')
  await client.tap('CORVELIN')
  await expect.poll(() => page.locator('.zoom-box img').first().isVisible()).toBe(true)
  await page.locator('.detailing-tools').getByRole('button', { name: 'Back' }).click()
  await client.loseAnswer('SAVE_CUSTOMER_DATA')
  await save()
  await client.tap('Ok')
  await phone.setGeolocation({ latitude: 17.6101, longitude: 77.5201 })
  await saveAgain()
  await page.getByRole('button', { name: 'Menu' }).waitFor()

  await start('Dr Rohan Joshi')
  await page.getByRole('checkbox', { name: 'Corvelin' }).check()
  await client.loseAnswer('SAVE_CUSTOMER_DATA')
  await save()
  await client.tap('Ok')
  await page.getByRole('checkbox', { name: 'Dolunar' }).check()
  await page.getByRole('checkbox', { name: 'Corvelin' }).uncheck()
  await saveAgain()
  await page.getByRole('button', { name: 'Menu' }).waitFor()
  const calls = sql`select event.partyname || ' ' || brand.bundlename as call from cm_event event
    join sfa_detailing_calllog log using(eventid) join sfa_product_bundle brand on brand.bundlecode = log.detailcode
    where event.startdate = ${today} order by event.createdon`
  await expect
    .poll(async () => (await firmRows(calls)).map(({ call }) => call))
    .toEqual(['Dr Harish Gupta Corvelin', 'Dr Rohan Joshi Corvelin'])
})

test('an order whose answer got lost is one order, with the lines that it had last', async () => {
  const { page } = client
  await client.open('Orders', 'Order Taking')
  await page.getByPlaceholder('Category Type*').click()
  await page.getByRole('option', { name: 'Pharmacy' }).click()
  await client.type('Search', 'apex')
  const start = async () => {
    await page.getByRole('button', { name: 'Start call' }).first().click()
    await page.getByRole('option', { name: 'Old Market Agencies' }).click()
  }
  await start()
  const quantities = page.locator('.order-line').getByPlaceholder('Qty')
  await quantities.nth(0).fill('3')
  await quantities.nth(1).fill('2')
  const save = async () => {
    await client.tap('Save Order')
    await page.getByRole('option').first().click()
    await client.tap('OK')
  }
  await client.tap('Order Summary')
  await page.getByText('Total Order Value').waitFor()
  await client.loseAnswer('DEALER_ORDER_SAVE')
  await save()
  await client.tap('Ok')
  await client.tap('Back')
  await quantities.nth(0).fill('5')
  await quantities.nth(1).fill('')
  await client.tap('Back')
  await start()
  await expect.poll(() => quantities.nth(0).inputValue()).toBe('5')
  await client.tap('Order Summary')
  await save()
  await page.getByText('The order is saved.').waitFor()
  const lines = sql`select item.quantity, master.totalquantity from sfa_purchase_order_master master
    join sfa_purchase_order_item item using(orderid) join cm_event event using(eventid)
    where event.partyname = 'Apex Medicals' and event.startdate = ${today}`
  await expect.poll(() => firmRows(lines)).toEqual([{ quantity: 5, totalquantity: 5 }])
})
