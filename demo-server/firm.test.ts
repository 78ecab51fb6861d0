import { beforeAll, expect, test } from 'vitest'
import { features } from '../src/features/index.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import type { Decimal } from '../src/framework/decimal.ts'
import { ListValue } from '../src/framework/records/foundation.ts'
import { User } from '../src/framework/records/security.ts'
import { ServiceRegistry } from '../src/framework/services.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { Event } from '../src/records/calendar.ts'
import { CallPlanningMappingData } from '../src/records/call-planning.ts'
import { BrandDetailsData } from '../src/records/call-products.ts'
import { CallManagerData, CallPlannerCriteria } from '../src/records/calls.ts'
import { Customer } from '../src/records/customers.ts'
import { DealerDetail } from '../src/records/dealers.ts'
import { DetailingContent, DetailingIconExt } from '../src/records/detailing.ts'
import { EventActivity, MomPlanner } from '../src/records/meetings.ts'
import { PurchaseOrderMaster } from '../src/records/orders.ts'
import { EmployeeAttendance, EmployeeDetail } from '../src/records/people.ts'
import { ChartViewData } from '../src/records/reports.ts'
import { InvoiceGenerationData } from '../src/records/sales-orders.ts'
import { SalesTarget } from '../src/records/sales-targets.ts'
import { StockistMasterData } from '../src/records/stockists.ts'
import { plantRows } from './data.ts'
import { readServerFile } from './files.ts'
import { findPlaces } from './maps.ts'
import { operations as meetings } from './operations/meetings.ts'
import { operations as reports, salesOf } from './operations/reports.ts'
import { type DemoServer, startServer } from './server.ts'
import { columnsOf, type Table, tables, words } from './tables.ts'
import { ask, openFirm } from './test-firm.ts'

let firm: DemoServer
const services = new ServiceRegistry(...features.flatMap(({ services = {} }) => [services]))
const today = getToday()

beforeAll(async () => {
  firm = await startServer()
})

const call = (values: Partial<CallManagerData>): CallManagerData =>
  new CallManagerData().with({
    accountManagerCode: 'AM1',
    divisionCode: 'DIV1',
    attendeeCode: 'E1',
    startDate: today,
    ...values,
  })
const doctor = call({ partyType: 'Customer', partyCode: 'DR01', speciality: 'Cardiology', specialityCode: 'SPCAR' })
const chemist = call({ partyType: 'Chemist', partyCode: 'CH01' })
const plan = new CallPlanningMappingData().with({ accountManagerCode: 'AM1', startDate: today })
const holder = new EmployeeDetail().with({ accountManagerCode: 'AM1', startDate: today })
const month = { accountManagerCode: 'AM1', date: today }
const of = (values: Partial<CallManagerData>) => ({ CALL_MANAGER_DETAIL: call(values) })
const day = (type?: string) => ({ CALL_MANAGER_DETAIL: call({}).setPropertyValue('type', type) })
const tab = { BRAND_PROMOTION_DATA: doctor }
const history = { CALL_MANAGER_DATA: doctor }
const icons = { ICON_FILEPATH_INPUT: doctor }
const category = (domain: string, code?: string) => ({ CATEGORY_TYPE: new ListValue().with({ domain, code }) })
const strip = (description: string) => ({
  ...icons,
  CATEGORY_BASED_ON_PROMOTE_BRAND: new DetailingContent().with({ description }),
})
const dealer = new DealerDetail().with({ dealerCode: 'RT02', category: 'CTRET' })
const stockist = new StockistMasterData().with({ stockistCode: 'SK02', stockistTypeCode: 'STDIS' })
const monthOf = (employeeCode: string) => ({
  SELECTED_DETAILS: new EmployeeAttendance().with({ employeeCode, workDate: today }),
})
const inWeek = new Customer().with({ accountManagerCode: 'AM1', startDate: today, endDate: addDays(today, 7) })
const depot = new StockistMasterData().with({ stockistCode: 'SK08' })
const ofSkin = [new InvoiceGenerationData().with({ invoiceStatus: 'BR8' })]

