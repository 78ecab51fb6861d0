import { expect, test } from 'vitest'
import { openFirm } from '../../../demo-server/test-firm.ts'
import { sql } from '../../framework/sql.ts'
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
    sfa_mm_item_transaction: [
      { id: 'E2', eventid: 'W', employeecode: 'E2', itemcode: 'PEN', issuequantity: 1, status: 'draft' },
    ],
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
