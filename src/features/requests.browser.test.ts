import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { Rows } from '../../demo-server/test-firm.ts'
import { CustomerImageUploadScreen } from '../business/pictures/party-picture-screens.ts'
import { getFirstDateOfMonth, getOpenEndDate, getToday } from '../framework/days.ts'
import { CallManagerData } from '../records/calls.ts'
import { Customer } from '../records/customers.ts'
import { WholesellerMasterExt } from '../records/wholesalers.ts'
import { phone } from '../shell/phone.ts'
import { pageNavigator } from '../toolkit/navigator.ts'
import type { PageContainer } from '../toolkit/page.ts'
import { HospitalMasterScreen } from './customers/screens/hospital-master-screen.ts'
import { ProgrammeCustomerMasterScreen, ProgrammeHospitalMasterScreen } from './customers/screens/programme-masters.ts'
import { PobEntryScreen } from './orders/screens/pob-entry-screen.ts'
import { CqmQuestionScreen } from './questions/screens/question-screen.ts'
import { FrequencyVisitScreen } from './reports/screens/frequency-visit-screen.ts'
import { type Sent, startOnline } from './test-online.ts'
import { PartyMasterScreen } from './trade/screens/party-master-screen.ts'
import { RetailerRegistrationScreen } from './wholesalers/screens/retailer-registration.ts'

const firm: Rows = {
  osp_country: [{ countryCode: 'IN', countryName: 'India' }],
  osp_state: [{ stateCode: 'SUV', stateName: 'Suvarna', countryCode: 'IN' }],
  osp_city: [{ cityCode: 'KSP', cityName: 'Kesarpur', stateCode: 'SUV' }],
  sfa_hospital_master: [{ hospitalId: 'H1', hospitalName: 'River Clinic' }],
  sfa_customer_grouping: ['Hospital', 'Chemist'].map(groupType => ({
    groupID: `${groupType}s`,
    groupName: 'North',
    groupType,
    accountManagerCode: 'AM1',
  })),
  fw_list_value: ['SPECIALITY', 'PROGRAMME_ENGAGEMENT', 'FMCG_RETAILER_TYPES'].map(domain => ({
    domain,
    code: domain,
    description: 'Usual',
  })),
  fw_system_parameter: [
    { module: 'HOSPITAL_MASTER', subModule: 'MASTER', key: 'REQUIRED_FIELDS', value: 'Hospital Route' },
    { module: 'RETAILER_MASTER', subModule: 'MASTER', key: 'REQUIRED_FIELDS', value: 'Retailer Type' },
  ],
}

const field = (hint: string) => page.getByPlaceholder(hint, { exact: true })
async function tap(...names: string[]): Promise<void> {
  for (const name of names) await page.getByRole('button', { name, exact: true }).first().click()
}
const open = (screen: PageContainer): void => pageNavigator.openPage(screen)
/** Enters these texts by the hints of their fields, and chooses the options, which begin with ">". */
async function fill(entries: Record<string, string>): Promise<void> {
  for (const [hint, text] of Object.entries(entries))
    if (text.startsWith('>')) {
      await field(hint).click()
      await page.getByRole('option', { name: text.slice(1) }).click()
    } else await field(hint).fill(text)
}

const user = { employeeID: 'E1', firstName: 'Asha', userID: 'asha' }
const territory = { accountManagerCode: 'AM1', startDate: getToday(), endDate: getOpenEndDate() }
const taken = { localFilePath: 'taken.jpg', imagePath: 'sent.jpg', endDate: getOpenEndDate() }
const now = expect.any(Date)
const shop = new WholesellerMasterExt().with({
  employeeCode: 'C1',
  address: '1 Lane',
  cityCode: 'KSP',
  postalCode: '585109',
  phoneNumber: '9876543210',
  contractimgpath: 'a.jpg',
  cancelChequeimgpath: 'b.jpg',
  windowimgpath: 'c.jpg',
  frontviewimgpath: 'd.jpg',
})
const place = {
  'Country*': '>India',
  'State*': '>Suvarna',
  'City*': '>Kesarpur',
  'Area*': '>No area listed',
  'Address*': '1 Lane',
}

