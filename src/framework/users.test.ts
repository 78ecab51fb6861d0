import { afterEach, expect, test, vi } from 'vitest'
import { openFirm } from '../../demo-server/test-firm.ts'
import { loadRecords } from '../records/index.ts'
import { EmployeeRole } from '../records/people.ts'
import { FrameworkContext } from './context.ts'
import { getToday } from './days.ts'
import { User } from './records/security.ts'
import { answerUser, mayWork } from './users.ts'

afterEach(() => void vi.useRealTimers())

test.each<[string, Date | undefined, boolean]>([
  ['no end', undefined, true],
  ['the last day is today', new Date(2025, 2, 12), true],
  ['the last day is today for a server further west', new Date(2025, 2, 12, 5, 30), true],
  ['the last day is today for a server further east', new Date(2025, 2, 11, 18, 30), true],
  ['the last day was yesterday', new Date(2025, 2, 11), false],
  ['ended this afternoon', new Date(2025, 2, 12, 15, 4, 31), false],
  ['ends this evening', new Date(2025, 2, 12, 20, 4, 31), true],
])('who may work: %s', (_, endDate, answer) => {
  vi.useFakeTimers({ now: new Date(2025, 2, 12, 18) })
  expect(mayWork(new User().with({ status: 'Active', endDate }))).toBe(answer)
  expect(mayWork(new User().with({ status: 'Inactive', endDate }))).toBe(false)
})

test('who was promoted logs in with the new role, also where nobody has ended the earlier one', async () => {
  const db = await openFirm({
    hr_role: [{ roleCode: 'ABM', roleName: 'Manager' }],
    hr_employee_role: [{ employeeID: 'E1', roleID: 'ABM', startDate: getToday() }],
  })
  const answer = new FrameworkContext()
  await answerUser(answer, db, new User().with({ employeeID: 'E1' }), await loadRecords())
  expect(answer.output(EmployeeRole, 'EMPLOYEE_ROLE_OUTPUT_DATA')?.roleID).toBe('ABM')
})
