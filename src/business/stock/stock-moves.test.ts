import { expect, test } from 'vitest'
import { openFirm } from '../../../demo-server/test-firm.ts'
import { getToday } from '../../framework/days.ts'
import { sql } from '../../framework/sql.ts'
import { hasEarlierNotes } from '../../framework/sync-notes.ts'
import { returnDrafts } from './earlier-drafts.ts'
import { moveStock, stockOf } from './stock-moves.ts'

type Parcel = [year: number, month: number, received: number, left: number]

test.each<[string, Parcel[], given: number, left: number[]]>([
  ['one parcel', [[2026, 12, 60, 60]], 7, [53]],
  [
    "December's rest goes first, also when January's parcel has come",
    [
      [2026, 12, 60, 48],
      [2027, 1, 60, 60],
    ],
    50,
    [0, 58],
  ],
  [
    'an order takes all that several parcels have',
    [
      [2026, 10, 20, 5],
      [2026, 11, 20, 20],
      [2026, 12, 20, 20],
    ],
    45,
    [0, 0, 0],
  ],
  [
    'two phones have given more than there is: the next parcel makes up for it',
    [
      [2026, 11, 20, 0],
      [2026, 12, 20, 3],
    ],
    5,
    [0, -2],
  ],
])('%s', async (_, parcels, given, left) => {
  const db = await openFirm({
    sfa_mm_item_master_dispatch: parcels.map(([year, toMonth, receivedQuantity, availableQuantity]) => ({
      itemCode: 'PEN',
      employeeId: 'E1',
      status: 'Received',
      year,
      toMonth,
      receivedQuantity,
      availableQuantity,
    })),
  })
  const held = async () => {
    const { rows } = await db.engine.query(
      sql`select availablequantity from sfa_mm_item_master_dispatch order by year, tomonth`,
    )
    return rows.flat()
  }
  const before = await held()
  const move = (statement: ReturnType<typeof sql>) => db.write(moveStock(sql`item.eventid = 'V'`, [statement]))
  await move(sql`insert into sfa_mm_item_transaction(id, eventid, employeecode, itemcode, issuequantity, status)
    values('G', 'V', 'E1', 'PEN', ${given}, 'met')`)
  expect(await held()).toEqual(left)
  const inHand = left.reduce((sum, pieces) => sum + pieces)
  expect(await db.value(sql`select pieces from (${stockOf('E1', [])})`)).toBe(inHand > 0 ? inHand : null)
  await move(sql`delete from sfa_mm_item_transaction`)
  expect(await held()).toEqual(before)
})

test('a draft from before an update of the client counts once', async () => {
  const item = { employeeCode: 'E1', itemCode: 'PEN', status: 'draft' }
  const db = await openFirm({
    // Of 20 pieces, 2 were planned and 5 are given.
    sfa_mm_item_master_dispatch: [
      { itemCode: 'PEN', employeeId: 'E1', status: 'Received', receivedQuantity: 20, availableQuantity: 15 },
    ],
    sfa_mm_item_transaction: [
      { ...item, eventid: 'V', plannedquantity: 2, issuequantity: 0, createdOn: getToday() },
      { ...item, eventid: 'V', issuequantity: 5 },
    ],
  })
  await db.write([
    sql`create table fw_sync_unsent(number integer primary key, tablename text, rowkey text, isdraft integer)`,
    sql`insert into fw_sync_unsent(tablename, rowkey, isdraft) values('cm_event', '["V"]', 1)`,
  ])
  const held = () => db.value(sql`select availablequantity from sfa_mm_item_master_dispatch`)
  for (const _start of [1, 2]) {
    if (await hasEarlierNotes(db)) await returnDrafts(db)
    expect([await held(), await db.value(sql`select pieces from (${stockOf('E1', [])})`)]).toEqual([18, 15])
  }
  await db.write(moveStock(sql`item.eventid = 'V'`, [sql`update sfa_mm_item_transaction set status = 'met'`]))
  expect(await held()).toBe(15)
})
