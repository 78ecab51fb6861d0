import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Rows } from '../../demo-server/test-firm.ts'
import { clientParts } from '../framework/execute.ts'
import { Sql } from '../framework/sql.ts'
import { pageNavigator } from '../toolkit/navigator.ts'
import { CallPlannerScreen } from './planner/screens/call-planner-screen.ts'
import { type Columns, startOnline } from './test-online.ts'

const firm: Rows = {
  sfa_customer_grouping: [{ groupID: 'G1', groupName: 'North', groupType: 'Customer', accountManagerCode: 'AM1' }],
  sfa_customer_grouping_map: [{ groupID: 'G1', customerCode: 'D1', status: 'Active' }],
}

const button = (name: string) => page.getByRole('button', { name, exact: true })
const box = (name: string) => page.getByRole('checkbox', { name })

/** What a firm's own server answers where the client's own services tell more. */
const columns: Columns = {
  GET_CUSTOMER_LIST_FOR_GROUP: {
    GROUP_CUSTOMER_LIST: 'partyType partyCode partyName speciality areaCode areaName visitCount',
  },
}

interface Case {
  rows?: Rows
  enter: () => Promise<unknown>
  /** What the firm has afterwards: the rows that this statement finds. */
  stored: [statement: string, ...rows: string[]]
}

test.each<[string, Case]>([
  [
    'a visit is planned out of a group',
    {
      async enter() {
        pageNavigator.openPage(new CallPlannerScreen())
        await button('Add to the day').click()
        await box('Dr 1').click()
        await button('Save').click()
      },
      stored: [
        `select event.accountmanagercode, partycode, event.groupcode, attendeecode, attendeename from cm_event event
          join cm_event_attendees using (eventid)`,
        'AM1,D1,G1,E1,Person 1',
      ],
    },
  ],
])('with the answers of a firm’s own server %s', async (_, { rows = {}, enter, stored: [statement, ...expected] }) => {
  await startOnline({ ...firm, ...rows }, {}, columns)
  await enter()
  const db = await clientParts().database()
  const stored = async () => (await db.rows(new Sql(statement))).map(row => Object.values(row).join())
  await expect.poll(stored).toEqual(expected)
})