// Who asks for what, and the fewest rows that each list of the answer must have.
test.each<[employee: number, service: string, lists: string, data?: Record<string, unknown>]>([
  [1, 'CALL_MANAGER LOAD_DCR_DATA_SERVICE', 'PLANNED_LIST_FOR_SELECTED_DATE 5 CAMPAIGN_ACTIVITY_DETAILS 1', day()],
  [1, 'CALL_MANAGER LOAD_DCR_DATA_SERVICE', 'ATTENDANCE_TYPE_LIST 2 DEVIATION_REMARKS_LIST 2 LOCATION_REMARKS_LIST 2'],
  [1, 'CALL_MANAGER LOAD_DCR_DATA_SERVICE', 'JCC_INDEPENDENT_CALL_STATUS 1 UNPLAN_LIST_DETAILS 1'],
  [2, 'CALL_MANAGER LOAD_DCR_DATA_SERVICE', 'PLANNED_LIST_FOR_SELECTED_DATE 5'],
  [3, 'CALL_MANAGER LOAD_DCR_DATA_SERVICE', 'PLANNED_LIST_FOR_SELECTED_DATE 1'],
  [4, 'CALL_MANAGER LOAD_DCR_DATA_SERVICE', 'PLANNED_LIST_FOR_SELECTED_DATE 4'],
  [1, 'CALL_MANAGER LOAD_DCR_UNPLANNED_DATA_SERVICE', 'QUERY_DATA_LIST 30', day()],
  [1, 'CALL_MANAGER LOAD_DCR_UNPLANNED_DATA_SERVICE', 'QUERY_DATA_LIST 10', { CALL_MANAGER_DETAIL: chemist }],
  [1, 'CALL_MANAGER LOAD_DCR_UNPLANNED_DATA_SERVICE', 'QUERY_DATA_LIST 13', day('HOSPITAL')],
  [3, 'CALL_MANAGER LOAD_DCR_UNPLANNED_DATA_SERVICE', 'QUERY_DATA_LIST 10'],
  [1, 'CALL_MANAGER LOAD_UNPLANNED_DCR_GROUP_SERVICE', 'QUERY_DATA_LIST 5', day()],
  [1, 'CALL_MANAGER LOAD_CUSTOMER_FOR_GROUP_SERVICE', 'QUERY_DATA_LIST 9', of({ groupCode: 'GR-KSP1' })],
  [1, 'CALL_MANAGER LOAD_DATA_FOR_SELECTED_HOSPITAL', 'QUERY_DATA_LIST 4', of({ partyCode: 'HO01' })],
  [1, 'CALL_MANAGER LOAD_STOCKIST_CALLMANAGER_DATA_SERVICE', 'QUERY_DATA_LIST 4', day()],
  [
    1,
    'CALL_MANAGER CUSTOMER_DAO_AND_DOB_SELECTED_DATE_DETAILS',
    'CUSTOMER_DOB_AND_DOA_DETAILS_FOR_SELECTED_DATE_OUTPUT_LIST_DATA 1',
    { CUSTOMER_DAO_AND_DOB_SELECTED_DATE_INPUT_DETAILS: inWeek },
  ],
  [1, 'CALL_MANAGER CALL_TYPE_LIST', 'CALL_TYPE_LIST 2'],
  [1, 'CALL_MANAGER UNLISTED_DOCTOR_AND_CHEMIST_ONLOAD', 'UNLISTED_CUSTOMER_TYPE_LIST 2 SPECIALITY_LIST_DATA 6'],
  [
    1,
    'CALL_MANAGER CALL_LOCATOR_SERVICE',
    'EMPLOYEE_LOCATOR_RESULT_LIST 5',
    { CALL_LOCATOR_INPUT: new Event().with({ accountManagerCode: 'AM1' }) },
  ],
  [1, 'CALL_MANAGER LOAD_CALL_MANAGER_DETAIL', 'CUSTOMER_REASON_LIST 3 CHEMIST_REASON_LIST 3'],

  [1, 'CALL_MANAGER LOAD_BRAND_PROMOTION_SERVICE', 'BRAND_DETAIL_LIST 8 SPECIALITY_BASED_BRAND_LIST 3', tab],
  [1, 'CALL_MANAGER LOAD_PRODUCT_BUNDLE', 'PRODUCT_BUNDLE_LIST 8 SFA_ACTIVITY_TYPE_LIST 3'],
  [1, 'CALL_MANAGER LOAD_PRODUCT_BUNDLE', 'SFA_OUT_COME_OUT_PUT 3 NEXT_FOLLOW_UP_LIST 3'],
  [1, 'CALL_MANAGER LOAD_FOLLOW_UP_DETAILS', 'QUERY_DATA_LIST 4'],
  [1, 'CALL_MANAGER LOAD_PRODUCT_SERVICE', 'QUERY_DATA_LIST 20 CONTENT_FEEDBACK_FW_LIST 4', tab],
  [1, 'CALL_MANAGER LOAD_POB_SERVICE', 'QUERY_DATA_LIST 20', tab],
  [1, 'CALL_MANAGER LOAD_SHORT_SERVICE', 'QUERY_DATA_LIST 20', { BRAND_PROMOTION_DATA: chemist }],
  [1, 'CALL_MANAGER SAMPLES_AND_INPUT_SERVICE', 'SAMPLE_INPUT_ITEMS_1 5 SAMPLE_INPUT_ITEMS_2 2', tab],
  [1, 'CALL_MANAGER LOAD_SURVEY_SERVICE', 'SURVEY_DETAILS 10 SURVEY_SUB_QUESTION_DETAILS 9', tab],
  [
    1,
    'CALL_MANAGER LOAD_JCC_SERVICE_DATA',
    'EMPLOYEE_PARENT_DATA 1 JCC_QUESTION_LIST_DATA 2 JCC_ANSWER_LIST_DATA 6',
    tab,
  ],
  [1, 'CALL_MANAGER RCPA_DETAIL_SERVICE', 'BRAND_DETAIL_LIST 8 CUST_DEALER_MAP 2', { BRAND_PROMOTION_DATA: chemist }],
  [
    1,
    'CALL_MANAGER RCPA_COMP_SERVICE',
    'COMP_BRAND_LIST 2',
    { RCPA_COMP_DATA: new BrandDetailsData().with({ brandCode: 'BR1' }) },
  ],
  [1, 'CALL_MANAGER RCPA_REPORT_SERVICE', 'QUERY_DATA_LIST 2', { CALL_MANAGER_DATA: chemist }],
  [1, 'CALL_MANAGER CM_PRE_CALL_SERVICE', 'BRAND_ACTIVITY_DETAILS 1 BRAND_PROMOTION_DETAILS 2 RCPA_DETAILS 2', history],
  [1, 'CALL_MANAGER CM_PRE_CALL_SERVICE', 'SURVEY_ANSWERS 2 CUST_DEALER_MAP 1 BRAND_DETAIL_LIST 8', history],
  [1, 'CALL_MANAGER CM_PRE_CALL_SERVICE', 'CUSTOMER_WISE_PRODUCT_POTENTIAL_LIST 2 DIVISION_WISE_BRAND_LIST 6', history],

  [1, 'CALL_MANAGER RETRIVE_ICON_FILEPATH_SERVICE', 'ICON_FILEPATH_LIST 4', icons],
  [1, 'CALL_MANAGER NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', 'ICON_FILEPATH_LIST 2', strip('Speciality Wise')],
  [1, 'CALL_MANAGER NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', 'ICON_FILEPATH_LIST 4', strip('Customer Brand')],
  [1, 'CALL_MANAGER NEW_EDETAILING_RETRIVE_ICON_FILEPATH_SERVICE', 'ICON_FILEPATH_LIST 2', strip('Focused Brand')],
  [
    1,
    'CALL_MANAGER RETRIVE_CONTENT_FILEPATH_SERVICE',
    'CONTENT_IMAGE_FILEPATH_LIST 5',
    { CONTENT_FILEPATH_INPUT: new DetailingIconExt().with({ detailingId: 'DT-BR1' }) },
  ],
  [1, 'CALL_MANAGER DETAILING_CATEGORY_TYPE_LIST', 'QUERY_DATA_LIST 4'],
  [1, 'CALL_MANAGER LOAD_CUSTOMERS', 'QUERY_DATA_LIST 30'],

  [4, 'DCR_ORDER LOAD_LAST_WORK_DATE', 'PLANNED_DEALER_LIST_FOR_SELECTED_DATE 4 CATEGORY_LIST 8'],
  [1, 'DCR_ORDER CATEGORY_WISE_LIST', 'QUERY_DATA_LIST 10', category('FMCG_RETAILER_TYPES', 'RTPHA')],
  [4, 'DCR_ORDER CATEGORY_WISE_LIST', 'QUERY_DATA_LIST 20', category('FMCG_RETAILER_TYPES')],
  [4, 'DCR_ORDER CATEGORY_WISE_LIST', 'QUERY_DATA_LIST 8', category('STOCKIST_TYPE')],
  [4, 'DCR_ORDER SUPER_STOCKIST_LIST', 'QUERY_DATA_LIST 8', { DEALER_DETAIL: dealer }],
  [4, 'DCR_ORDER SUPER_STOCKIST_LIST', 'QUERY_DATA_LIST 2', { STOCKIST_DETAIL: stockist }],
  [4, 'DCR_ORDER DEALER_ORDER_PRODUCT_LIST', 'QUERY_DATA_LIST 20', { DEALER_DETAIL: dealer }],
  [
    4,
    'DCR_ORDER DEALER_ORDER_PRODUCT_LIST',
    'QUERY_DATA_LIST 20',
    { STOCKIST_MASTER_DATA: stockist, SUPER_STOCKIST_MASTER_DATA: depot },
  ],
  [4, 'DCR_ORDER DEALER_CONTACT_PRESON_DETAILS_DATA', 'QUERY_DATA_LIST 1', { DETAIL_OF_DEALER: dealer }],
  [4, 'DCR_ORDER GET_PRODUCT_LIST', 'QUERY_DATA_LIST 20'],
  [4, 'DCR_ORDER GET_CALL_TYPE_LIST_VALUES', 'QUERY_DATA_LIST 5'],
  [4, 'DEALER_ORDER DEALER_ORDER_DEALER_LIST', 'DEALER_LIST 20 STOCKIST_LIST 8'],
  [4, 'DEALER_ORDER DEALER_ORDER_SCHEME_DETAILS', 'QUERY_DATA_LIST 3', { DEALER_DETAIL: dealer }],
  [
    4,
    'DEALER_ORDER DEALER_ORDER_TOL_SCHEME',
    'TOL_SCHEME_LIST 2 BRAND_SCHEME_LIST 1',
    { DEALER_DETAIL: dealer, PRODUCT_LIST: ofSkin },
  ],
  [
    4,
    'CALL_MANAGER CALL_MANAGER_ONLOAD_PRE_ORDER_DETAILS',
    'PRE_PRODUCT_ORDER_LIST 2',
    { PURCHASE_ORDER_MASTER: new PurchaseOrderMaster().with({ dealerCode: 'RT02' }) },
  ],
  [
    1,
    'CALL_MANAGER GET_STOCKIST_DETAILS',
    'STOCKIST_DETAILS_LIST 1 PRODUCT_LIST 20',
    { CALL_MANAGER_DATA: call({ partyCode: 'SK01' }) },
  ],

  [1, 'REPORT FREQUENCY_VISIT_SERVICE', 'VISIT_TYPE_DETAILS 2'],
  [1, 'REPORT CUSTOMER_COVERAGE', 'CUSTOMER_MET_LIST 10 SPECIALITY_LIST_DATA 6'],
  [1, 'REPORT TERRITORY_COVERAGE', 'TERRITORY_MET_LIST 2'],
  [1, 'REPORT BRAND_DETAILING_REPORT', 'BRAND_DETAILING_LIST 8'],
  [1, 'REPORT TIME_SPENT_BRANDWISE', 'TIME_SPENT_LIST 1'],
  [1, 'REPORT POB_VS_DETAILING', 'POB_VS_DETAILING_LIST 2'],
  [4, 'REPORT ORDER_DETAILS_ONLOAD', 'QUERY_DATA_LIST 5'],
  [4, 'REPORT RETAILER_INVOICE_TOTALS', 'QUERY_DATA_LIST 2'],
  [4, 'REPORT RETAILER_LOCATION_SERVICE', 'QUERY_DATA_LIST 20'],
  [4, 'REPORT STOCKIST_LOCATION_SERVICE', 'QUERY_DATA_LIST 8'],

  [1, 'CALL_MANAGER HOSPITAL_MASTER_ONLOAD_SERVICE', 'GENDER_LIST_DATA 3 SPECIALITY_LIST_DATA 6 GROUPING_LIST 5'],
  [1, 'HOSPITAL_MASTER COUNTRY_LIST_ONLOAD_SERVICE', 'COUNTRY_LIST 1 BED_TYPE_LIST 3 HOSPITAL_GROUPING_LIST 1'],
  [1, 'CUSTOMER_PROGRAMME PROGRAMME_HOSPITAL_LIST', 'HOSPITAL_LIST 3'],

  [3, 'CALL_MANAGER EMPLOYEE_TEAM_SERVICE', 'EMPLOYEE_DETAIL_LIST 4'],
  [1, 'HR GET_HOLIDAY_DATE', 'QUERY_DATA_LIST 1', monthOf('E1')],
  [2, 'HR GET_EMPLOYEE_LEAVE_DETAILS', 'QUERY_DATA_LIST 1', monthOf('E2')],

  [1, 'CRM RETRIEVE_PLAN_FOR_ACM_SERVICE', 'DETAILED_PLAN_DETAILS 5', { INPUT_TO_GET_PLAN: plan }],
  [1, 'CRM DAYVIEW_GROUP_RETRIEVE_SERVICE', 'ACM_GROUP_LIST 6', { ACM_CODE_FOR_GROUP: holder }],
  [1, 'CRM CALL_PLANNER_PLAN_TYPES_RETRIEVE_SERVICE', 'QUERY_DATA_LIST 3'],
  [1, 'CRM WEEKLY_PLANNER_GROUP_MAP_ONLOAD_SERVICE_DATA', 'WEEK_DAYS_LIST 7 CUSTOMER_GROUP_DETAILS_LIST 6'],
  [1, 'CRM GET_MY_CUSTOMER_LIST', 'OUTPUT_LIST_DATA 30', { DATE_FROM_PLANNER: new CallPlannerCriteria().with(month) }],
])('employee %i gets from %s: %s', async (employee, name, lists, data = {}) => {
  const [module = '', id = ''] = name.split(' ')
  const service = await services.find(module, id)
  const answer = await ask(
    firm.db,
    (context, db) => {
      for (const [key, value] of Object.entries(data))
        if (Array.isArray(value)) context.addInputListData(key, value)
        else context.addInputData(key, value)
      return service?.(context, db)
    },
    {},
    employee,
  )
  for (const [, key = '', least] of lists.matchAll(/(\S+) (\d+)/g))
    expect(answer.outputListData.get(key)?.length, key).toBeGreaterThanOrEqual(Number(least))
})

