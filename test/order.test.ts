import { afterAll, beforeAll, expect, test } from 'vitest'
import { Sql, sql } from '../src/framework/sql.ts'
import { Client, firmRows } from './client.ts'

let client: Client
beforeAll(async () => {
  client = await Client.ready([
    sql`insert into fw_system_parameter(id, module, submodule, key, value)
      values(9999, 'PURCHASE_ORDER', 'PURCHASE_ORDER_CONFIRMATION', 'REQUIRED', 'true')`,
  ])
})
afterAll(() => client.close())

const rows = (text: string) => firmRows(new Sql(text))

/** With the code that the shop has got. */
async function confirm(): Promise<void> {
  const { page } = client
  const codes = 'select body from server_text_message'
  const before = (await rows(codes).catch(() => [])).length
  await page.getByText('OTP', { exact: true }).click()
  await client.tap('Send OTP')
  await expect.poll(() => rows(codes).catch(() => [])).toHaveLength(before + 1)
  await client.type('Enter OTP', String((await rows(codes)).at(-1)?.body))
  await page.getByRole('dialog').getByRole('button', { name: 'Save Order' }).click()
}

test('an order at a shop reaches the firm, and a second one joins its visit', async () => {
  const { page } = client
  const line = page.locator('.order-line', { hasText: 'Corvelin 5 mg Tablets' })
  const start = async (): Promise<void> => {
    await page.getByRole('button', { name: 'Start call' }).first().click()
    await page.getByRole('option', { name: 'Old Market Agencies' }).click()
  }
  await client.open('Orders', 'Order Taking')
  await page.getByPlaceholder('Category Type*').click()
  await page.getByRole('option', { name: 'Pharmacy' }).click()
  await page.getByPlaceholder('Search').fill('apex')
  await start()
  await expect.poll(() => line.getByPlaceholder('Price.').inputValue()).toBe('90.00')

  await client.tap('Order Summary')
  await client.tap('Save Order')
  await page.getByText('Please Enter Valid Quantity.').waitFor()
  await client.tap('Ok')
  await client.tap('Back')

  await line.getByPlaceholder('Qty').fill('10')
  await line.getByRole('button', { name: 'Schemes' }).click()
  await client.type('Own Discount %', '10')
  await client.tap('OK')
  await line.getByText('10%').waitFor()
  expect(await line.locator('.line-figures').innerText()).toMatch(
    /Value\s+900.00\s+Discount\s+90.00\s+Tax\s+97.20\s+Total\s+907.20/,
  )
  await client.tap('Order Summary')
  await page.getByText('Total Order Value 907.20').waitFor()
  await client.tap('Save Order')
  await page.getByText('Order under Person').waitFor()
  await page.getByRole('option').first().click()
  await client.tap('OK')
  await confirm()
  await page.getByText('The order is saved.').waitFor()

  const visits = `from cm_event event join cm_event_attendees attendee using(eventid)
    where event.partyname = 'Apex Medicals' and event.startdate = ${new Date().setHours(0, 0, 0, 0)}`
  const orders = `select master.* from sfa_purchase_order_master master
    where eventid in (select event.eventid ${visits}) order by createdon`
  await expect.poll(() => rows(orders)).toHaveLength(1)
  expect(await rows(orders)).toMatchObject([
    { ordervalue: '810.00', totaltaxvalue: '97.20', totalordervalue: '907.20', totalquantity: 10, dealercode: 'SK02' },
  ])
  const visit = { eventtype: 'ORDER', title: 'Meet Retailer', eventstatus: 'met' }
  const found = await rows(`select event.eventid, event.eventtype, event.title, attendee.eventstatus ${visits}`)
  expect(found).toEqual([{ ...visit, eventid: expect.stringMatching(/^OD-/) }])

  const confirmed = await rows('select filetype from sfa_purchase_order_confirmation_file_details')
  expect(confirmed).toEqual([{ filetype: 'OTP' }])

  // Without a network, and confirmed by a picture.
  await client.phone.setOffline(true)
  await start()
  await page.getByPlaceholder('Qty').first().fill('2')
  await client.tap('Order Summary')
  await client.tap('Save Order')
  await client.tap('OK')
  const chooser = page.waitForEvent('filechooser')
  await client.tap('Open Gallery')
  await (await chooser).setFiles('public/icon.svg')
  await page.locator('.chosen-picture').waitFor()
  await page.getByRole('dialog').getByRole('button', { name: 'Save Order' }).click()
  await page.getByText('The order is saved.').waitFor()
  await page.route('**/fileUpload', route => route.abort())
  await client.phone.setOffline(false)
  await client.open('Tools', 'Synchronize')
  await page.getByText('still wait on this phone: 1').waitFor()
  await client.tap('Ok')
  await page.unroute('**/fileUpload')
  await client.open('Tools', 'Synchronize')
  await page.getByText('Everything is up to date.').waitFor()
  await expect.poll(() => rows(orders)).toHaveLength(2)
  expect(await rows(`select event.eventid ${visits}`)).toEqual([{ eventid: found[0]?.eventid }])
  // The save still sends in the background: where its picture is may reach the firm after the synchronisation.
  const proofs = `select image.id from sfa_purchase_order_confirmation_file_details proof
    join sfa_customer_image_map image on image.imagepath = proof.filepath || proof.filename`
  await expect.poll(() => rows(proofs)).toHaveLength(1)
})
