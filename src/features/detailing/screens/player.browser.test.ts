import { beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { getToday } from '../../../framework/days.ts'
import { startClient } from '../../../framework/execute.ts'
import { ServiceRegistry } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import type { Platform } from '../../../platform/index.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { parameterServices, refreshParameters } from '../../../shell/parameters.ts'
import { setPhone } from '../../../shell/phone.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { element } from '../../../toolkit/widget.ts'
import { feature, openPlayer } from '../index.ts'

class Home extends PageContainer {}

const slide = (colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="160" height="90"><rect width="160" height="90" fill="${colour}"/></svg>`
const files: Record<string, [type: string, content: string]> = {
  'a.svg': ['image/svg+xml', slide('red')],
  'b.svg': ['image/svg+xml', slide('blue')],
  'guide//html/index.html': ['text/html', '<button>Dosage</button>'],
  'leaflet.pdf': [
    'application/pdf',
    `%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 100]>>endobj\ntrailer<</Root 1 0 R>>`,
  ],
}
const stored = new Map(
  Object.entries(files).map(([path, [type, content]]) => [path, new File([content], path, { type })]),
)

let db: Database

beforeAll(async () => {
  const mode = element('input')
  mode.id = 'communication-mode'
  mode.value = 'OFFLINE-ONLINE'
  mode.hidden = true
  document.body.append(mode)
  const brands = ['B1', 'B2', 'B3']
  const content = (brand: string, mimeType: string, localFilePath?: string) => ({
    detailingId: brand,
    detailingCode: brand,
    mimeType,
    localFilePath,
  })
  const contents = [
    content('B1', 'Image', 'a.svg'),
    content('B1', 'Html', 'guide/'),
    content('B1', 'pdf', 'leaflet.pdf'),
    // The firm has changed the row, and the phone still has the file.
    { ...content('B2', 'Image'), fileName: 'b.svg', filePath: 'server' },
    content('B3', 'Image'),
    { ...content('B3', 'Video'), fileName: 'film.mp4', filePath: 'server' },
  ]
  db = await openFirm(
    {
      sfa_detailing: brands.map((id, orderby) => ({
        id,
        detailingCode: id,
        detailingLabel: `Brand ${id}`,
        defaultPromotionType: id !== 'B3',
        orderby,
      })),
      sfa_detailing_icon: brands.map(id => ({ detailingId: id, detailingCode: id })),
      sfa_detailing_content: contents.map((row, i) => ({ ...row, contentID: `C${i + 1}`, displayOrder: `${i}` })),
      fw_list_value: [{ domain: 'EDETAILING_FOCUS_BRAND_MANTATORY', dataType: 'CARD', description: 'DIV1', code: '2' }],
      fw_system_parameter: [
        { module: 'DETAILING', subModule: 'E-DETAILING_SCREEN_LIMIT', key: 'REQUIRED', value: 'true', dataType: '2' },
        { module: 'CALL_MANAGER_SCREEN', subModule: 'E-DETAILING_NEW_SCREEN', key: 'REQUIRED', value: 'true' },
      ],
      sfa_product_bundle: brands.map(bundleCode => ({ bundleCode })),
      sfa_brand_division_map_data: brands.map(productCode => ({ productCode, divisionCode: 'DIV1' })),
    },
    await openSqlite(':memory:'),
  )
  startClient({
    database: async () => db,
    services: new ServiceRegistry(feature.services ?? {}, { FW: async () => parameterServices }),
    records: async () => () => null,
    connectionType: () => 'none',
    busy: { show: () => {}, hide: () => {} },
  })
  const phone = {
    files: {
      read: async (path: string) => stored.get(path),
      find: async (path: string) => (path === 'TovrinFiles/server/b.svg' ? { path: 'b.svg', size: 9 } : undefined),
      address: (path: string) => URL.createObjectURL(stored.get(path) ?? new Blob()),
    },
  }
  setPhone(phone as unknown as Platform)
  await refreshParameters()
  pageNavigator.setHomePage(new Home('HOME'))
  pageNavigator.showHomePage()
})

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()

/** The finger's way over what is on show; the browser itself scrolls only for real ones. */
function swipe(target: Element, by: number): void {
  const touch = (clientX: number) => new Touch({ identifier: 1, target, clientX, clientY: 300 })
  target.dispatchEvent(new TouchEvent('touchstart', { touches: [touch(200)], bubbles: true }))
  target.dispatchEvent(new TouchEvent('touchend', { changedTouches: [touch(200 + by)], bubbles: true }))
}

test("a doctor sees the brands' pages from the phone's files; their times, likes and brands go to the call", async () => {
  const call = new CallManagerData().with({
    partyCode: 'D1',
    partyName: 'Dr 1',
    divisionCode: 'DIV1',
    specialityCode: 'CARD',
    startDate: getToday(),
    eventId: 'EV1',
  })
  const applyDetailedBrands = vi.fn()
  await openPlayer({ call, promotedBrands: [], isDetailingOver: false, applyDetailedBrands })
  await expect.element(page.getByRole('heading', { name: 'Dr 1' })).toBeVisible()

  await tap('Brand B1')
  await expect.element(page.getByRole('heading', { name: 'Dr 1' })).not.toBeInTheDocument()
  await expect.poll(() => document.querySelector('.zoom-box img')?.clientWidth).toBe(innerWidth)
  await tap('Like')

  // The others wait until both focus brands have been shown.
  await expect.element(page.getByRole('button', { name: 'Brand B3' })).not.toBeInTheDocument()
  await page.getByRole('switch').click()
  await expect.element(page.getByText('Please promote atleast 2 Focus Brands')).toBeVisible()
  await tap('Ok')

  await tap('2')
  const frame = await vi.waitUntil(() => document.querySelector('iframe')?.contentDocument?.querySelector('button'))
  expect(frame.textContent).toBe('Dosage')
  // The firm shows two pages of a brand first.
  await tap('More..')
  await expect.poll(() => document.querySelector('canvas')?.width).toBeGreaterThan(innerWidth)

  swipe(document.querySelectorAll('.content-page')[2] as Element, -120)
  await expect.element(page.getByRole('button', { name: 'Brand B2' })).toHaveAttribute('aria-current', 'true')
  await page.getByRole('switch').click()
  await tap('Brand B3')
  const missing = page.getByText('This page is not on the phone yet.')
  await expect.element(missing).toBeVisible()
  await tap('Related Topics')
  await page.getByRole('dialog').getByText('film.mp4').click()
  await expect.element(page.getByText('This video is not on the phone yet.')).toBeVisible()
  await tap('Content Download')
  pageNavigator.openPage(new Home('DOWNLOAD'))
  await db.write([sql`update sfa_detailing_content set localfilepath = 'b.svg' where detailingid = 'B3'`])
  pageNavigator.goBack()
  await expect.element(missing).not.toBeInTheDocument()
  await expect.element(page.getByRole('button', { name: 'Brand B3' })).toBeVisible()

  await page.getByRole('button', { name: 'Back' }).last().click()
  expect(applyDetailedBrands).toHaveBeenCalledWith(['B1', 'B2', 'B3'])
  const times = () =>
    db.rows(sql`select contentid, likestatus from sfa_content_trp where eventid = 'EV1' order by contentid`)
  await expect
    .poll(times)
    .toEqual([
      { contentid: 'C1', likestatus: 'true' },
      ...['C2', 'C3', 'C4', 'C5'].map(contentid => ({ contentid, likestatus: null })),
    ])
})

test.each([
  ['only the brands that the user has ticked', false, 'B1'],
  ['every brand where being shown is what ticks them', true, 'B1 B2'],
])('a call in which brands are promoted already offers %s', async (_, isDetailingFirst, offered) => {
  const call = new CallManagerData().with({ partyCode: 'D1', divisionCode: 'DIV1', startDate: getToday() })
  const promotedBrands = [new DetailingCalllog().with({ detailCode: 'B1' })]
  await openPlayer({ call, promotedBrands, isDetailingFirst, isDetailingOver: false, applyDetailedBrands: () => {} })
  const icons = () => [...document.querySelectorAll('.page-container:not([hidden]) .icon-strip > :not([hidden])')]
  await expect
    .poll(() =>
      icons()
        .map(({ id }) => id)
        .join(' '),
    )
    .toBe(offered)
})