// What a column of the name refers to, in whichever table it stands.
const owners: Record<string, string> = {
  accountmanagercode: 'sfa_account_manager',
  parentacmcode: 'sfa_account_manager.accountmanagercode',
  employeecode: 'hr_employee',
  employeeid: 'hr_employee.employeecode',
  roleid: 'hr_role.rolecode',
  divisioncode: 'osp_company_division',
  hqcode: 'osp_headquarter',
  statecode: 'osp_state',
  state: 'osp_state.statecode',
  citycode: 'osp_city',
  city: 'osp_city.citycode',
  location: 'osp_location.areacode',
  calendercode: 'hr_calender',
  partycode:
    'sfa_customer.customercode sfa_dealer_detail.dealercode sfa_hospital_master.hospitalid sfa_stockist_master_data.stockistcode',
  addressownerid:
    'sfa_customer.customercode sfa_dealer_detail.dealercode sfa_hospital_master.hospitalid sfa_stockist_master_data.stockistcode hr_employee.employeecode osp_company.companycode sfa_wholeseller_master.wholesellerid',
  customercode: 'sfa_customer sfa_hospital_master.hospitalid',
  hospitalcode: 'sfa_hospital_master.hospitalid',
  dealercode: 'sfa_dealer_detail sfa_stockist_master_data.stockistcode',
  subdealercode: 'sfa_dealer_detail.dealercode',
  stockistcode: 'sfa_stockist_master_data',
  stockistid: 'sfa_stockist_master_data.stockistcode',
  wholesellerid: 'sfa_wholeseller_master',
  substockistcode: 'sfa_stockist_master_data.stockistcode',
  specialitycode: 'fw_list_value.code',
  productcode: 'sfa_product',
  bundlecode: 'sfa_product_bundle',
  brandcode: 'sfa_product_bundle.bundlecode',
  detailcode: 'sfa_product_bundle.bundlecode',
  ourbrandcode: 'sfa_product_bundle.bundlecode',
  moleculecode: 'sfa_molecule_detail',
  therapycode: 'sfa_therapy_detail',
  schemeid: 'sfa_product_scheme',
  schemecode: 'sfa_product_scheme.schemeid',
  taxcode: 'sfa_tax_master',
  groupcode: 'sfa_customer_grouping.groupid sfa_tax_group.groupid',
  groupid: 'sfa_customer_grouping sfa_tax_group sfa_product_group',
  itemcode: 'sfa_mm_item_master',
  itemdispatchid: 'sfa_mm_item_master_dispatch',
  surveyid: 'sfa_survey_detail',
  surveyquestionid: 'sfa_survey_question',
  surveyanswerid: 'sfa_survey_answer',
  detailingid: 'sfa_detailing.id',
  eventid: 'cm_event',
  rcpaid: 'sfa_rcpa',
  orderid: 'sfa_purchase_order_master',
  claimid: 'sfa_expense_dailyclaimsmaster_detail',
  campcode: 'sfa_camp_master',
  parentid: 'fw_mobile_menu.menuid',
  dealertype: 'fw_list_value.code',
  stockisttype: 'fw_list_value.code',
  leavetype: 'fw_list_value.code',
  activity: 'fw_list_value.code',
  outcome: 'fw_list_value.code',
  nextfollowup: 'fw_list_value.code',
  reason: 'fw_list_value.code',
}
/** Columns that mean something else in one table: products have item codes of their own, a division's map names brands. */
const others: Record<string, string> = {
  'sfa_product.itemcode': 'sfa_product.productcode',
  'sfa_brand_division_map_data.productcode': 'sfa_product_bundle.bundlecode',
  'sfa_rcpa_detail.productcode': 'sfa_product_bundle.bundlecode',
  'sfa_customer_grouping_map.customercode': 'sfa_customer sfa_hospital_master.hospitalid sfa_dealer_detail.dealercode',
  // Several in one text.
  'sfa_camp_activity_details.customercode': 'sfa_camp_activity_details.customercode',
  'sfa_camp_approval_status.customercode': 'sfa_camp_activity_details.customercode',
}

