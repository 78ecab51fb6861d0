import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { operations } from '../../../../demo-server/operations/meetings.ts'
import { openFirm } from '../../../../demo-server/test-firm.ts'
import { answerClient } from '../../../../demo-server/test-network.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { openSqlite } from '../../../platform/sqlite-client.ts'
import { MomPlanner } from '../../../records/meetings.ts'
import { loginSession, setLoginSession } from '../../../shell/login-session.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { ActivityChatScreen } from './activity-chat-screen.ts'

let isOnline = true

beforeEach(async () => {
  const said = (id: number, fromUserCode: string, messageContent: string, day: number) => ({
    id: `M${id}`,
    chatId: 'A1',
    messageOrderNo: id,
    fromUserCode,
    messageContent,
    dateTime: addDays(getToday(), day),
  })
  const db = await openFirm(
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
  await answerClient(db, operations, () => isOnline)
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
  isOnline = false
  await send.click()
  await page.getByRole('button', { name: 'Ok' }).click()
  await expect.element(entry).toHaveValue('Eleven')
  isOnline = true
  await send.click()
  await expect.element(page.getByText('Eleven')).toBeVisible()
  await expect.element(entry).toHaveValue('')
  expect(marks()).toEqual(['Read', 'Not read yet', 'Not read yet'])
})
