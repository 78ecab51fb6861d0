import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { getToday } from '../../../framework/days.ts'
import { Sql } from '../../../framework/sql.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startCalls } from './test-call.ts'
import { UnlistedCustomerAndChemistScreen } from './unlisted-party.ts'

const start = page.getByRole('button', { name: 'Start call' })

test('a chemist who is in no list is described, called on and stored', async () => {
  const types = ['Customer', 'Chemist'].map(description => ({ domain: 'UNLISTED_CUSTOMER_TYPE', description }))
  const { db, open } = await startCalls({ fw_list_value: types }, {})
  const list = open()
  pageNavigator.goBack()
  const day = new CallManagerData().with({ startDate: getToday(), employeeCode: 'E1', accountManagerCode: 'AM1' })
  pageNavigator.openPage(new UnlistedCustomerAndChemistScreen(day, new EmployeeDetail(), list))

  const refused = async (message: string) => {
    await start.click()
    const told = page.getByRole('alertdialog')
    await expect.element(told).toHaveTextContent(message)
    await told.getByRole('button', { name: 'Ok' }).click()
  }
  await refused('Please select the core type')
  await page.getByPlaceholder('Select Type*').click()
  await page.getByText('Chemist', { exact: true }).click()
  await refused('Please enter the Chemist name')
  await page.getByPlaceholder('Name*', { exact: true }).fill('city care')
  await refused('Please enter the prescribedby customer Name')
  await page.getByPlaceholder('prescribedBy*').fill('dr rao')
  await start.click()
  await page.getByRole('button', { name: 'Save' }).click()

  await expect.poll(() => list.saved).toBe(1)
  expect(pageNavigator.currentPage?.pageId).toBe('DAY')
  const [party] = await db.rows(new Sql('select * from sfa_unlisted_customer_and_chemist join cm_event using(eventid)'))
  expect(party).toMatchObject({
    name: 'CITY CARE',
    code: expect.stringMatching(/^UnChe\d/),
    prescribeddoctorname: 'DR RAO',
    prescribeddoctorcode: expect.stringMatching(/^UnCus\d/),
    reminder: 'met',
  })
})