test('no row refers to somebody or something that the firm does not have', async () => {
  const lost: string[] = []
  for (const [name, table] of Object.entries<Table>(tables))
    for (const column of columnsOf(table).keys()) {
      const owner = others[`${name}.${column}`] ?? owners[column]
      if (!owner) continue
      const known = words(owner).map(place => {
        const [master = '', key = column] = place.split('.')
        return `select ${key} from ${master} where ${key} is not null`
      })
      const rows = await firm.db.rows(
        new Sql(`select distinct ${column} as code from ${name} where ${column} not in (${known.join(' union ')})`),
      )
      if (rows.length) lost.push(`${name}.${column}: ${rows.slice(0, 5).map(row => row.code)}`)
    }
  expect(lost).toEqual([])
})

test('a new message stands below the earlier ones', async () => {
  const { SEND_ACTIVITY_MESSAGE: send } = (await meetings.MOM?.()) ?? {}
  const data = {
    SEND_REQUEST_CONTENT: new EventActivity().with({ caseid: 'A2' }),
    MESSAGE_CONTENT: new MomPlanner().with({ messageContent: 'Thank you' }),
  }
  const messages = (await ask(firm.db, send, data)).list(MomPlanner, 'CHAT_MESSAGE_NAME_LIST')
  expect([messages.length, messages.at(-1)?.messageContent]).toEqual([3, 'Thank you'])
})

