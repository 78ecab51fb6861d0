/*
 * Runs requests through a started server and checks both the answers and the rows they leave
 * behind. The first test sends group names under chosen request ids and reads each answer back
 * into a fresh context; its steps build on one another, as they share one database and the ids
 * used before. The second saves a shop by a direct request and looks at its stored status. Each
 * test starts its own server and closes it at the end.
 */
import { expect, test, vi } from 'vitest'
import { ANSWERED_BEFORE, FrameworkContext } from '../src/framework/context.ts'
import { sql } from '../src/framework/sql.ts'
import { readAnswer, writeRequest } from '../src/framework/wire.ts'
import { CustomerGroupingData } from '../src/records/call-planning.ts'
import { DealerDetail } from '../src/records/dealers.ts'
import { loadRecords } from '../src/records/index.ts'
import { startServer } from './server.ts'
import { openSession } from './sessions.ts'

test('a request id is done once for its user, and who asks again gets the first answer, marked as such', async () => {
  const { db, answer, close } = await startServer(undefined, ['people'])
  const [asha, ravi] = [await openSession(db, 'asha'), await openSession(db, 'ravi')]
  const make = await loadRecords()
  // Answers two flags: whether the request succeeded, and whether its answer carries the mark of a
  // repeat.
  const add = async (groupName: string, requestID: string, session = asha) => {
    const request = new FrameworkContext({
      module: 'COMMON',
      serviceId: 'CUSTOMER_GROUPING_NAME_SAVE_SERVICE',
      requestID,
    })
    // The name is also the id, so groups with different names can't overwrite each other.
    request.addInputData('TO_GET_GROUP_NAME', new CustomerGroupingData().with({ groupID: groupName, groupName }))
    const told = new FrameworkContext()
    readAnswer((await answer(writeRequest(request), 'execute', session)).body, told, make)
    return [told.ok, told.returnStatus.messages.some(({ messageCode }) => messageCode === ANSWERED_BEFORE)]
  }
  // The second comes while the server still works on the first.
  expect(await Promise.all([add('NORTH', 'R1'), add('EAST', 'R1')])).toEqual([
    [true, false],
    [true, true],
  ])
  // R1 is taken by asha only: for ravi the same id is new, so WEST is stored and its answer has no
  // mark.
  expect([await add('SOUTH', 'R2'), await add('WEST', 'R1', ravi)]).toEqual([
    [true, false],
    [true, false],
  ])
  // What was refused is done when it comes again.
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  // The trigger makes every insert of a group fail until it is dropped, which stands for a request
  // that the server can't carry out.
  await db.write([
    sql`create temp trigger full before insert on sfa_customer_grouping begin select raise(abort, 'full'); end`,
  ])
  expect(await add('HILL', 'R3')).toEqual([false, false])
  await db.write([sql`drop trigger full`])
  // The second flag is false because a failed request leaves no answer to repeat: R3 is worked on
  // afresh.
  expect(await add('HILL', 'R3')).toEqual([true, false])
  quiet.mockRestore()
  const names = await db.rows(sql`select groupname as name from sfa_customer_grouping order by 1`)
  // EAST is missing, as its request only got the answer given for NORTH.
  expect(names.map(({ name }) => name)).toEqual(['HILL', 'NORTH', 'SOUTH', 'WEST'])
  await close()
})

test('a shop that is registered straight on the server is approved as quickly as one that a phone sends', async () => {
  const { db, answer, close } = await startServer(undefined, ['people', 'places'])
  const request = new FrameworkContext({
    module: 'CALL_MANAGER',
    serviceId: 'RETAILER_MASTER_SAVE_SERVICE',
    requestID: 'R1',
  })
  request.addInputData('DEALER_DETAIL', new DealerDetail().with({ dealerName: 'CORNER SHOP', status: 'New' }))
  await answer(writeRequest(request), 'execute', await openSession(db, 'kiran'))
  // The shop was sent as New, so the approval must be stored by the time the answer is there.
  expect(await db.rows(sql`select dealername, status from sfa_dealer_detail`)).toEqual([
    { dealername: 'CORNER SHOP', status: 'Approved' },
  ])
  await close()
})
