import { expect, test } from 'vitest'
import { leaveServices } from '../src/features/leave/services/leave.ts'
import { sql } from '../src/framework/sql.ts'
import { LeaveTransaction } from '../src/records/people.ts'
import { startServer } from './server.ts'
import { ask } from './test-firm.ts'
import { openPhone, type Phone } from './test-phone.ts'

test('of two leaves that two phones of one user take for the same day, the second is refused on both', async () => {
  const server = await startServer(undefined, ['people', 'attendance'])
  const [first, second] = [await openPhone(server), await openPhone(server)]
  await server.db.write([sql`delete from hr_leave_transaction`])
  const apply = async ({ db }: Phone, from: number, to: number) => {
    const [startDate, endDate] = [from, to].map(day => new Date(new Date().getFullYear(), 5, day))
    const leave = new LeaveTransaction().with({ leaveType: 'lt001', leavePeriod: to - from + 1, startDate, endDate })
    await ask(db, leaveServices.LEAVE_APPLY, { LEAVE_APPLY_DATA: leave })
  }
  const messages = async (phone: Phone) =>
    (await phone.synchronise()).returnStatus.messages.map(({ message }) => message)
  const left = ({ db }: Pick<Phone, 'db'>) =>
    db.value(sql`select sum(balanceleave) from hr_leave_balance where employeecode = 'E1'`)
  for (const phone of [first, second]) expect(await messages(phone)).toEqual([])
  const before = Number(await left(server))
  await apply(first, 20, 21)
  await apply(second, 21, 22)
  expect(await messages(first)).toEqual([])
  expect(await messages(second)).toEqual([expect.stringMatching(/refused: Already Leave Applied For This Date$/)])
  await first.synchronise()
  const taken = sql`select status, remarks from hr_leave_transaction where employeecode = 'E1' order by startdate`
  for (const phone of [server, first, second]) {
    expect(await phone.db.rows(taken)).toEqual([
      { status: expect.not.stringMatching('rts003'), remarks: null },
      { status: 'rts003', remarks: 'Already Leave Applied For This Date' },
    ])
    expect(await left(phone)).toBe(before - 2)
  }
})