test("the sales chart and the target report tell the same, and a manager's are those of the team", async () => {
  const area = async (name: string) => (await reports[name]?.()) ?? {}
  const sums = async (employee: number) => {
    const table = await ask(firm.db, (await area('REPORT')).SALES_TARGET_DATA, {}, employee)
    const chart = await ask(firm.db, (await area('')).MobileOverallSalesReportService, {}, employee)
    const sum = (amounts: (Decimal | undefined)[]) => amounts.reduce((all, one) => all + (one?.toNumber() ?? 0), 0)
    const rows = table.list(SalesTarget, 'SALES_TARGET_DATA')
    return [
      [sum(rows.map(row => row.totalTarget)), sum(rows.map(row => row.netValue))],
      ['TARGET', 'SALES'].map(key => sum(chart.list(ChartViewData, `${key}_DETAILS_LIST`).map(row => row.sum))),
    ]
  }
  const [asha, ravi, meera, kiran] = await Promise.all([1, 2, 3, 4].map(sums))
  for (const [table, chart] of [asha, ravi, meera, kiran] as number[][][]) expect(table).toEqual(chart)
  expect(asha?.[0]?.[0]).toBeGreaterThan(0)
  expect(meera?.[0]?.[0]).toBeGreaterThan((asha?.[0]?.[0] ?? 0) + (ravi?.[0]?.[0] ?? 0))
  // Who has two territories stands twice in the team.
  const sold = async (times: number) => {
    const rep = new EmployeeDetail().with({ accountManagerCode: 'AM1', divisionID: 'DIV1' })
    return (await salesOf(firm.db, Array(times).fill(rep), getToday())).map(row => String(row.target))
  }
  expect(await sold(2)).toEqual(await sold(1))
})

