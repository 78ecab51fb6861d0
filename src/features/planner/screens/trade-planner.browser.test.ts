import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { store, visit } from '../../../../demo-server/test-firm.ts'
import { Sql } from '../../../framework/sql.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { feature } from '../index.ts'
import { FmcgCallPlannerScreen } from './trade-planner-screen.ts'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const box = (name: string) => page.getByRole('checkbox', { name })
const choose = async (field: string, option: string) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).click()
}

test('a group is planned but for those who are left out; a month that was sent takes no more', async () => {
  const groups = { North: ['RT1', 'RT2'], South: ['RT3', 'RT4'] }
  const { db } = await startCalls(
    {
      sfa_dealer_detail: Object.values(groups).flatMap(codes =>
        codes.map(dealerCode => ({ dealerCode, dealerName: `Shop ${dealerCode}` })),
      ),
      sfa_customer_grouping: Object.keys(groups).map(name => ({
        groupID: name,
        groupName: name,
        accountManagerCode: 'AM1',
      })),
      sfa_customer_grouping_map: Object.entries(groups).flatMap(([groupID, codes]) =>
        codes.map(customerCode => ({ groupID, customerCode })),
      ),
    },
    {},
    1,
    [feature],
  )
  pageNavigator.openPage(new FmcgCallPlannerScreen())
  await expect.element(page.getByText('There is no plan for selected date')).toBeVisible()
  await button('Add to the day').click()
  await expect.element(box('Shop RT1')).toBeChecked()
  await choose('Group', 'South')
  await box('Shop RT4').click()
  await button('Save').click()
  await expect.element(button('Delete Shop RT3')).toBeVisible()
  expect(await db.rows(new Sql('select partycode from cm_event'))).toEqual([{ partycode: 'RT3' }])

  await button('Add to the day').click()
  await choose('Group', 'South')
  await expect.element(box('Shop RT4')).toBeChecked()
  await expect.element(box('Shop RT3')).not.toBeChecked()
  await button('Back').click()
  await choose('Plan status', 'Send for Approval')
  await button('Submit').click()
  await expect.element(button('Add to the day')).not.toBeInTheDocument()
  await button('Delete Shop RT3').click()
  await expect.element(page.getByText('You cannot delete the plan for the current process status!!!')).toBeVisible()
})

test('visits that a manager has joined stand ticked, and others of several employees can be joined at once', async () => {
  const { db } = await startCalls(
    {
      sfa_customer_grouping: ['AM1', 'AM2'].map(accountManagerCode => ({
        groupID: accountManagerCode,
        groupName: accountManagerCode,
        accountManagerCode,
      })),
    },
    {},
    3,
    [feature],
  )
  const planner = new FmcgCallPlannerScreen()
  const { selectedDate: startDate } = planner
  const month = { month: startDate.getMonth() + 1, year: startDate.getFullYear() }
  const approved = ['AM1', 'AM2'].map(accountManagerCode => ({
    accountManagerCode,
    ...month,
    processStatus: 'APPROVED',
  }))
  await store(db, { sfa_callplanner_status: approved })
  for (const [shop, who] of Object.entries({ RT1: ['E1', 'E3'], RT2: ['E1'], RT3: ['E2'] })) {
    const pending = Object.fromEntries(who.map(employee => [employee, 'Pending']))
    const groupCode = who[0]?.replace('E', 'AM')
    await store(db, visit(shop, 'Chemist', shop, pending, { startDate, groupCode, partyName: shop }))
  }
  pageNavigator.openPage(planner)
  await button('Joint calls').click()
  await expect.element(box('RT1')).toBeChecked()
  await expect.element(box('RT1')).toBeDisabled()
  await expect.element(box('RT2')).not.toBeChecked()
  await box('Select all').click()
  await choose('Employee', 'Person 2')
  await box('RT3').click()
  await button('Save').click()
  await expect.element(page.getByText('The joint calls are planned.')).toBeVisible()
  await expect.element(button('Joint calls')).toBeVisible()
  const joined = "select eventid from cm_event_attendees where attendeecode = 'E3' order by eventid"
  expect(await db.rows(new Sql(joined))).toEqual([{ eventid: 'RT1' }, { eventid: 'RT2' }, { eventid: 'RT3' }])
})
