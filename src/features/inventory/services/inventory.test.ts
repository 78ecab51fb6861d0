import { expect, test } from 'vitest'
import { ask, openFirm, type Rows } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { sql } from '../../../framework/sql.ts'
import { ItemMasterDispatch } from '../../../records/inventory.ts'
import { dateFault, groupLines, lineFault } from '../receipt-rules.ts'
import { inventoryServices } from './inventory.ts'

const reasons = ['Excess', 'Short', 'Damaged'].map((description, i) =>
  new ListValue().with({ code: `RMK00${i + 1}`, description }),
)

test.each<[sent: number, received: number | undefined, remarks: string | undefined, fault: string | undefined]>([
  [10, 10, undefined, undefined],
  [10, undefined, undefined, 'Please enter received quantity for item Pen'],
  [10, 12, undefined, 'You have received excess quantity provide remarks for item Pen'],
  [10, 8, undefined, 'You have received shortage quantity provide remarks for item Pen'],
  [10, 12, 'rmk001', undefined],
  [10, 8, 'RMK003', undefined],
  [10, 0, 'RMK002', undefined],
  [10, 12, 'RMK002', 'You have received excess quantity .Please select Excess option from remarks field for item Pen'],
  [
    10,
    8,
    'RMK001',
    'You have received shortage quantity .Please select Short or Damaged option from remarks field for item Pen',
  ],
])('%i sent, %s received with %s: %s', (dispatchQuantity, receivedQuantity, remarks, fault) => {
  const line = new ItemMasterDispatch().with({ itemName: 'Pen', dispatchQuantity, receivedQuantity, remarks })
  expect(lineFault(line, reasons)?.[1]).toBe(fault)
})

test('a parcel comes between the day it was sent and today', () => {
  const sent = new Date(2026, 2, 5, 17)
  const today = new Date(2026, 2, 9)
  const faults = [4, 5, 9, 10].map(day => dateFault(new Date(2026, 2, day, 8), sent, today).slice(14, 27))
  expect(faults).toEqual(['Must Be great', '', '', 'Must less tha'])
})

test('lines of one day are one parcel, and with receipts by LR number one for each invoice', () => {
  const lines = ['I1', 'I2'].map(invoiceNo =>
    new ItemMasterDispatch().with({ invoiceNo, status: 'Pending', dispatchDate: new Date(2026, 2, 5) }),
  )
  expect(groupLines(lines, false).map(parcel => parcel.lines.length)).toEqual([2])
  expect(groupLines(lines, true)).toMatchObject([{ lines: [{ dispatchQuantity: 0 }] }, { lines: [{}] }])
})

const sent = (id: string, month: number, dispatchQuantity: number, available?: number) => ({
  itemDispatchId: id,
  itemCode: 'PEN',
  employeeId: 'E1',
  accountManagerCode: 'AM1',
  year: 2026,
  fromMonth: month,
  toMonth: month,
  dispatchQuantity,
  status: available === undefined ? 'Pending' : 'Received',
  availableQuantity: available,
})
const firm = (rows: Rows) => openFirm({ sfa_mm_item_master: [{ itemCode: 'PEN', itemName: 'Pen' }], ...rows })

async function receive(db: Database, pieces: Record<string, number>, byReceipt = false, employee = 1) {
  const lines = Object.entries(pieces).map(([id, receivedQuantity]) =>
    new ItemMasterDispatch().with({ [byReceipt ? 'batchId' : 'itemDispatchId']: id, receivedQuantity }),
  )
  const data = {
    INVENTORY_MAINTENANCE_UPDATE_DATA: lines,
    LR_EDITIABLE: new ListValue().with({ dataType: String(byReceipt) }),
  }
  return ask(db, inventoryServices.INVENTORY_MANAGEMENT_UPDATE_SERVICE, data, employee)
}

test('what has come lies with what was there, whatever months it is for, and comes once', async () => {
  const db = await firm({
    sfa_mm_item_master_dispatch: [sent('JAN', 1, 60, 20), sent('FEB', 2, 60), sent('DEC', 12, 9)],
  })
  const inHand = async () =>
    (await ask(db, inventoryServices.GET_MY_DATA_LIST))
      .list(ItemMasterDispatch, 'INVENTORY_OUTPUT_LIST')
      .map(({ availableQuantity }) => availableQuantity)
  expect(await inHand()).toEqual([20, 20, 20])
  expect((await receive(db, { FEB: 58 })).message).toBe('')
  expect((await receive(db, { FEB: 58 })).ok).toBe(false)
  expect(await inHand()).toEqual([78, 78, 78])
})

test("what was damaged is noted, and nobody receives another one's parcel", async () => {
  const predecessors = { ...sent('BEFORE', 1, 10), employeeId: 'E4' }
  const db = await firm({ sfa_mm_item_master_dispatch: [sent('JAN', 1, 10), predecessors] })
  expect((await receive(db, { JAN: 8 }, false, 2)).ok).toBe(false)
  expect((await receive(db, { BEFORE: 10 })).ok).toBe(false)
  await receive(db, { JAN: 8 })
  expect(
    await db.rows(
      sql`select status, receivedquantity as got, damagedquantity as lost, lastmodifiedon > 0 as sent
        from sfa_mm_item_master_dispatch where itemdispatchid = 'JAN'`,
    ),
  ).toEqual([{ status: 'Received', got: 8, lost: 2, sent: 1 }])
})

test('a dispatch adds up the cycles in which it comes', async () => {
  const cycle = { dispatchId: 'D1', itemCode: 'PEN', accountManagerCode: 'AM1', dispatchQty: 5, status: 'Pending' }
  const db = await firm({
    sfa_mm_item_master_dispatch: [{ ...sent('D1', 1, 15, 3), receivedQuantity: 5, damagedQuantity: 1 }],
    sfa_mm_item_master_cycle_transactiion_details: ['C1', 'C2'].map(id => ({ id, ...cycle })),
  })
  const loaded = await ask(db, inventoryServices.GET_MY_DATA_LIST)
  expect(loaded.list(ItemMasterDispatch, 'INVENTORY_OUTPUT_LIST')).toMatchObject([{ itemName: 'Pen' }])
  await receive(db, { C1: 4, C2: 6 }, true)
  expect((await receive(db, { C1: 4, C2: 6 }, true)).ok).toBe(false)
  expect(
    await db.rows(sql`select availablequantity as left, receivedquantity as got, damagedquantity as more
      from sfa_mm_item_master_dispatch`),
  ).toEqual([{ left: 13, got: 15, more: 1 }])
  const cycles = sql`select damagequantity as more from sfa_mm_item_master_cycle_transactiion_details order by id`
  expect(await db.rows(cycles)).toEqual([{ more: -1 }, { more: 1 }])
})
