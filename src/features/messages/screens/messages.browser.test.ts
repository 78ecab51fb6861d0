import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { operations } from '../../../../demo-server/operations/broadcasts.ts'
import { startOnlineClient } from '../../../../demo-server/test-client.ts'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import { Sql } from '../../../framework/sql.ts'
import type { Files, Transfer } from '../../../platform/index.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { Broadcasting } from '../../../records/messages.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { openBroadcasts } from '../index.ts'
import { DownloadFileListScreen } from './download-file-list-screen.ts'

afterEach(() => vi.restoreAllMocks())

const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
const text = page.getByText('<b>Friday</b>')

test('messages are new until they are read; a document comes onto the phone once', async () => {
  const paths = new Set<string>()
  const download = vi.fn<Transfer['download']>(async (_, path) => {
    paths.add(path)
    return { ok: true, path }
  })
  const found = async (path: string) => (paths.has(path) ? { path, size: 1 } : undefined)
  const files = {
    find: found,
    list: async () => [...paths].map(path => ({ path, size: 1 })),
    read: async () => undefined,
  }
  const db = await openFirm({}, await openSqlite(':memory:'))
  await startOnlineClient(db, operations, {
    files: files as Partial<Files> as Files,
    transfer: { download } as Partial<Transfer> as Transfer,
  })
  pageNavigator.setHomePage(new DownloadFileListScreen())
  pageNavigator.showHomePage()
  await expect.element(page.getByText('No file has been downloaded yet.')).toBeInTheDocument()
  const document = { id: 'B2', description: 'Prices', filename: 'prices.pdf', filetype: 'application/pdf' }
  await openBroadcasts([
    new Broadcasting().with({ id: 'B1', description: 'Samples', content: '<b>Friday</b>' }),
    new Broadcasting().with(document),
  ])
  await page.getByRole('button', { name: 'View' }).first().click()
  await expect.element(text).toBeInTheDocument()
  await tap('Back')
  await expect.element(page.getByText('New', { exact: true })).toBeInTheDocument()

  await tap('View')
  await expect.element(page.getByText('successfully in BroadCasting/prices.pdf')).toBeInTheDocument()
  await tap('Ok')
  await tap('Back')
  await tap('Back')
  await expect.element(page.getByText('New', { exact: true })).toBeInTheDocument()
  await tap('View')
  await tap('Back')
  await expect.element(page.getByText('New', { exact: true })).not.toBeInTheDocument()
  expect(download).toHaveBeenCalledOnce()
  const views = await db.rows(new Sql('select broadcast from server_broadcast_view order by broadcast'))
  expect(views.map(({ broadcast }) => broadcast)).toEqual(['B1', 'B2'])

  // The next month's prices come under the same name.
  await openBroadcasts([new Broadcasting().with({ ...document, id: 'B3' })])
  await expect.element(page.getByText('successfully in BroadCasting/prices.pdf')).toBeInTheDocument()
  expect(download).toHaveBeenCalledTimes(2)
})