test.each<[operation: string, entered: string, enter: () => unknown, sent: Sent]>([
  [
    'SAVE_PROGRAMME_HOSPITAL',
    'a programme’s hospital is registered',
    async () => {
      const people = { 'Key Decision Maker *': 'RAO', 'Purchase Manager *': 'SEN' }
      const where = { 'State *': '>Suvarna', 'City*': '>Kesarpur' }
      open(new ProgrammeHospitalMasterScreen())
      await fill({ 'Account Name *': 'LAKE', ...where, ...people })
      await tap('Save')
    },
    { HOSPITAL_MASTER_DATA: { place: 'Kesarpur' }, HOSPITAL_EMPLOYEE_MAP_DATA: territory },
  ],
  [
    'SAVE_PROGRAMME_CUSTOMER',
    'a programme’s doctor is registered',
    async () => {
      const choices = { 'Speciality *': '>Usual', 'Engagement *': '>Usual' }
      open(new ProgrammeCustomerMasterScreen())
      await fill({ 'Doctor Name *': 'ANU', 'Soravi Code *': 'S9', ...choices })
      await tap('Add')
      await page.getByText('River Clinic').click()
      await tap('Done', 'Save')
    },
    {
      CUST_ACCMGR_MAP: { ...territory, id: expect.any(Number), customerCode: 'S9', divisionCode: 'DIV1' },
      POSTAL_ADDRESS: { id: expect.any(BigInt), addressOwnerID: 'S9' },
    },
  ],
  [
    'HOSPITAL_MASTER_SAVE_DATA',
    'a hospital on a route is registered',
    async () => {
      open(new HospitalMasterScreen())
      await fill({ 'Hospital Grouping': '>North' })
      await tap('Address Details')
      await fill({ ...place, 'Pincode*': '585109' })
      await tap('Save')
    },
    {
      CUST_ACCMGR_MAP: { accountManagerCode: 'AM1', createdOn: now },
      HOSPITAL_GROUPING_DETAILS: { groupID: 'Hospitals', groupName: 'North', groupType: 'Hospital' },
    },
  ],
  [
    'RETAILER_MASTER_SAVE_SERVICE',
    'a retailer is registered with a picture',
    async () => {
      const details = { 'Retailer Type': '>Usual', 'Group Name *': '>North' }
      open(new PartyMasterScreen('Retailer'))
      await fill(details)
      await tap('Open Camera')
      await fill({ ...place, 'Pincode*': '585109', 'Mobile No * ': '9876543210' })
      await tap('Save')
    },
    {
      DEALER_IMAGE_DETAILS: {
        ...taken,
        ownerType: 'Usual',
        imageTo: 'Usual',
        startDate: now,
        lastModifiedOn: now,
        propertyMap: expect.toSatisfy(properties => properties.get('PRIMARY_KEY') === 'id'),
      },
    },
  ],
  [
    'CUSTOMER_IMAGE_SAVE_SERVICE',
    'a doctor’s visiting card is photographed, at a place where the page wasn’t opened yet',
    async () => {
      const at = (latitude: number) => ({ latitude, longitude: 77.5, accuracy: 5, time: 0 })
      vi.spyOn(phone.position, 'current').mockResolvedValueOnce(at(12.1)).mockResolvedValueOnce(at(12.2))
      open(new CustomerImageUploadScreen(new Customer().with({ customerCode: 'D1' })))
      await page.getByRole('button', { name: 'Open Camera' }).last().click()
      await tap('Save')
    },
    {
      CUSTOMER_MASTER: { latitude: '12.2' },
      CUSTOMER_IMAGES1: { ...taken, imageTo: 'VisitingCard', startDate: now, lastModifiedOn: now },
    },
  ],
  [
    'CUSTOMER_IMAGE_SAVE_SERVICE',
    'a doctor is photographed where the phone knows its place only roughly',
    async () => {
      const rough = { latitude: 12.1, longitude: 77.5, accuracy: 2000, time: 0 }
      vi.spyOn(phone.position, 'current').mockResolvedValue(rough)
      open(new CustomerImageUploadScreen(new Customer().with({ customerCode: 'D1' })))
      await page.getByRole('button', { name: 'Open Camera' }).first().click()
      await tap('Save')
    },
    { CUSTOMER_MASTER: { latitude: undefined }, CUSTOMER_IMAGES: { imageTo: 'Customer' } },
  ],
  [
    'RETAILER_SAVE_SCREEN_DATA',
    'a registered retailer is changed',
    async () => {
      open(new RetailerRegistrationScreen(shop))
      await fill({ 'Name of Shop *': 'LOTUS' })
      await tap('Save')
    },
    { RETAILER_SAVE_INPUT_DATA: { dealerName: 'LOTUS' } },
  ],
  [
    'FREQUENCY_VISIT_SERVICE',
    'the report is opened',
    () => open(new FrequencyVisitScreen()),
    { USER: user, FREQUNECY_VISIT_INPUT_DATA: { empCode: 'E1', startDate: getFirstDateOfMonth(getToday()) } },
  ],
  [
    'CQM_QUESTION_SAVE_DATA',
    'a doctor asks something',
    async () => {
      open(new CqmQuestionScreen(new CallManagerData().with({ customerCode: 'D1' })))
      await tap('Add question')
      await page.getByRole('dialog').getByRole('textbox').fill('How long?')
      await tap('OK', 'Save')
    },
    { CQM_QUESTION_LIST: [{ questionid: expect.stringMatching(/^CQM\d/) }] },
  ],
  [
    'POB_ENTRY_SAVE_SERVICE',
    'a chemist orders in passing',
    async () => {
      open(new PobEntryScreen())
      await fill({ 'Chemist Name': 'LOTUS', 'Number Of Units': '12' })
      await tap('Save')
    },
    { USER: user },
  ],
])('%s, when %s, is sent what a firm’s server needs', async (operation, _, enter, expected) => {
  const sent = await startOnline(firm)
  await enter()
  await expect.poll(() => sent(operation)).toMatchObject(expected)
})
