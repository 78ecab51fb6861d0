import { beforeEach, expect, test } from 'vitest'
import { ask, openFirm, store } from '../../../../demo-server/test-firm.ts'
import { FrameworkContext } from '../../../framework/context.ts'
import { Database } from '../../../framework/database.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import type { BusinessData } from '../../../framework/record.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { MobileSetupScript, SyncDetails } from '../../../framework/records/sync.ts'
import { sql } from '../../../framework/sql.ts'
import { watchChanges } from '../../../framework/sync.ts'
import { openSqlite } from '../../../platform/sqlite-node.ts'
import { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { Customer } from '../../../records/customers.ts'
import { ContentTrp, DetailingContent, DetailingIconExt } from '../../../records/detailing.ts'
import { ReportData } from '../../../records/reports.ts'
import { forgetCached } from '../../../shell/cache.ts'
import { feature } from '../index.ts'

const yesterday = addDays(getToday(), -1)
let db: Database

/** A presentation of each brand: of the division DIV1 those up to B5, B3 for another speciality, B4 over, B5 not by default; B7 is no brand any more. */
beforeEach(async () => {
  const brands = ['WEL001', 'B1', 'B2', 'B3', 'B4', 'B5', 'B6', 'B7']
  db = await openFirm({
    sfa_detailing: brands.map((detailingCode, i) => ({
      id: `T-${detailingCode}`,
      detailingCode,
      orderby: detailingCode === 'B2' ? 1 : i,
      specialityCode: { B1: 'CARD', B3: 'SKIN', B5: 'CARD' }[detailingCode],
      defaultPromotionType: detailingCode !== 'B5',
      endDate: detailingCode === 'B4' ? yesterday : undefined,
    })),
    sfa_detailing_icon: brands.map(detailingCode => ({
      detailingCode,
      detailingId: `T-${detailingCode}`,
      filePath: 'server/icon.png',
      localFilePath: `phone/${detailingCode}.png`,
    })),
    sfa_product_bundle: brands.slice(1, -1).map(bundleCode => ({ bundleCode })),
    sfa_brand_division_map_data: ['B1', 'B2', 'B3', 'B4', 'B7'].map(productCode => ({
      productCode,
      divisionCode: 'DIV1',
    })),
    sfa_copromote_brand_division_map: [{ brandcode: 'B5', divisioncode: 'DIV1' }],
    sfa_customer_brand_mapping_data: [{ customerCode: 'D1', brandCode: 'B6' }],
    sfa_detailing_content: ['Video', 'pdf', 'Image', 'IMAGE', 'video'].map((mimeType, i) => ({
      contentID: `${mimeType}`,
      detailingId: 'T-B1',
      mimeType,
      displayOrder: String(11 - i),
      filePath: 'server/page',
      localFilePath: 'phone/page',
    })),
    fw_list_value: [
      { domain: 'EDETAILING_BRAND_PROMOTION_CATAGORY_LIST', description: 'Focused Brand' },
      { domain: 'EDETAILING_WELCOME_SCREEN', description: 'Hello' },
    ],
  })
})

async function load(
  service: string,
  data: Record<string, BusinessData>,
  lists: Record<string, BusinessData[]> = {},
): Promise<FrameworkContext> {
  const services = (await feature.services?.CALL_MANAGER?.()) ?? {}
  return ask(
    db,
    (context, on) => {
      for (const [key, list] of Object.entries(lists)) context.addInputListData(key, list)
      return services[`${service}*`]?.(context, on)
    },
    data,
  )
}

const promoted = ['B3', 'B6', 'B2', 'B1'].map(detailCode => new DetailingCalllog().with({ detailCode }))
const category = (description: string) => new DetailingContent().with({ description })

test.each<[string, string, string]>([
  ['RETRIVE_ICON_FILEPATH_SERVICE', '', 'B2 B1 B5'],
  ['NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', '', 'B2 B1 B5'],
  ['NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', 'Speciality Wise', 'WEL001 B1 B5'],
  ['NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', 'customer brand', 'WEL001 B6'],
  ['NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', 'Focused Brand', 'WEL001 B1'],
  ['NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', 'Selected Brand', 'B2 B6'],
  ['POB_LIST_BASED_RETRIVE_ICON_FILEPATH_SERVICE', '', 'B2 B1 B6'],
])('%s shows a cardiologist for "%s" the presentations %s', async (service, chosen, expected) => {
  const call = new CallManagerData().with({ partyCode: 'D1', divisionCode: 'DIV1', startDate: getToday() })
  const answer = await load(
    service,
    { ICON_FILEPATH_INPUT: call, CATEGORY_BASED_ON_PROMOTE_BRAND: category(chosen) },
    { POB_SELECTED_LIST: promoted },
  )
  const icons = answer.list(DetailingIconExt, 'ICON_FILEPATH_LIST')
  expect(icons.map(icon => icon.detailingCode).join(' ')).toBe(expected)
  expect(icons[0]?.localFilePath).toBe(`phone/${icons[0]?.detailingCode}.png`)
  expect(answer.output(ListValue, 'SPECIALITY_CODE')?.code).toBe('CARD')
})

test('who works for two divisions shows the presentations of both', async () => {
  await store(db, {
    osp_company_division: [{ divisionCode: 'DIV2', effectiveDate: new Date(0) }],
    hr_employee_division: [{ employeeId: 'E1', divisionID: 'DIV2', effectiveFrom: new Date(0) }],
    sfa_brand_division_map_data: [{ productCode: 'B6', divisionCode: 'DIV2' }],
  })
  const call = new CallManagerData().with({ divisionCode: 'DIV1' })
  const answer = await load('RETRIVE_ICON_FILEPATH_SERVICE', { ICON_FILEPATH_INPUT: call })
  const icons = answer.list(DetailingIconExt, 'ICON_FILEPATH_LIST')
  expect(icons.map(icon => icon.detailingCode)).toEqual(['B2', 'B1', 'B3', 'B5', 'B6'])
})

async function useNewPlayer(): Promise<void> {
  await db.write([
    sql`insert into fw_system_parameter(id, module, submodule, key, value)
      values(1, 'CALL_MANAGER_SCREEN', 'E-DETAILING_NEW_SCREEN', 'REQUIRED', 'TRUE')`,
  ])
  forgetCached(db)
}

test('the pages and videos of a presentation in their order, from the phone; a welcome shows its videos as pages', async () => {
  const contents = async (detailingLabel: string) => {
    const icon = new DetailingIconExt().with({ detailingId: 'T-B1', detailingLabel })
    const answer = await load('RETRIVE_CONTENT_FILEPATH_SERVICE', { CONTENT_FILEPATH_INPUT: icon })
    const pages = answer.list(DetailingContent, 'CONTENT_IMAGE_FILEPATH_LIST')
    expect(pages[0]?.localFilePath).toBe('phone/page')
    const videos = answer.list(DetailingContent, 'CONTENT_VIDEO_FILEPATH_LIST')
    return [pages, videos].map(list => list.map(page => page.contentID).join(' '))
  }
  expect(await contents('Welcome')).toEqual(['Image pdf', 'video Video'])
  await useNewPlayer()
  expect(await contents('Welcome')).toEqual(['Image pdf Video', 'video Video'])
  expect(await contents('Tablets')).toEqual(['Image pdf', 'video Video'])
})

test('a welcome for another speciality stands before selected brands all the same', async () => {
  await useNewPlayer()
  await db.write([sql`update sfa_detailing set specialitycode = 'SKIN' where detailingcode = 'WEL001'`])
  const codes = async (service: string, chosen: string) => {
    const call = new CallManagerData().with({ partyCode: 'D1', divisionCode: 'DIV1', startDate: getToday() })
    const data = { ICON_FILEPATH_INPUT: call, CATEGORY_BASED_ON_PROMOTE_BRAND: category(chosen) }
    const answer = await load(`${service}RETRIVE_ICON_FILEPATH_SERVICE`, data, { POB_SELECTED_LIST: promoted })
    return answer.list(DetailingIconExt, 'ICON_FILEPATH_LIST').map(icon => icon.detailingCode)
  }
  expect(await codes('NEW_EDETAILING_', 'Selected Brand')).toEqual(['WEL001', 'B2', 'B6'])
  expect(await codes('NEW_EDETAILING_', 'Focused Brand')).toEqual(['B1'])
  expect(await codes('POB_LIST_BASED_', '')).toEqual(['B2', 'B1', 'B6'])
})

test('viewing times are stored for the next upload, each under its own id', async () => {
  const times = [9, 3].map(timeSpent => new ContentTrp().with({ contentID: 'C', timeSpent, likeStatus: true }))
  await load('CONTENT_TRP_SAVE_SERVICE', {}, { CONTENT_TRP_INPUT: times })
  const stored = await db.select(ContentTrp, sql`select * from sfa_content_trp where createdon > 0 order by timespent`)
  expect(stored.map(row => [row.timeSpent, row.likeStatus])).toEqual([
    [3, true],
    [9, true],
  ])
})

test('the choices of the welcome screen and of the categories, and the doctors of the territory', async () => {
  const texts = async (service: string) =>
    (await load(service, {})).list(ListValue, 'QUERY_DATA_LIST').map(value => value.description)
  expect(await texts('DETAILING_CATEGORY_TYPE_LIST')).toEqual(['Focused Brand'])
  expect(await texts('WELCOME_SCREEN_ONLOAD_SERVICE')).toEqual(['Hello'])
  const doctors = async (lists?: Record<string, BusinessData[]>) =>
    (await load('LOAD_CUSTOMERS', {}, lists))
      .list(CallManagerData, 'QUERY_DATA_LIST')
      .map(doctor => [doctor.customerName, doctor.noOfVisitPerMonth])
  expect(await doctors()).toEqual([['Dr 1', 3]])
  expect(await doctors({ SELECTED_CUST_LIST: [] })).toEqual([])
  expect(await doctors({ SELECTED_CUST_LIST: [new Customer().with({ customerCode: 'D1' })] })).toEqual([['Dr 1', 3]])
})

test('setup scripts make the tables of an empty phone, and touch no other database', async () => {
  const services = (await feature.phoneServices?.CALL_MANAGER?.()) ?? {}
  const create = async (on: Database, exists: boolean | undefined, script: string) => {
    const context = new FrameworkContext()
    if (exists !== undefined) context.addInputData('CHECK_DB', new ReportData().with({ remotePagination: exists }))
    context.addOutputListData('MOBILE_SETUP_SCRIPTS', [new MobileSetupScript().with({ script })])
    context.addOutputListData('FW_SYNC_DETAILS', [new SyncDetails().with({ name: 'cm_event' })])
    await services['SYNC_DAOIMPL_CREATE_TABLE*']?.(context, on)
    const found = new FrameworkContext()
    await services['CHECK_DB_AVAILABLE*']?.(found, on)
    return found.output(ReportData, 'CHECK_DB')?.remotePagination
  }
  const phone = new Database(await openSqlite())
  await watchChanges(phone)
  const table = `create table fw_sync_details(${new SyncDetails().columnList})`
  expect(await create(phone, undefined, table)).toBe(false)
  expect(await create(phone, true, table)).toBe(false)
  expect(await create(phone, false, table)).toBe(true)
  expect(await phone.value(sql`select name from fw_sync_details`)).toBe('cm_event')
  expect(await create(db, false, 'delete from hr_employee')).toBe(true)
  expect(await db.value(sql`select count(*) from hr_employee`)).toBe(3)
})
