import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { addDays, getToday } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { sql } from '../../../framework/sql.ts'
import {
  CampActivityDetailsExt,
  CampaignManagementMaintenance,
  CampaignManagerExt,
} from '../../../records/campaigns.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { workOnline } from '../../test-online.ts'
import { feature } from '../index.ts'
import { CampaignPlanningDetailsScreen } from './activity-form-screen.ts'
import { CampaignApprovalScreen } from './approval-screens.ts'
import { CampaignPlanningScreen } from './campaign-lists.ts'

const button = (name: string) => page.getByRole('button', { name, exact: true })

test('a plan is made for doctors found by how their names begin, and opens again for changes', async () => {
  const { db } = await startCalls(
    {
      sfa_camp_master: [
        {
          campCode: 'C1',
          campName: 'Heart',
          divisionCode: 'DIV1',
          specialityCode: 'CARD',
          endDate: addDays(getToday(), 9),
        },
      ],
      fw_list_value: [{ domain: 'SPECIALITY', code: 'CARD', description: 'Cardiology' }],
    },
    {},
    1,
    [feature],
  )
  await db.write([sql`update sfa_customer set customername = 'Anu Dr 1' where customercode = 'D4'`])
  pageNavigator.openPage(new CampaignPlanningScreen())
  await button('Plan').click()
  await button('ADD CUSTOMER').click()
  await page.getByLabelText('Dr 2').click()
  await page.getByPlaceholder('Search').fill('dr 1')
  await expect.element(page.getByText('Anu Dr 1')).not.toBeInTheDocument()
  await page.getByLabelText('Dr 1').click()
  await button('Next').click()
  for (const date of ['From Date', 'To Date']) {
    await page.getByLabelText(date).click()
    await button('Today').click()
  }
  await page.getByLabelText('Cost').fill('900')
  await page.getByLabelText('Place').fill('Town Hall')
  await button('Save').click()
  await button('Yes').click()

  await button('Edit').click()
  await button('Edit').click()
  await expect.element(page.getByLabelText('Place')).toHaveValue('Town Hall')
  await button('Remove').first().click()
  await button('Save').click()
  await button('Yes').click()
  await expect.element(page.getByRole('heading', { name: 'Campaign Plan' })).toBeVisible()
  await button('Edit').click()
  await expect.element(page.getByText('Cost: 900')).toBeVisible()
  const stored = sql`select customercode, campstatus from sfa_camp_activity_details`
  expect(await db.rows(stored)).toEqual([{ customercode: 'D2', campstatus: 'PENDING' }])
})

test('on a firm’s server, a manager’s decision brings the whole approval', async () => {
  const plan = { campCode: 'C1', empCode: 'E2', campStatus: 'PENDING', campApprovalStatus: 'PENDING' }
  const approval = {
    campActId: 'A1',
    createrCode: 'E2',
    createrName: 'Meera',
    customerName: 'Dr 1',
    approverCode: 'E1',
  }
  await startCalls(
    {
      sfa_camp_master: [{ campCode: 'C1', campName: 'Heart' }],
      sfa_camp_activity_details: [{ id: 'A1', customerName: 'Dr 1', ...plan }],
      sfa_camp_approval_status: [{ id: 'S1', hierachyLevel: '1', approverStatus: 'PENDING', ...approval }],
    },
    {},
    1,
    [feature],
  )
  const sent = await workOnline({
    APPROVAL_REJECTION_SCREEN_DATA: {
      APPROVAL_REJECTION_ONLOADLIST:
        'id campName customerName campPlanFromDate campPlanToDate plannedPlace estimationCost',
    },
  })
  pageNavigator.openPage(new CampaignApprovalScreen())
  await page.getByText('Meera').click()
  expect(sent('APPROVAL_ONLOAD_DATA')).toMatchObject({
    CAMP_APPROVAL_ONLOAD_DATA: { approverCode: 'E1', divisionCode: 'DIV1' },
  })
  await page.getByRole('button', { name: 'Dr 1' }).click()
  await button('Approve').click()
  await button('Yes').click()
  await expect
    .poll(() => sent('CAMP_REJECT_SERVICE'))
    .toMatchObject({
      CAMP_REJECT_INPUT_DATA: { id: 'S1', hierachyLevel: '1', approverStatus: 'APPROVED', ...approval },
    })
  await expect.element(page.getByText('No Campaign approvals')).toBeVisible()
})

test('on a firm’s server, a plan is somebody’s and for a speciality, also where the list of campaigns names none', async () => {
  const campaign = { campCode: 'C1', campName: 'Heart', specialityCode: 'CARD' }
  const today = getToday()
  const dates = { startDate: today, endDate: today }
  await startCalls({ sfa_camp_master: [{ ...campaign, ...dates, divisionCode: 'DIV1' }] }, {}, 1, [feature])
  const columns = { CAMP_NAME_LIST: 'campCode campName startDate endDate' }
  const sent = await workOnline({ CAMP_NAME_ONLOAD_DATA: columns })
  const entered = new CampActivityDetailsExt().with({
    campCode: 'C1',
    campPlanFromDate: today,
    campPlanToDate: today,
    estimationCost: Decimal.from(900),
    plannedPlace: 'Town Hall',
  })
  const plan = new CampaignManagementMaintenance().with({ ...campaign, campType: 'PLANNED' })
  const doctors = [new CampaignManagerExt().with({ customerCode: 'D1', customerName: 'Dr 1' })]
  pageNavigator.openPage(new CampaignPlanningDetailsScreen(plan, entered, doctors))
  await expect.poll(() => sent('CAMP_NAME_ONLOAD_DATA')).toBeDefined()
  await button('Save').click()
  await button('Yes').click()
  const whose = { empCode: 'E1', empName: 'Person 1', specialityCode: 'CARD' }
  await expect.poll(() => sent('CAMP_ACTIVITY_SAVE_DATA')).toMatchObject({ CAMP_ACTIVITY_DETAILS_INSERT_DATA: whose })
})
