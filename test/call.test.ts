import { afterAll, beforeAll, expect, test } from 'vitest'
import { formatDate } from '../src/framework/dates.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { Client, firmRows } from './client.ts'

const today = getToday()
const doctors = { DR11: 'Dr Arun Naidu', DR12: 'Dr Geeta Shetty', DR13: 'Dr Harish Gupta' }

/** A visit of today, whatever weekday it is; the first who takes part has planned it. */
const visit = (type: string, code: string, name: string, who: Record<string, string> = { E1: 'Pending' }): Sql[] => [
  sql`insert into cm_event(eventid, title, startdate, enddate, accountmanagercode, partycode, partytype, partyname,
      eventtype, createdon) values(${code}, 'Meet Doctor', ${today}, ${today},
      ${Object.keys(who)[0]?.replace('E', 'AM')}, ${code}, ${type}, ${name}, 'CALLPLAN', ${today})`,
  ...Object.entries(who).map(
    ([employee, status]) => sql`insert into cm_event_attendees(attendeeid, eventid, attendeetype, attendeecode,
      attendeename, accountmanagercode, eventstatus, typeofevent, createdon) values(${code + employee}, ${code},
      'Employee', ${employee}, ${employee}, ${employee.replace('E', 'AM')}, ${status}, 'Planned Event', ${today})`,
  ),
]

/** Only this client names these tables. */
const ownTables = `fw_mobile_menu fw_mobile_app_version fw_user_device sfa_competitor_brand sfa_customer_wise_potential
  sfa_customer_available_time sfa_customer_contact sfa_customer_education sfa_customer_support_order
  sfa_hospital_bed_details sfa_invoice_payment sfa_rcpa_own_competitor_details sfa_simple_app_datas
  sfa_stockist_stock_review`.split(/\s+/)

