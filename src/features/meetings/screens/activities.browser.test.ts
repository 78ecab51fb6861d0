import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { operations } from '../../../../demo-server/operations/meetings.ts'
import { type Line, startOnlineClient } from '../../../../demo-server/test-client.ts'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { sql } from '../../../framework/sql.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { MomPlanner } from '../../../records/meetings.ts'
import { loginSession, setLoginSession } from '../../../shell/login-session.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { ActivityChatScreen } from './activity-chat-screen.ts'
import { ActivityInfoScreen } from './activity-info-screen.ts'
import { EmployeeSearchScreen } from './employee-search-screen.ts'

let line: Line
let db: Database

beforeEach(async () => {
  const said = (id: number, fromUserCode: string, messageContent: string, day: number) => ({
    id: `M${id}`,
    chatId: 'A1',
    messageOrderNo: id,
    fromUserCode,
    messageContent,
    dateTime: addDays(getToday(), day),
  })
  db = await openFirm(
    {
      server_activity: [
        { caseid: 'A1', activitytitle: 'Count', assignto: 'E1', raisedby: 'E2', targetdate: getToday() },
      ],
      server_activity_follower: [
        { id: 'F1', caseid: 'A1', followercode: 'E1' },
        { id: 'F2', caseid: 'A1', followercode: 'E2', unReadMessageCount: 1 },
      ],
      server_activity_message: [
        said(1, 'E2', '<b>All</b> boxes', -2),
        said(2, 'E1', 'Yes', 0),
        said(3, 'E1', 'Ten', 0),
      ],
    },
    await openSqlite(':memory:'),
  )
  line = await startOnlineClient(db, operations)
  setLoginSession({ ...loginSession, sessionEmployeeCode: 'E1' })
  pageNavigator.openPage(new ActivityChatScreen(new MomPlanner().with({ eventId: 'A1', activityType: 'Count' }), true))
})
afterEach(() => vi.restoreAllMocks())

test('a conversation goes by days, tells what was read, and keeps a message that could not be sent', async () => {
  await expect.element(page.getByText('<b>All</b> boxes')).toBeVisible()
  expect(document.querySelectorAll('.chat-day')).toHaveLength(2)
  const marks = () => [...document.querySelectorAll<HTMLElement>('.chat-mark')].map(mark => mark.title)
  expect(marks()).toEqual(['Read', 'Not read yet'])

  const entry = page.getByPlaceholder('Type message here')
  const send = page.getByRole('button', { name: 'Send' })
  await entry.fill('Eleven')
  line.lost = 'request'
  await send.click()
  await page.getByRole('button', { name: 'Ok' }).click()
  await expect.element(entry).toHaveValue('Eleven')
  line.lost = undefined
  await send.click()
  await expect.element(page.getByText('Eleven')).toBeVisible()
  await expect.element(entry).toHaveValue('')
  expect(marks()).toEqual(['Read', 'Not read yet', 'Not read yet'])
})

test('whoever was ticked in an earlier search is not when found again, but for the assignee', async () => {
  pageNavigator.openPage(new EmployeeSearchScreen({ purpose: 'ASSIGNTO', chosen: ['E1'], done: () => {} }))
  const find = async (name: string) => {
    await page.getByLabelText('Emp Name').fill(name)
    await page.getByRole('button', { name: 'Search' }).click()
    return expect.element(page.getByRole('checkbox', { name }))
  }
  await (await find('Person 2')).not.toBeChecked()
  await page.getByRole('checkbox', { name: 'Person 2' }).click()
  await (await find('Person 1')).toBeChecked()
  await (await find('Person 2')).not.toBeChecked()
  await page.getByRole('button', { name: 'Clear' }).click()
  await expect.element(page.getByRole('checkbox')).not.toBeInTheDocument()
  await db.write([sql`update hr_employee set lastworkingdate = ${addDays(getToday(), -1)} where employeecode = 'E2'`])
  await (await find('Person 2')).not.toBeInTheDocument()
  await expect.element(page.getByText('Employee does not exists')).toBeVisible()
})

test('what a colleague has changed meanwhile is not overwritten, and the user is told', async () => {
  const save = page.getByRole('button', { name: 'Save' })
  const report = async (remark: string, before?: () => Promise<unknown>) => {
    pageNavigator.openPage(
      new ActivityInfoScreen(new MomPlanner().with({ eventId: 'A1', assignToEmpCode: 'E1' }), true),
    )
    await expect.element(save).toBeVisible()
    await before?.()
    await page.getByLabelText('Remark').fill(remark)
    await save.click()
  }
  const remark = () => db.value(sql`select remark from server_activity`)
  for (const text of ['Half', 'All']) {
    await report(text)
    await expect.element(save).not.toBeInTheDocument()
    expect(await remark()).toBe(text)
  }
  await report('Never', () => db.write([sql`update server_activity set remark = 'Stop', lastmodifiedon = 1`]))
  await expect.element(page.getByText('has changed meanwhile')).toBeVisible()
  expect(await remark()).toBe('Stop')
})
