import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { FrameworkContext } from '../../framework/context.ts'
import { Database } from '../../framework/database.ts'
import { addDays, getToday } from '../../framework/days.ts'
import { startClient } from '../../framework/execute.ts'
import { SystemParameterData } from '../../framework/records/foundation.ts'
import { ServiceRegistry } from '../../framework/services.ts'
import { sql } from '../../framework/sql.ts'
import { writeAnswer } from '../../framework/wire.ts'
import { openSqlite } from '../../platform/sqlite-client.ts'
import { loadRecords } from '../../records/index.ts'
import { SyncLockApproval } from '../../records/locks.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { element } from '../../toolkit/widget.ts'
import { newSyncPage } from './sync-lock-screen.ts'

afterEach(() => vi.restoreAllMocks())

const asked = 'Ask your manager to unlock it?'

test.each([
  ['who has never asked', undefined, asked],
  ['whom the manager has refused', 'rts003', asked],
  ['whose request waits', 'rts001', 'is waiting for your manager'],
])('the locked synchronisation, for %s', async (_, reporttostatus, told) => {
  document.body.replaceChildren(
    Object.assign(element('input'), { id: 'communication-mode', value: 'OFFLINE-ONLINE', hidden: true }),
  )
  const db = new Database(await openSqlite(':memory:'))
  await db.write([sql`create table fw_user_sync_log(userid)`, sql`insert into fw_user_sync_log values('asha')`])
  const records = await loadRecords()
  const details = (context: FrameworkContext): void => {
    const last = new SyncLockApproval().with({ requesteddate: addDays(getToday(), -9) })
    context.addOutputListData('SYSTEM_PARAMETER_LIST', [new SystemParameterData().with({ value: '3' })])
    context.addOutputListData('USER_SYNC_LOG_LIST', [last])
  }
  startClient({
    database: async () => db,
    services: new ServiceRegistry({ SYNC_LOCK: async () => ({ GET_SYNC_LOCK_DETAILS: details }) }),
    records: async () => records,
    connectionType: () => 'wifi',
    busy: { show: () => {}, hide: () => {} },
  })
  const answer = new FrameworkContext()
  if (reporttostatus) answer.addOutputData('SYNC_LOCK_STATUS', new SyncLockApproval().with({ reporttostatus }))
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response(writeAnswer(answer)))
  pageNavigator.openPage(await newSyncPage())
  await expect.element(page.getByText(told)).toBeVisible()
})
