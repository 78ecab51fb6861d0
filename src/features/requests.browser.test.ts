import { expect, test } from 'vitest'
import { pageNavigator } from '../toolkit/navigator.ts'
import { startCalls } from './calls/screens/test-call.ts'
import { features } from './index.ts'
import { CallPlannerScreen } from './planner/screens/call-planner-screen.ts'
import { type Sent, workOnline } from './test-online.ts'

test.each<[operation: string, entered: string, enter: () => unknown, sent: Sent]>([
  [
    'PROCESS_STATUS_RETRIEVE_SERVICE',
    'a month is opened',
    () => pageNavigator.openPage(new CallPlannerScreen()),
    { PROCESS_STATUS_INPUT: { accountManagerCode: 'AM1', employeeCode: 'E1' } },
  ],
])('%s, when %s, is sent what a firm’s server needs', async (operation, _, enter, expected) => {
  await startCalls({}, {}, 1, features)
  const sent = await workOnline()
  await enter()
  await expect.poll(() => sent(operation)).toMatchObject(expected)
})
