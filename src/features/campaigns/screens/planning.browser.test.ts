import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { addDays, getToday } from '../../../framework/days.ts'
import { sql } from '../../../framework/sql.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { feature } from '../index.ts'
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
