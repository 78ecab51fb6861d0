import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { getToday } from '../../../framework/days.ts'
import { Sql } from '../../../framework/sql.ts'
import { MoleculeData } from '../../../records/brands.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { phone, setPhone } from '../../../shell/phone.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { feature as detailing, openTradePlayer } from '../index.ts'

test("a shop is shown a molecule's brands; all that it has seen belongs to one visit, as its order will", async () => {
  const brands = ['B1', 'B2', 'B3']
  const { db, open } = await startCalls(
    {
      sfa_product_bundle: brands.map(bundleCode => ({
        bundleCode,
        moleculeCode: bundleCode === 'B3' ? 'OTHER' : 'MO',
      })),
      sfa_detailing: brands.map(id => ({ id, detailingCode: id, detailingLabel: `Brand ${id}` })),
      sfa_detailing_icon: brands.map(id => ({ detailingId: id, detailingCode: id })),
      sfa_detailing_content: brands.map(id => ({
        contentID: id,
        detailingId: id,
        detailingCode: id,
        mimeType: 'Image',
        localFilePath: `${id}.svg`,
      })),
    },
    {},
    1,
    [detailing],
  )
  const picture = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'
  const files = {
    ...phone.files,
    find: async () => undefined,
    read: async () => new File([], 'a.svg'),
    address: () => picture,
  }
  setPhone({ ...phone, files })
  open()
  const place = { latitude: '12.9', longitude: '77.5' }
  const call = new CallManagerData().with({ partyCode: 'RT1', partyName: 'Shop', startDate: getToday(), ...place })
  const start = vi.fn()
  await openTradePlayer(call, new MoleculeData().with({ moleculeCode: 'MO' }), start)
  const icon = (name: string) => page.getByRole('button', { name })
  await icon('Brand B1').click()
  await expect.poll(() => document.querySelector('.zoom-box img')).toBeTruthy()
  await expect.element(icon('Brand B3')).not.toBeInTheDocument()
  await icon('Brand B2').click()
  await expect.element(icon('Brand B2')).toHaveAttribute('aria-current', 'true')
  await vi.waitFor(async () => expect(await db.rows(new Sql('select * from sfa_content_trp'))).toHaveLength(1))
  await icon('Start call').last().click()
  expect(start).toHaveBeenCalledOnce()
  await vi.waitFor(async () => expect(await db.rows(new Sql('select * from sfa_content_trp'))).toHaveLength(2))
  const { eventId } = call
  expect(await db.rows(new Sql('select distinct eventid from sfa_content_trp'))).toEqual([{ eventid: eventId }])
  expect(await db.rows(new Sql('select eventid, partycode, eventtype, latitude, longitude from cm_event'))).toEqual([
    { eventid: eventId, partycode: 'RT1', eventtype: 'ORDER', ...place },
  ])
  expect(await db.rows(new Sql('select attendeeid, eventstatus from cm_event_attendees'))).toEqual([
    { attendeeid: call.attendeeId, eventstatus: 'met' },
  ])
})
