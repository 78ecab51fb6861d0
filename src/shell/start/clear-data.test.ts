import { expect, test } from 'vitest'
import { openFirm } from '../../../demo-server/test-firm.ts'
import { startClient } from '../../framework/execute.ts'
import { ServiceRegistry } from '../../framework/services.ts'
import { sql } from '../../framework/sql.ts'
import { deleteRows, watchChanges } from '../../framework/sync.ts'
import { loadRecords } from '../../records/index.ts'
import { clearingWarning } from './clear-data.ts'

test('what was deleted and not yet sent counts, too', async () => {
  const db = await openFirm()
  startClient({
    database: async () => db,
    services: new ServiceRegistry(),
    records: loadRecords,
    connectionType: () => 'none',
    busy: { show() {}, hide() {} },
  })
  await watchChanges(db)
  await db.write([sql`delete from fw_sync_delete_log`])
  expect(await clearingWarning()).toBe('')
  await db.write(deleteRows('asha', 'sfa_customer', 'customercode', 'D1'))
  expect(await clearingWarning()).toContain('have not been sent yet')
})
