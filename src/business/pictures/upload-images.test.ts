import { expect, test, vi } from 'vitest'
import { openFirm } from '../../../demo-server/test-firm.ts'
import { feature } from '../../features/pictures/index.ts'
import { startClient } from '../../framework/execute.ts'
import { ServiceRegistry } from '../../framework/services.ts'
import { sql } from '../../framework/sql.ts'
import type { Platform } from '../../platform/index.ts'
import { setPhone } from '../../shell/phone.ts'
import { uploadPendingImages } from './upload-images.ts'

test('pictures go up together, each under a name of its own; those that fail stay pending', async () => {
  vi.stubGlobal('document', { getElementById: () => ({ value: 'OFFLINE-ONLINE' }) })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const db = await openFirm({
    sfa_customer_image_map: [
      { id: 1, ownerid: 'D1', imageTo: 'Customer', localFilePath: 'a.jpg' },
      { id: 2, imageTo: 'Dealer', localFilePath: 'b.jpg' },
      { id: 3, imageTo: 'Dealer', localFilePath: 'c.jpg' },
      { id: 4, ownerid: 'D2', imageTo: 'Customer', localFilePath: 'gone.jpg' },
      { id: 5, ownerid: 'D3', imageTo: 'Customer', localFilePath: 'd.jpg', imagePath: 'sent/before.jpg' },
      { id: 6, ownerid: 'D4', imageTo: 'Customer', localFilePath: 'e.jpg', createdBy: 'E2' },
    ],
  })
  startClient({
    database: async () => db,
    services: new ServiceRegistry(feature.services ?? {}),
    records: async () => () => null,
    connectionType: () => 'wifi',
    busy: { show() {}, hide() {} },
  })
  let running = 0
  let most = 0
  const upload = async (path: string, _: string, { name }: { name: string }) => {
    most = Math.max(most, ++running)
    await new Promise(resolve => setTimeout(resolve))
    running--
    return path === 'gone.jpg' ? { ok: false, error: 'NotFoundError' } : { ok: true, path, answer: `sent/${name}` }
  }
  setPhone({ transfer: { upload } } as unknown as Platform)

  expect(await uploadPendingImages()).toEqual({ sent: 3, failed: 1 })
  expect(most).toBe(4)
  const paths = await db.rows(sql`select imagepath from sfa_customer_image_map order by id`)
  expect(paths.map(row => row.imagepath)).toEqual([
    'sent/CustomerD1.jpg',
    'sent/Dealer2.jpg',
    'sent/Dealer3.jpg',
    null,
    'sent/before.jpg',
    null,
  ])
  expect(await uploadPendingImages()).toEqual({ sent: 0, failed: 1 })
})
