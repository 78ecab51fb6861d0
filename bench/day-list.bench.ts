import { expect, test } from 'vitest'
import { prepareTables } from '../demo-server/schema.ts'
import { dayListServices } from '../src/features/calls/services/day-list.ts'
import { FrameworkContext } from '../src/framework/context.ts'
import { Database } from '../src/framework/database.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import { tuneSearch } from '../src/framework/indexes.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import { openSqlite } from '../src/platform/sqlite-client.ts'
import { CallManagerData } from '../src/records/calls.ts'

const begun = addDays(getToday(), -660).getTime()
const to = (count: number) =>
  new Sql(`with recursive n(i) as (select 1 union all select i + 1 from n where i < ${count})`)

test("a day's list on a phone with the work of two years", async () => {
  const db = new Database(await openSqlite('day-list-bench'))
  await prepareTables(db)
  await db.write([
    sql`${to(2000)} insert into sfa_customer(customercode, customername, startdate)
      select 'D' || i, 'Dr ' || i, ${begun} from n`,
    sql`${to(2000)} insert into sfa_call_target(id, customercode, accountmanagercode, startdate)
      select i, 'D' || i, 'AM1', ${begun} from n`,
    sql`${to(20_000)} insert into cm_event(eventid, partytype, partycode, accountmanagercode, eventtype, startdate)
      select i, 'Customer', 'D' || (i % 2000), 'AM1', 'CALLPLAN', ${begun} + i / 30 * 86400000 from n`,
    sql`${to(25_000)} insert into cm_event_attendees(attendeeid, eventid, attendeecode, accountmanagercode, eventstatus)
      select i, i % 20000, 'E' || (1 + i / 20001), 'AM' || (1 + i / 20001), 'met' from n`,
    sql`${to(100_000)} insert into sfa_detailing_calllog(id, eventid, partycode)
      select i, i / 5, 'D' || (i % 2000) from n`,
  ])
  await tuneSearch(db)
  const times: number[] = []
  for (let day = 30; day < 45; day++) {
    const asked = new CallManagerData().with({ accountManagerCode: 'AM1', startDate: addDays(getToday(), -day) })
    const context = new FrameworkContext().addInputData('CALL_MANAGER_DETAIL', asked)
    const start = performance.now()
    await dayListServices['LOAD_DCR_DATA_SERVICE*']?.(context, db)
    times.push(performance.now() - start)
    expect(context.list(CallManagerData, 'PLANNED_LIST_FOR_SELECTED_DATE')).toHaveLength(30)
  }
  console.log(`The day's list: ${times.map(t => t.toFixed()).join(' ')} ms, limit 150`)
  expect(Math.max(...times)).toBeLessThanOrEqual(150)
})
