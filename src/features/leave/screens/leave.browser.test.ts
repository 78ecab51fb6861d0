import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { addDays, getToday } from '../../../framework/days.ts'
import { Sql } from '../../../framework/sql.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { feature } from '../index.ts'
import { LeaveApplyScreen } from './leave-apply-screen.ts'

class Home extends PageContainer {}

test('a leave is applied for, and asks before it is taken without a balance', async () => {
  const from = addDays(getToday(), 1)
  const to = addDays(getToday(), 3)
  const { db } = await startCalls(
    {
      fw_list_value: [
        { domain: 'LEAVE_TYPE', code: 'lt001', description: 'Casual Leave' },
        { domain: 'LEAVE_TYPE', code: 'lt002', description: 'Sick Leave' },
      ],
      hr_leave_balance: [{ employeeCode: 'E1', leaveType: 'lt002', balanceLeave: 2, endDate: addDays(to, 400) }],
    },
    {},
    1,
    [feature],
  )
  pageNavigator.setHomePage(new Home('HOME'))
  pageNavigator.showHomePage()
  pageNavigator.openPage(new LeaveApplyScreen())
  const field = (name: string) => page.getByPlaceholder(name)
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()

  await field('Leave To*').fill('')
  await field('Remarks *').fill('Fever')
  await expect.element(field('Days')).toHaveValue(0)
  expect(page.getByRole('alertdialog').elements()).toEqual([])
  await field('Leave From*').fill('soon')
  await field('Remarks *').fill('Fever')
  await expect.element(field('Leave From*')).toHaveAttribute('title', 'Please Enter date in dd-MM-yyyy format')
  await field('Leave From*').fill(formatWidgetDate(from))
  await field('Leave To*').fill(formatWidgetDate(to))
  await field('Leave Type*').click()
  await page.getByRole('option', { name: 'Sick Leave' }).click()
  await expect.element(field('Days')).toHaveValue(3)
  await tap('Apply')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('you have only 2 Sick Leave')
  await tap('No')
  expect(await db.rows(new Sql('select 1 from hr_leave_transaction'))).toEqual([])
  await tap('Apply')
  await tap('Yes')
  await expect.element(page.getByRole('status')).toHaveTextContent('Leave Applied Successfully')
  expect(await db.rows(new Sql('select startdate, enddate, lopindays from hr_leave_transaction'))).toEqual([
    { startdate: from.getTime(), enddate: to.getTime(), lopindays: 1 },
  ])
  expect(pageNavigator.currentPage?.pageId).toBe('HOME')
})