test('the sales of a territory that is vacant now are its own, and not those of who had it last', async () => {
  const db = await openFirm({
    sfa_account_manager: [{ accountManagerCode: 'AM4', accountManagerName: 'Territory 4' }],
    sfa_account_manager_relation: [{ accountManagerCode: 'AM4', parentACMCode: 'AM3', hqCode: 'HQ1' }],
    sfa_employee_accmgr_map: [{ accountManagerCode: 'AM4', employeeCode: 'E1', endDate: addDays(today, -1) }],
    sfa_dealer_stockist_map: [{ accountManagerCode: 'AM4', stockistCode: 'SK01' }],
  })
  const sales = (await reports['']?.())?.MobileOverallSalesReportService
  const targets = async (territory: string) => {
    const USER = new User().with({ employeeID: 'E1' }).setPropertyValue('ACC_CODE', territory)
    return (await ask(db, sales, { USER }, 3)).list(ChartViewData, 'TARGET_DETAILS_LIST').map(({ sum }) => sum?.sign)
  }
  expect(await targets('AM4')).toEqual([1])
  expect(await targets('AM1')).toEqual([0])
  db.engine.close()
})

test('there is a way to all that is visited or found', async () => {
  const lost = await firm.db.rows(sql`select groupid from sfa_customer_grouping where latitude is null`)
  expect(lost).toEqual([])
  const [unplaced] = await firm.db.rows(sql`select customername as name from sfa_customer where latitude is null`)
  const find = (text: unknown) => findPlaces(firm.db, new URLSearchParams({ text: String(text) }))
  expect(await find(unplaced?.name)).toEqual([])
  const [near] = await find('17.61,77.52')
  expect(near?.name).toBe('Kesarpur')
})

