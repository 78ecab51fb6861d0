import { readFileSync } from 'node:fs'
import { expect, onTestFinished, test } from 'vitest'
import { sql } from '../src/framework/sql.ts'
import { firmRows, startFirm } from './client.ts'
import { WebKit, webkitDriver } from './webkit.ts'

const today = new Date().setHours(0, 0, 0, 0)

// WebKit draws without the help of graphics hardware here: give it time on a busy machine.
const limit = { timeout: 240_000 }

test.runIf(webkitDriver)('a doctor’s call that is reported on an iPhone reaches the firm', limit, async () => {
  const visit = [
    sql`delete from cm_event where startdate >= ${today}`,
    sql`insert into cm_event(eventid, title, startdate, enddate, accountmanagercode, partycode, partytype, partyname,
      eventtype, createdon) values('V1', 'Meet Doctor', ${today}, ${today}, 'AM1', 'DR11', 'Customer', 'Dr Arun Naidu',
      'CALLPLAN', ${today})`,
    sql`insert into cm_event_attendees(attendeeid, eventid, attendeetype, attendeecode, attendeename,
      accountmanagercode, eventstatus, typeofevent, createdon) values('A1', 'V1', 'Employee', 'E1', 'Asha', 'AM1',
      'Pending', 'Planned Event', ${today})`,
  ]
  const firm = await startFirm(visit, readFileSync(new URL('access-handles.js', import.meta.url), 'utf8'))
  onTestFinished(firm.close)
  const phone = await WebKit.open()
  onTestFinished(() => phone.close())

  await phone.goto(firm.address)
  await phone.type('User ID', 'asha')
  await phone.type('Password', 'demo123')
  await phone.type('E-mail Address', 'asha@umbrix.example')
  await phone.tap('Register')
  await phone.seen('This phone is registered.')
  await phone.type('Password', 'demo123')
  await phone.tap('Login')
  await phone.seen('Your data is ready.')

  await phone.goto(`${firm.address}icon.svg`)
  await phone.goto(firm.address)
  await phone.type('Password', 'demo123')
  await phone.tap('Login')
  await phone.tap('Menu')
  await phone.tap('My Day')
  await phone.tap('Call Manager')
  await phone.tap('Start call')
  await phone.tap('Ok')
  await phone.tap('Dolunar')
  await phone.tap('Save')
  await phone.tap('No')
  await phone.tap('Regular Call')
  await phone.tap('OK')
  const met = sql`select event.reminder, log.detailcode from cm_event event
    join sfa_detailing_calllog log using(eventid) where event.eventid = 'V1'`
  await expect.poll(() => firmRows(met)).toEqual([{ reminder: 'met', detailcode: 'BR3' }])
})
