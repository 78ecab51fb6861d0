import { expect, test, vi } from 'vitest'
import { openFirm } from '../../demo-server/test-firm.ts'
import { startClient } from '../framework/execute.ts'
import { ServiceRegistry } from '../framework/services.ts'
import { sql } from '../framework/sql.ts'
import type { Platform } from '../platform/index.ts'
import { shell } from './index.ts'
import { setPhone } from './phone.ts'
import { uploadPendingImages } from './pictures.ts'

test('what this phone holds goes up three at a time, each under a name of its own; those that fail stay pending', async () => {
  vi.stubGlobal('document', { getElementById: () => ({ value: 'OFFLINE-ONLINE' }) })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const db = await openFirm({
    sfa_customer_image_map: [
      { id: 1, ownerid: 'D1', ownerType: 'Customer', imageTo: 'Customer', localFilePath: 'a.jpg' },
      { id: 2, imageTo: 'Dealer', localFilePath: 'b.jpg' },
      { id: 3, imageTo: 'Dealer', localFilePath: 'c.jpg' },
      { id: 4, ownerid: 'D2', imageTo: 'Customer', localFilePath: 'torn.jpg' },
      { id: 5, ownerid: 'D3', imageTo: 'Customer', localFilePath: 'd.jpg', imagePath: 'sent/before.jpg' },
      { id: 6, ownerid: 'D4', imageTo: 'Customer', localFilePath: 'e.jpg', createdBy: 'E2' },
      { id: 7, ownerid: 'D5', imageTo: 'Customer', localFilePath: 'other-phone.jpg' },
      { id: 9, ownerid: '1.png', imageTo: 'Expense', localFilePath: 'h.png' },
      { id: 10, ownerid: '2', imageTo: 'Expense', localFilePath: 'i.png' },
      { id: 8, ownerid: 'D6', imageTo: 'Customer', localFilePath: 'f.jpg', startDate: new Date(2100, 0) },
    ],
  })
  startClient({
    database: async () => db,
    services: new ServiceRegistry(shell.services ?? {}),
    records: async () => () => null,
    connectionType: () => 'wifi',
    busy: { show() {}, hide() {} },
  })
  let running = 0
  let most = 0
  const upload = async (path: string, _: string, { name }: { name: string }) => {
    if (path === 'f.jpg') await db.write([sql`update sfa_customer_image_map set localfilepath = 'g.jpg' where id = 8`])
    most = Math.max(most, ++running)
    await new Promise(resolve => setTimeout(resolve))
    running--
    return path === 'torn.jpg' ? { ok: false, error: 'NotFoundError' } : { ok: true, path, answer: `sent/${name}` }
  }
  const find = async (path: string) => (/^\w+\.(jpg|png)/.test(path) ? { path, size: 1 } : undefined)
  setPhone({ transfer: { upload }, files: { find } } as unknown as Platform)

  // The second takes nothing that the first has on its way.
  expect(await Promise.all([uploadPendingImages(), uploadPendingImages()])).toEqual([
    { sent: 6, failed: 1 },
    { sent: 1, failed: 1 },
  ])
  expect(most).toBe(3)
  const paths = await db.rows(sql`select imagepath from sfa_customer_image_map order by cast(id as integer)`)
  expect(paths.map(row => row.imagepath)).toEqual([
    'sent/CustomerD1-a.jpg',
    'sent/Dealer2.jpg',
    'sent/Dealer3.jpg',
    null,
    'sent/before.jpg',
    null,
    null,
    // It was exchanged while it was on its way, and went again.
    'sent/CustomerD6.jpg',
    'sent/Expense1.png',
    // An earlier version has written it so into the claim.
    'sent/Expense2.jpg',
  ])
})