/** A firm's server that makes none of them on the phones, sends no rows of the first three, and has texts in all columns. */
const serverOfItsOwn = [
  ...ownTables.map(name => sql`delete from fw_mobile_setup_script where script like ${`%${name}(%`}`),
  ...ownTables.slice(0, 3).map(name => new Sql(`update ${name} set syncstamp = null`)),
  sql`update fw_mobile_setup_script set script = replace(script, ' integer', ' text')`,
]

let client: Client
beforeAll(async () => {
  client = await Client.ready([
    ...serverOfItsOwn,
    sql`delete from cm_event where startdate >= ${today}`,
    ...Object.entries(doctors).flatMap(([code, name]) => visit('Customer', code, name)),
    ...visit('Customer', 'DR14', 'Dr Usha Kamath', { E2: 'met', E1: 'Pending' }),
    ...visit('Chemist', 'CH01', 'Shanti Medicals'),
    ...visit('Hospital', 'HO01', 'Kesarpur General Hospital'),
  ])
})
afterAll(() => client.close())

const cardOf = (party: string) => client.page.locator('.party-card', { hasText: party }).filter({ visible: true })
const start = (party: string) => cardOf(party).getByRole('button', { name: 'Start call' }).click()
const showTab = (name: string) => client.page.getByRole('tab', { name }).click()
async function order(product: string, quantity: string): Promise<void> {
  const field = client.page.locator(`#${product}`).filter({ visible: true })
  await field.fill(quantity)
  // The styles of several files meet here, and the row's room is the name's.
  expect((await field.boundingBox())?.width).toBeLessThan(120)
}

async function chooseType(): Promise<void> {
  await client.page.getByText('Regular Call').click()
  await client.tap('OK')
}

/** What the firm knows of the party's visits from today on, with a row for each who takes part. */
const visits = (party: string) =>
  firmRows(sql`select round((event.startdate - ${today}) / 86400000.0) as day, event.enddate >= event.startdate as ends,
      event.reminder, event.hospitalcode as hospital,
      attendee.attendeecode as who, attendee.typeofevent as kind, attendee.eventstatus as status,
      (select group_concat(own.status) from sfa_call_attendance own where own.eventid = event.eventid) as attendance,
      (select group_concat(own.quantity) from sfa_pob_details own where own.eventid = event.eventid) as ordered
    from cm_event event join cm_event_attendees attendee using(eventid)
    where event.partyname = ${party} and event.startdate >= ${today} order by event.startdate, who`)

const planned = {
  day: 0,
  ends: 1,
  reminder: null,
  hospital: null,
  who: 'E1',
  kind: 'Planned Event',
  attendance: null,
  ordered: null,
}
const met = { ...planned, reminder: 'met', status: 'met', attendance: 'met' }

async function reportDoctor(name: string): Promise<void> {
  await start(name)
  await client.tap('Ok')
  await client.page.getByRole('checkbox', { name: 'Dolunar', exact: true }).check()
  await showTab('POB')
  await order('PR06', '5')
  await client.tap('Save')
  await client.tap('No')
  await chooseType()
  await cardOf(name).getByText('Planned Event').waitFor()
}

test('a doctor’s call reaches the firm: at once, or with the next one when there was no network', async () => {
  await client.open('My Day', 'Call Manager')
  const whole = [{ ...met, ordered: '5' }]
  await reportDoctor(doctors.DR11)
  await expect.poll(() => visits(doctors.DR11)).toEqual(whole)
  const details = sql`select event.calltype, log.detailcode from cm_event event join sfa_detailing_calllog log using(eventid)
    where event.eventid = 'DR11'`
  expect(await firmRows(details)).toEqual([{ calltype: 'CT01', detailcode: 'BR3' }])

  await client.phone.setOffline(true)
  await reportDoctor(doctors.DR12)
  expect(await visits(doctors.DR12)).toEqual([{ ...planned, status: 'Pending' }])

  await client.phone.setOffline(false)
  await reportDoctor(doctors.DR13)
  for (const doctor of Object.values(doctors)) await expect.poll(() => visits(doctor)).toEqual(whole)
})

test('a chemist’s audit, short expiry and order reach the firm, whether the visit was planned or not', async () => {
  const { page } = client
  const report = async (shop: string): Promise<void> => {
    await start(shop)
    await page.getByLabel('Corvelin, My Qty').fill('10')
    await client.tap('Corvelin: competitors')
    await page.getByLabel('Norcor').fill('10')
    await client.tap('Add a brand')
    await client.type('Brand', 'Home made')
    await page.getByRole('dialog').getByPlaceholder('Qty').last().fill('5')
    await client.tap('OK')
    await showTab('Short Expiry')
    await page.getByLabel('Dolunar Gel 30 g, Expiry Qty').fill('3')
    await page.getByLabel('Dolunar Gel 30 g, expiry date').fill(formatDate(addDays(today, 30), 'dd-MM-yyyy'))
    await showTab('POB')
    await order('PR06', '7')
    await client.tap('Save')
    await client.tap('No')
    await cardOf(shop).getByText('Planned Event').waitFor()
  }
  await client.open('My Day', 'Call Manager')
  await report('Shanti Medicals')
  await page.getByRole('switch').filter({ visible: true }).click()
  await client.tap('Search by name')
  await page.getByRole('switch').filter({ visible: true }).last().click()
  await page.getByRole('searchbox', { name: 'Search by name' }).filter({ visible: true }).fill('lotus')
  await report('Lotus Medicals')

  const entries = (shop: string) =>
    firmRows(sql`select line.soldquantity as own, line.compquantity as others, rival.quantity as rival,
        named.competitorbrandname as brand, named.quantity as named, expiry.remainingqty as expiring,
        round((expiry.expiredate - ${today}) / 86400000.0) as days
      from cm_event event join sfa_rcpa audit using(eventid) join sfa_rcpa_detail line using(rcpaid)
      join sfa_rcpa_competitor_details rival using(rcpaid) join sfa_rcpa_own_competitor_details named using(rcpaid)
      join sfa_short_expiry expiry on expiry.eventid = event.eventid where event.partyname = ${shop}
        and event.startdate = ${today}`)
  const entered = { own: 10, others: 15, rival: 10, brand: 'HOME MADE', named: 5, expiring: 3, days: 30 }
  for (const [shop, kind] of [
    ['Shanti Medicals', 'Planned Event'],
    ['Lotus Medicals', 'UnPlanned Event'],
  ] as const) {
    await expect.poll(() => visits(shop)).toEqual([{ ...met, kind, ordered: '7' }])
    expect(await entries(shop)).toEqual([entered])
  }
})

test('at a hospital one doctor is met, and another’s visit is cancelled and planned anew', async () => {
  const { page } = client
  await client.open('My Day', 'Hospital Calls')
  await start('Kesarpur General Hospital')
  await start('Dr Anil Mehta')
  await client.tap('Ok')
  await page.getByRole('checkbox', { name: 'Dolunar', exact: true }).check()
  await client.tap('Save')
  await client.tap('No')
  await chooseType()
  await cardOf('Dr Anil Mehta').getByText('Planned Event').waitFor()

  await cardOf('Dr Kavita Kulkarni').getByRole('button', { name: 'More' }).click()
  await client.tap('Cancel Call')
  await page.getByPlaceholder('Reason').click()
  await page.getByRole('option', { name: 'Doctor on leave' }).click()
  await client.type('Reschedule Date', formatDate(addDays(today, 1), 'dd-MM-yyyy'))
  await client.tap('Save')
  await cardOf('Dr Kavita Kulkarni').getByText('Not Met').waitFor()
  await client.tap('Back')

  await expect
    .poll(() => visits('Dr Kavita Kulkarni'))
    .toEqual([
      { ...planned, kind: 'UnPlanned Event', status: 'not met', attendance: 'not met' },
      { ...planned, day: 1, status: 'Pending' },
    ])
  expect(await visits('Dr Anil Mehta')).toEqual([{ ...met, hospital: 'HO01' }])
  expect(await visits('Kesarpur General Hospital')).toEqual([met])
})

test('a stockist’s stock, payment and order reach the firm', async () => {
  const { page } = client
  await client.open('My Day', 'Stockist Calls')
  await start('Old Market Agencies')
  await client.type('Current Closing', '20')
  await showTab('Payment Details')
  await client.type('Cheque / DD', '004711')
  await client.type('Bank Name', 'River Bank')
  await client.tap('Save')
  await page.getByText('Please enter amount').waitFor()
  await client.tap('Ok')
  await client.type('Amount', '1250.50')
  await showTab('Order Details')
  await order('PR06', '12')
  await client.tap('Save')
  await cardOf('Old Market Agencies').getByText('Planned Event').waitFor()
  await expect
    .poll(() => visits('Old Market Agencies'))
    .toEqual([{ ...met, kind: 'UnPlanned Event', attendance: null, ordered: '12' }])
  const left = sql`select review.closestock, payment.chequenumber, payment.paidamount from sfa_stockist_stock_review review
    join sfa_invoice_payment payment using(stockistcode) where review.stockistcode = 'SK02' and review.createdby = 'E1'`
  expect(await firmRows(left)).toEqual([{ closestock: 20, chequenumber: '004711', paidamount: '1250.5' }])
})

test('who joins a colleague’s call answers for it and is met there, too', async () => {
  await client.open('My Day', 'Call Manager')
  await start('Dr Usha Kamath')
  await client.page.getByText('JccSurvey is available for the doctor').waitFor()
  await client.tap('Ok')
  await showTab('Joint Call')
  await client.page.getByRole('radio', { name: 'Fairly' }).first().check()
  await client.tap('Save')
  await chooseType()
  await cardOf('Dr Usha Kamath').getByText('Planned Event').waitFor()
  const theirs = { ...planned, status: 'met', attendance: 'met' }
  await expect.poll(() => visits('Dr Usha Kamath')).toEqual([theirs, { ...theirs, who: 'E2' }])
  const answers = sql`select surveyanswerid, fromjccempcode, tojccempcode from sfa_survey_jccinput where eventid = 'DR14'`
  expect(await firmRows(answers)).toEqual([{ surveyanswerid: 'SQ7-A2', fromjccempcode: 'E1', tojccempcode: 'E2' }])
})

test('a chemist who is changed keeps what his form doesn’t show', async () => {
  const { page } = client
  const shop = () =>
    firmRows(sql`select category, tinnumber, (select count(*) from cm_email_address where addressownerid = dealercode)
        as mails from sfa_dealer_detail where dealercode = 'CH01'`)
  await client.open('Customers', 'Chemists')
  await cardOf('Shanti Medicals').getByRole('button', { name: 'Edit' }).click()
  await client.type('TIN Number', '29AB')
  await client.tap('Save')
  await page.getByText('Chemist details updated successfully.').waitFor()
  await expect.poll(shop).toEqual([{ category: 'CTPHA', tinnumber: '29AB', mails: 0 }])
})
