import { afterAll, beforeAll, expect, test } from 'vitest'
import { sql } from '../src/framework/sql.ts'
import { Client, firmRows } from './client.ts'

const today = new Date().setHours(0, 0, 0, 0)
const doctors = { DR11: 'Dr Arun Naidu', DR12: 'Dr Geeta Shetty', DR13: 'Dr Harish Gupta' }

/** The day holds one visit to each of the doctors, whatever weekday it is. */
const plan = Object.entries(doctors).flatMap(([code, name]) => [
  sql`insert into cm_event(eventid, title, startdate, enddate, accountmanagercode, partycode, partytype, partyname, eventtype,
      createdon, syncstamp) values(${code}, 'Meet Doctor', ${today}, ${today}, 'AM1', ${code}, 'Customer', ${name}, 'CALLPLAN',
      ${today}, 1)`,
  sql`insert into cm_event_attendees(attendeeid, eventid, attendeetype, attendeecode, attendeename, accountmanagercode,
      eventstatus, typeofevent, createdon, syncstamp) values(${code}, ${code}, 'Employee', 'E1', 'Asha', 'AM1', 'Pending',
      'Planned Event', ${today}, 1)`,
])

let client: Client
beforeAll(async () => {
  client = await Client.ready([
    sql`update fw_system_parameter set value = 'OF001' where key = 'OFFLINE-HOME-PAGE'`,
    sql`delete from cm_event where startdate = ${today}`,
    ...plan,
  ])
})
afterAll(() => client.close())

/** Today's finished calls at the doctor, with how many rows of each kind came along. */
const calls = (doctor: string) =>
  firmRows(sql`select event.reminder, attendee.eventstatus, event.calltype is not null as typed,
      (select count(*) from sfa_call_attendance own where own.eventid = event.eventid) as attendance,
      (select count(*) from sfa_detailing_calllog own where own.eventid = event.eventid) as brands,
      (select group_concat(quantity) from sfa_pob_details own where own.eventid = event.eventid) as ordered
    from cm_event event join cm_event_attendees attendee using(eventid)
    where event.partyname = ${doctor} and event.startdate = ${today} and event.reminder = 'met'`)

async function report(doctor: string): Promise<void> {
  const { page } = client
  const card = page.locator('.party-card', { hasText: doctor })
  await card.getByRole('button', { name: 'Start call' }).click()
  await client.tap('Ok')
  await page.getByRole('checkbox', { name: 'Dolunar', exact: true }).check()
  await page.getByRole('tab', { name: 'POB' }).click()
  await page.locator('#PR06').filter({ visible: true }).fill('5')
  await client.tap('Save')
  await client.tap('No')
  await page.getByText('Regular Call').click()
  await client.tap('OK')
  await card.getByText('Planned Event').waitFor()
}

test('a doctor’s call reaches the firm: at once, or with the next one when there was no network', async () => {
  const whole = [{ reminder: 'met', eventstatus: 'met', typed: 1, attendance: 1, brands: 1, ordered: '5' }]
  await report(doctors.DR11)
  await expect.poll(() => calls(doctors.DR11)).toEqual(whole)

  await client.phone.setOffline(true)
  await report(doctors.DR12)
  expect(await calls(doctors.DR12)).toEqual([])

  await client.phone.setOffline(false)
  await report(doctors.DR13)
  for (const doctor of Object.values(doctors)) await expect.poll(() => calls(doctor)).toEqual(whole)
})
