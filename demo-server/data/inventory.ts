import { formatDate } from '../../src/framework/dates.ts'
import { addDays, getFirstDateOfMonth } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { items, parcelOf } from './materials.ts'
import { people } from './people.ts'

/** A second parcel of the month has just come; where receipts go by LR number, it comes in one cycle. */
export const rows: Area = today => {
  const month = getFirstDateOfMonth(today)
  const sent = people.flatMap(person =>
    items
      .slice(0, 4)
      .map(item => ({ person, item, id: `DX${formatDate(month, 'yyyyMM')}-${person.code}-${item.code}` })),
  )
  const dispatchDate = new Date(Math.max(month.getTime(), addDays(today, -3).getTime()))
  const receipt = (employee: string) => ({
    invoiceNo: `IX${formatDate(month, 'yyyyMM')}${employee}`,
    lrNumber: `LX${formatDate(month, 'yyyyMM')}`,
  })
  return {
    sfa_mm_item_master_dispatch: sent.map(({ person, item, id }) => ({
      ...parcelOf(person, item, month),
      itemDispatchId: id,
      dispatchDate,
      dispatchQuantity: 20,
      status: 'Pending',
      ...receipt(person.code),
    })),
    sfa_mm_item_master_cycle_transactiion_details: sent.map(({ person: { code, territory }, item, id }) => ({
      id: `${id}-1`,
      dispatchId: id,
      itemCode: item.code,
      itemtypecode: item.type,
      employeeid: code,
      accountManagerCode: territory,
      cycleNo: '1',
      dispatchDate,
      dispatchQty: 20,
      status: 'Pending',
      ...receipt(code),
    })),
  }
}
