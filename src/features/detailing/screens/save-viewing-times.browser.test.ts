import { afterEach, expect, test, vi } from 'vitest'
import { startOnlineClient } from '../../../../demo-server/test-client.ts'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import { getToday } from '../../../framework/days.ts'
import { sql } from '../../../framework/sql.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { DetailingContent } from '../../../records/detailing.ts'
import { feature } from '../index.ts'
import { ViewingTimes } from '../viewing-times.ts'
import { saveContentViewingTime } from './save-viewing-times.ts'

afterEach(() => vi.restoreAllMocks())

test('times that do not reach the server are sent again', async () => {
  const db = await openFirm({}, await openSqlite(':memory:'))
  const line = await startOnlineClient(db, feature.services ?? {})
  const times = new ViewingTimes(new CallManagerData().with({ partyCode: 'D1', startDate: getToday() }), 'E1')
  times.show(new DetailingContent().with({ contentID: 'PAGE1' }))
  line.lost = 'request'
  const wait = vi.spyOn(window, 'setTimeout').mockImplementation(again => {
    line.lost = undefined
    queueMicrotask(again as () => void)
    return 0 as never
  })
  await saveContentViewingTime(times)
  expect(wait).toHaveBeenCalledOnce()
  expect(await db.rows(sql`select contentid, customercode from sfa_content_trp`)).toEqual([
    { contentid: 'PAGE1', customercode: 'D1' },
  ])
  expect(document.querySelector('.message-box')).toBeNull()
})
