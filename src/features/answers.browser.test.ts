import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { type Rows, visit } from '../../demo-server/test-firm.ts'
import { getDayNameOfWeekday, getToday } from '../framework/days.ts'
import { clientParts } from '../framework/execute.ts'
import { stepMonth } from '../framework/month-grid.ts'
import { Sql } from '../framework/sql.ts'
import { CallManagerData } from '../records/calls.ts'
import { pageNavigator } from '../toolkit/navigator.ts'
import type { PageContainer } from '../toolkit/page.ts'
import { openCallScreen } from './calls/screens/open-call.ts'
import { BrandDetailListScreen } from './calls/screens/tabs/brand-detail-list-screen.ts'
import type { Settings } from './calls/screens/test-call.ts'
import { CallPlannerScreen } from './planner/screens/call-planner-screen.ts'
import { FmcgCallPlannerScreen } from './planner/screens/trade-planner-screen.ts'
import { FrequencyVisitScreen } from './reports/screens/frequency-visit-screen.ts'
import { type Columns, startOnline } from './test-online.ts'

const today = getToday()
const nextMonth = stepMonth(today, 1)
const value = (domain: string, code: string, description: string) => ({ domain, code, description })
const stock = { employeeId: 'E1', status: 'Received', fromMonth: 1, toMonth: 12, year: today.getFullYear() }

const firm: Rows = {
  sfa_customer_grouping: [
    { groupID: 'G1', groupName: 'North', groupType: 'Customer', accountManagerCode: 'AM1' },
    { groupID: 'SHOPS', groupName: 'Shops', accountManagerCode: 'AM1' },
  ],
  sfa_customer_grouping_map: [
    { groupID: 'G1', customerCode: 'D1', status: 'Active' },
    ...['S1', 'S2'].map(customerCode => ({ groupID: 'SHOPS', customerCode })),
  ],
  sfa_dealer_detail: ['S1', 'S2'].map(dealerCode => ({ dealerCode, dealerName: `Shop ${dealerCode}` })),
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
  RETRIEVE_PLAN_FOR_ACM_SERVICE: {
    WEEKLY_PLAN_LIST: 'accountManagerCode groupID groupName partyCode partyName partyType',
  },
  RETRIEVE_REPORTING_LIST_FOR_JCC_SERVICE: {
    REPORTING_PERSONS_LIST: 'accountManagerCode accountManagerName',
  },
  FMCG_TOUR_PLAN_LOAD_SERVICE: {
    QUERY_DATA_LIST: 'eventID areaCode startDate accountManagerCode partyCode partyName areaName',
  },
  SAMPLES_AND_INPUT_SERVICE: {
    SAMPLE_INPUT_ITEMS_1: 'itemCode itemName itemTypeCode availableQuantity oldPlannedQuantity issueQuantity',
  },
  // Only drafts are answered with what they have.
  LOAD_PRODUCT_BUNDLE: asked =>
    asked.input(CallManagerData, 'SPECIALITY_BASED_SEARCH_DATA')?.eventStatus === 'draft'
      ? {}
      : { PRODUCT_BUNDLE_LIST: 'brandCode brandName' },
  CUSTOMER_VISIT_TYPE_SERVICE: { CUSTOMER_DETAILS: 'customerName speciality startDate visitType' },
}

interface Case {
  /** The number of the employee who works. */
  employee?: number
  rows?: Rows
  enter: () => Promise<unknown>
  /** What the firm has afterwards: the rows that this statement finds. */
  stored: [statement: string, ...rows: string[]]
}

const attendees = 'select eventid, accountmanagercode, attendeecode, attendeename from cm_event_attendees'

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
    'a month is planned as every week',
    {
      rows: {
        fw_list_value: [
          ...[0, 1, 2, 3, 4, 5, 6].map(day => value('WEEK_DAYS', 'EACH', getDayNameOfWeekday(day))),
          ...[1, 2, 3, 4, 5, 6].map(week => value('WEEK_PLANNER', 'EACH', String(week))),
        ],
        sfa_weekly_planner: [{ week: 'EACH', day: 'EACH', groupid: 'G1', accountmanagercode: 'AM1' }],
      },
      async enter() {
        open(new CallPlannerScreen())
        await button('Plan as every week').click()
        await button('Ok').click()
      },
      stored: ['select distinct partycode, groupcode from cm_event', 'D1,G1'],
    },
  ],
  [
    'a manager joins a visit',
    {
      employee: 3,
      rows: {
        ...visit('V', 'Customer', 'D1', { E1: 'Pending' }, { startDate: nextMonth, groupCode: 'G1' }),
        sfa_callplanner_status: ['AM1', 'AM2'].map(accountManagerCode => ({
          accountManagerCode,
          month: nextMonth.getMonth() + 1,
          year: nextMonth.getFullYear(),
          processStatus: 'APPROVED',
        })),
      },
      async enter() {
        open(new CallPlannerScreen())
        await button('Joint calls').click()
        // The planner has a field of that name, too.
        await expect.element(button('Save')).toBeVisible()
        await choose('Employee', 'Territory 1')
        await box('Dr 1').click()
        await button('Save').click()
      },
      stored: [`${attendees} where attendeecode = 'E3'`, 'V,AM3,E3,Person 3'],
    },
  ],
  [
    'a shop is planned beside another',
    {
      async enter() {
        open(new FmcgCallPlannerScreen())
        await button('Add to the day').click()
        await choose('Group', 'Shops')
        await box('Shop S2').click()
        await button('Save').click()
        await button('Add to the day').click()
        await choose('Group', 'Shops')
        await expect.element(box('Shop S2')).toBeChecked()
        await expect.element(box('Shop S1')).not.toBeChecked()
        await button('Save').click()
      },
      stored: ['select partycode from cm_event order by 1', 'S1', 'S2'],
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

test('with the answers of a firm’s own server each doctor behind a count stands for himself', async () => {
  const sfa_call_target = [{ customercode: 'D2', accountmanagerCode: 'AM1', noOfVisitsPerMonth: 3 }]
  await startOnline({ ...firm, sfa_call_target }, settings, columns)
  open(new FrequencyVisitScreen())
  await page.getByRole('button', { name: '2 Not Met' }).click()
  await expect.element(page.getByText('2 Drs')).toBeVisible()
})
