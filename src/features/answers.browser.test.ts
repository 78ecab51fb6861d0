import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { type Rows, visit } from '../../demo-server/test-firm.ts'
import { getToday } from '../framework/days.ts'
import { clientParts } from '../framework/execute.ts'
import { Sql } from '../framework/sql.ts'
import { CallManagerData } from '../records/calls.ts'
import { pageNavigator } from '../toolkit/navigator.ts'
import type { PageContainer } from '../toolkit/page.ts'
import { openCallScreen } from './calls/screens/open-call.ts'
import { BrandDetailListScreen } from './calls/screens/tabs/brand-detail-list-screen.ts'
import type { Settings } from './calls/screens/test-call.ts'
import { CallPlannerScreen } from './planner/screens/call-planner-screen.ts'
import { type Columns, startOnline } from './test-online.ts'

const today = getToday()
const value = (domain: string, code: string, description: string) => ({ domain, code, description })
const stock = { employeeId: 'E1', status: 'Received', fromMonth: 1, toMonth: 12, year: today.getFullYear() }

const firm: Rows = {
  sfa_customer_grouping: [{ groupID: 'G1', groupName: 'North', groupType: 'Customer', accountManagerCode: 'AM1' }],
  sfa_customer_grouping_map: [{ groupID: 'G1', customerCode: 'D1', status: 'Active' }],
  sfa_product_bundle: ['B1', 'B2'].map(bundleCode => ({ bundleCode, bundleName: `Brand ${bundleCode}` })),
  sfa_brand_division_map_data: ['B1', 'B2'].map(productCode => ({ productCode, divisionCode: 'DIV1' })),
  sfa_mm_item_master: [{ itemCode: 'I1', itemName: 'Item 1', itemTypeCode: 'SAMPLE' }],
  sfa_mm_item_master_dispatch: [{ ...stock, itemDispatchId: 'X1', itemCode: 'I1', availableQuantity: 9 }],
  fw_list_value: [value('SFA_ACTIVITY_TYPE', 'A1', 'Detailed')],
}

const button = (name: string) => page.getByRole('button', { name, exact: true })
const box = (name: string) => page.getByRole('checkbox', { name })
const open = (screen: PageContainer): void => pageNavigator.openPage(screen)
const choose = async (field: string, option: string) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).click()
}

const settings: Settings = {
  CUSTOMER_SCREEN: { 'Brand Promotion': ['0', 'Brands'], 'Sample & Input': ['1', 'Samples'] },
}

/** What a firm's own server answers where the client's own services tell more. */
const columns: Columns = {
  GET_CUSTOMER_LIST_FOR_GROUP: {
    GROUP_CUSTOMER_LIST: 'partyType partyCode partyName speciality areaCode areaName visitCount',
  },
  SAMPLES_AND_INPUT_SERVICE: {
    SAMPLE_INPUT_ITEMS_1: 'itemCode itemName itemTypeCode availableQuantity oldPlannedQuantity issueQuantity',
  },
  // Only drafts are answered with what they have.
  LOAD_PRODUCT_BUNDLE: asked =>
    asked.input(CallManagerData, 'SPECIALITY_BASED_SEARCH_DATA')?.eventStatus === 'draft'
      ? {}
      : { PRODUCT_BUNDLE_LIST: 'brandCode brandName' },
}

interface Case {
  /** The number of the employee who works. */
  employee?: number
  rows?: Rows
  enter: () => Promise<unknown>
  /** What the firm has afterwards: the rows that this statement finds. */
  stored: [statement: string, ...rows: string[]]
}

test.each<[string, Case]>([
  [
    'a visit is planned out of a group',
    {
      async enter() {
        open(new CallPlannerScreen())
        await button('Add to the day').click()
        await box('Dr 1').click()
        await button('Save').click()
      },
      stored: [
        `select event.accountmanagercode, partycode, event.groupcode, attendeecode, attendeename from cm_event event
          join cm_event_attendees using (eventid)`,
        'AM1,D1,G1,E1,Person 1',
      ],
    },
  ],
  [
    'a draft is saved again with the samples that it gave',
    {
      rows: {
        ...visit('V', 'Customer', 'D1', { E1: 'draft' }),
        sfa_mm_item_transaction: [
          { eventid: 'V', itemcode: 'I1', employeecode: 'E1', plannedquantity: 6, issuequantity: 2, status: 'draft' },
        ],
      },
      async enter() {
        const who = { attendeeCode: 'E1', accountManagerCode: 'AM1', divisionCode: 'DIV1', startDate: today }
        const call = { ...who, partyType: 'Customer', partyCode: 'D1', eventId: 'V', eventStatus: 'draft' }
        openCallScreen(new CallManagerData().with(call), undefined, { onCallSaved() {} })
        await box('Brand B1').click()
        await button('Save').click()
      },
      stored: [
        `select detailcode, itemcode, issuequantity from sfa_detailing_calllog join sfa_mm_item_transaction using (eventid)`,
        'B1,I1,2',
      ],
    },
  ],
  [
    'brand details are added to those of a met call',
    {
      rows: {
        ...visit('V', 'Customer', 'D1', { E1: 'met' }),
        sfa_brand_activity_outcome: [{ id: 'O', eventid: 'V', brandCode: 'B1', activity: 'A1' }],
      },
      async enter() {
        open(new BrandDetailListScreen())
        await choose('Doctor', 'Dr 1')
        await choose('Brand B2: activity', 'Detailed')
        await button('Save').click()
      },
      stored: ['select brandcode, activity from sfa_brand_activity_outcome order by 1', 'B1,A1', 'B2,A1'],
    },
  ],
])(
  'with the answers of a firm’s own server %s',
  async (_, { employee, rows = {}, enter, stored: [statement, ...expected] }) => {
    await startOnline({ ...firm, ...rows }, settings, columns, employee)
    await enter()
    const db = await clientParts().database()
    const stored = async () => (await db.rows(new Sql(statement))).map(row => Object.values(row).join())
    await expect.poll(stored).toEqual(expected)
  },
)
