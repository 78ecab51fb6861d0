import { expect, test } from 'vitest'
import { startCalls } from '../src/features/calls/screens/test-call.ts'
import { tuneSearch } from '../src/framework/indexes.ts'
import { sql } from '../src/framework/sql.ts'
import { request } from '../src/shell/request.ts'

const numbers = (count: number) => Array.from({ length: count }, (_, i) => i)

const tabs = ['Brand Promotion', 'Sample & Input', 'Feedback', 'Follow-Up', 'POB']

test("from the tap on a doctor's start icon to a page that takes input", async () => {
  const { db, open } = await startCalls(
    {
      sfa_product_bundle: numbers(200).map(i => ({ bundleCode: `B${i}`, bundleName: `Brand ${i}`, orderBy: i })),
      sfa_brand_division_map_data: numbers(200).map(i => ({ productCode: `B${i}`, divisionCode: 'DIV1' })),
      sfa_product: numbers(1000).map(i => ({
        productCode: `P${i}`,
        productName: `Brand ${i}`,
        bundleCode: `B${i % 200}`,
      })),
    },
    { CUSTOMER_SCREEN: Object.fromEntries(tabs.map((name, i) => [name, [String(i), name]])) },
  )
  await db.write([
    sql`with recursive n(i) as (select 1 union all select i + 1 from n where i < 100000)
      insert into sfa_detailing_calllog(id, eventid, partycode, detailcode)
      select i, i / 5, 'D' || (i % 2000), 'B' || (i % 200) from n`,
  ])
  await tuneSearch(db)
  // The list with the doctor's card has asked the same services.
  await request('CALL_MANAGER', 'LOAD_DCR_DATA_SERVICE')
  const times: number[] = []
  for (const i of numbers(15)) {
    const start = performance.now()
    open({ partyCode: `D${i}`, eventId: String(i) })
    while (!document.querySelector('.call-page input[type=checkbox]')) await new Promise(requestAnimationFrame)
    times.push(performance.now() - start)
  }
  console.log(`A call's page: ${times.map(t => t.toFixed()).join(' ')} ms, limit 150`)
  expect(Math.max(...times)).toBeLessThanOrEqual(150)
})
