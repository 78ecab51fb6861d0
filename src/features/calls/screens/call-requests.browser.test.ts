import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { type Rows, visit } from '../../../../demo-server/test-firm.ts'
import { startHelp } from '../../../business/day/start-help.ts'
import { getToday } from '../../../framework/days.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { PageContainer } from '../../../toolkit/page.ts'
import { type Sent, startOnline } from '../../test-online.ts'
import { CallExecutionScreen } from './call-execution-screen.ts'
import { CancelCallScreen } from './cancel-call-screen.ts'
import { DcrHospitalLandingScreen } from './hospital-list.ts'
import { StockistCallScreen } from './stockist-call-screen.ts'
import type { Settings } from './test-call.ts'

const firm: Rows = {
  ...visit('H', 'Hospital', 'H1', { E1: 'Pending' }),
  hr_employee_attendance: [{ employeeCode: 'E1', workDate: getToday(), status: 'A0' }],
  sfa_hospital_master: [{ hospitalId: 'H1', hospitalName: 'General Hospital' }],
  sfa_customer_hospital_map: [{ customerCode: 'D1', hospitalCode: 'H1', accountManagerCode: 'AM1' }],
  sfa_product: [{ productCode: 'P1', productName: 'Zinc', bundleCode: 'B1', status: 'Active' }],
  sfa_product_bundle: [{ bundleCode: 'B1', bundleName: 'Brand B1' }],
  sfa_brand_division_map_data: [{ productCode: 'B1', divisionCode: 'DIV1' }],
  fw_list_value: [{ domain: 'CUSTOMER_REASON', code: 'R1', description: 'Doctor on leave' }],
  fw_system_parameter: [
    { module: 'CALL_PLANNER', subModule: 'VORNIQ_CUTOMER_GROUP', key: 'REQUIRED', value: 'true' },
    {
      module: 'STOCKIST_CALL_MANAGER',
      subModule: 'STOCKIST_SCREEN',
      key: 'Payment Details',
      value: '0',
      dataType: 'Pay',
    },
  ],
}
const settings: Settings = {
  DISABLE_DRAFT_CALL: { DISABLE: 'true' },
  CUSTOMER_SCREEN: { 'Brand Promotion': ['0', 'Brands'] },
}

const call = (partyType: string, partyCode: string, createdOn?: Date): CallManagerData =>
  new CallManagerData().with({ partyType, partyCode, attendeeCode: 'E1', startDate: getToday(), createdOn })
const list = { onCallSaved: () => {} }
const open = (screen: PageContainer): void => pageNavigator.openPage(screen)
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
const now = expect.any(Date)

test.each<[operation: string, entered: string, enter: () => unknown, sent: Sent]>([
  [
    'CHECK_GROUP_VISIT_COUNT_EXCEEDS',
    'a call starts',
    () => startHelp.isGroupUsedUp(call('Customer', 'D1')),
    {
      PLANNING_ACM_RELATION: { accountManagerCode: 'AM1', hqCode: 'HQ1' },
      GROUP_VISIT_COUNT_VALIDATION_REQ: { value: 'true' },
    },
  ],
  [
    'SAVE_CALLMANAGER_CANCEL',
    'a planned call is cancelled',
    async () => {
      open(new CancelCallScreen(call('Customer', 'D1', new Date(0)), list))
      await page.getByPlaceholder('Reason').click()
      await page.getByRole('option', { name: 'Doctor on leave' }).click()
      await tap('Save')
    },
    {
      EVENT_DATA: { startTime: now, endTime: now, lastModifiedOn: now, createdOn: new Date(0) },
      CALL_ATTENDANCE_DATA: { createdOn: now },
      LAT_LONG_VALUES: { latitude: '17.6', longitude: '77.5' },
    },
  ],
  [
    'SAVE_HOSPITAL_AND_CUSTOMER_DATA',
    'a doctor is met at a hospital',
    async () => {
      open(new DcrHospitalLandingScreen())
      await page.getByText('General Hospital').click()
      await page.getByText('Dr 1').click()
      await page.getByRole('checkbox', { name: 'Brand B1' }).click()
      await tap('Save')
    },
    {
      CALL_MANAGER_DATA: { partyCode: 'D1' },
      CALLMANAGER_DATA: { partyCode: 'D1', rjcisManager: 'false', rjcHierarchylistsize: '0' },
      HOSPITAL_CALL_MANAGER_DATA: { partyCode: 'H1', rjcisManager: 'false', rjcHierarchylistsize: '0' },
    },
  ],
  [
    'SAVE_CUSTOMER_DATA',
    'a doctor who was met with colleagues orders',
    async () => {
      open(new CallExecutionScreen(call('Customer', 'D1'), [], list))
      await page.getByRole('spinbutton', { name: 'Zinc' }).fill('12')
      await tap('Save')
    },
    { PERSONAL_ORDER_BOOKING_DATA: [{ quantity: 12, requestId: expect.stringMatching(/^\d+$/) }] },
  ],
  [
    'SAVE_STOCKIST_ORDER_DETAILS',
    'a stockist pays',
    async () => {
      open(new StockistCallScreen(call('Stockist', 'S1'), list))
      for (const hint of ['Cheque / DD', 'Bank Name', 'Amount']) await page.getByPlaceholder(hint).fill('1')
      await tap('Open Gallery')
      await tap('Save')
    },
    {
      UPLOAD_FILE_DETAILS: { id: expect.any(BigInt), createdOn: now, imageTo: expect.stringMatching(/^PAY-\d+\.jpg$/) },
    },
  ],
])('%s, when %s, is sent what a firm’s server needs', async (operation, _, enter, expected) => {
  const sent = await startOnline(firm, settings)
  await enter()
  await expect.poll(() => sent(operation)).toMatchObject(expected)
})