test('a code of a list means one thing', async () => {
  const twice = await firm.db.rows(sql`select code from fw_list_value group by code having count(*) > 1`)
  expect(twice).toEqual([])
})

test('the menu of each role has only screens that exist, and the first screen is one of them', async () => {
  const menus = await firm.db.rows(sql`select serviceid from fw_mobile_menu where parentid is not null`)
  const offered = new Set(features.flatMap(({ screens = {} }) => Object.keys(screens).map(id => id.replace('*', ''))))
  expect(menus.length).toBeGreaterThan(0)
  expect(menus.map(row => String(row.serviceid)).filter(id => !offered.has(id))).toEqual([])
  expect(offered).toContain('OF001')
})

test('the server has every file of the presentations', async () => {
  const files = await firm.db.rows(sql`select filename, filepath from sfa_detailing_content
    union select filename, filepath from sfa_detailing_icon`)
  expect(files.length).toBeGreaterThan(40)
  for (const { filename, filepath } of files) {
    const query = new URLSearchParams({ fileName: String(filename), fileLocation: String(filepath) })
    const answer = await readServerFile(query, async () => true)
    expect(`${filename} ${answer.status}`).toBe(`${filename} 200`)
  }
})

test('a later start changes nothing that exists and brings nothing back, but what the firm has lacked', async () => {
  const { db } = firm
  const settings = () => db.rows(sql`select module, submodule, key from fw_system_parameter order by 1, 2, 3`)
  const complete = await settings()
  // As when a setting has been added since, and another had its place.
  const place = await db.value(sql`select id from fw_system_parameter where key = 'CLEAR_DATA'`)
  await db.write([
    sql`delete from fw_system_parameter where key = 'CLEAR_DATA'`,
    sql`delete from fw_sync_delete_log where tablename = 'fw_system_parameter'`,
    sql`update fw_system_parameter set id = ${place} where key = 'IS_BRAND_DETAILS_NEED'`,
  ])
  await plantRows(db, new Date())
  expect(await settings()).toEqual(complete)

  const stamps = () =>
    Promise.all(
      Object.keys(tables).map(name =>
        db.rows(new Sql(`select '${name}' as name, count(*) as rows, max(syncstamp) as last from ${name}`)),
      ),
    )
  await db.write([
    sql`delete from cm_event where eventid in (select max(eventid) from cm_event)`,
    sql`update cm_email_address set emailid = 'new@clinics.example.com' where addressownerid = 'DR01'`,
  ])
  const before = await stamps()
  await plantRows(db, new Date())
  expect(await stamps()).toEqual(before)
})
