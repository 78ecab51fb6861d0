import { stockOf } from '../../../business/stock/stock-moves.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getToday } from '../../../framework/days.ts'
import { changed } from '../../../framework/record-sql.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { Services } from '../../../framework/services.ts'
import { type Sql, since, sql } from '../../../framework/sql.ts'
import { ItemMasterDispatch } from '../../../records/inventory.ts'
import { listValues } from '../../../shell/list-values.ts'
import { isByReceipt } from '../receipt-rules.ts'

/** What was sent to the employee, as lines to be received: whole dispatches, or the cycles in which they come. */
function queryLines(context: FrameworkContext, db: Database, byReceipt: boolean): Promise<ItemMasterDispatch[]> {
  const lines = byReceipt
    ? sql`select cycle.id as batchid, cycle.dispatchid as itemdispatchid, cycle.itemcode, cycle.cycleno, cycle.status,
        ifnull(cycle.itemtypecode, dispatch.itemtypecode) as itemtypecode, cycle.invoiceno, cycle.lrnumber,
        cycle.reclrnumber, cycle.dispatchdate, cycle.dispatchqty as dispatchquantity, cycle.receiveddate,
        cycle.receivedquantity, cycle.damagequantity as damagedquantity, cycle.remarks,
        cycle.accountmanagercode, ifnull(cycle.employeeid, dispatch.employeeid) as employeeid
      from sfa_mm_item_master_cycle_transactiion_details cycle
      left join sfa_mm_item_master_dispatch dispatch on dispatch.itemdispatchid = cycle.dispatchid`
    : sql`select * from sfa_mm_item_master_dispatch`
  return db.select(
    ItemMasterDispatch,
    sql`
    select line.*, item.itemname, ifnull(stock.pieces, 0) as availablequantity from (${lines}) line
    join sfa_mm_item_master item on item.itemcode = line.itemcode
    left join (${stockOf(context.session.employeeCode, [])}) stock on stock.itemcode = line.itemcode
    where line.employeeid = ${context.session.employeeCode}
      and (item.enddate is null or ${since('item.enddate', getToday())})
    order by line.status = 'Received', line.dispatchdate desc, item.itemname`,
  )
}

const dispatches = sql`sfa_mm_item_master_dispatch`
const stamps = ({ session }: FrameworkContext): Sql => {
  const now = Date.now()
  return sql`lastmodifiedby = ${session.employeeCode}, clientlastmodifiedon = ${now}, ${changed(now)}`
}

/** What the user entered for a line that is still to be received, beside the row that is stored of it. */
interface Receipt {
  stored: ItemMasterDispatch
  line: ItemMasterDispatch
  received: number
}

/** Receives a whole dispatch. */
const receiveDispatch = (context: FrameworkContext, { stored, line, received }: Receipt): Sql => {
  const { itemDispatchId, dispatchQuantity = 0, damagedQuantity = 0 } = stored
  return sql`update ${dispatches} set status = 'Received', receivedquantity = ${received}, availablequantity = ${received},
      damagedquantity = ${dispatchQuantity - received + damagedQuantity}, remarks = ${line.remarks ?? ''},
      receiveddate = ${line.receivedDate}, ${stamps(context)} where itemdispatchid = ${itemDispatchId}`
}

/** A dispatch adds up the cycles in which it comes. */
function receiveCycle(context: FrameworkContext, { stored, line, received }: Receipt): Sql[] {
  const more = received - (stored.dispatchQuantity ?? 0)
  const came = sql`reclrnumber = ${line.recLrNumber ?? ''}, remarks = ${line.remarks ?? ''},
    receiveddate = ${line.receivedDate}, status = 'Received', ${stamps(context)}`
  return [
    sql`update sfa_mm_item_master_cycle_transactiion_details
      set receivedquantity = ${received}, damagequantity = ${more}, ${came} where id = ${stored.batchId}`,
    sql`update ${dispatches} set availablequantity = ifnull(availablequantity, 0) + ${received},
        receivedquantity = ifnull(receivedquantity, 0) + ${received},
        damagedquantity = ifnull(damagedquantity, 0) + ${more}, ${came}
      where itemdispatchid = ${stored.itemDispatchId}`,
  ]
}

/** Receives the lines, all or none. What was received already stays as it is: nothing comes into the stock twice. */
async function updateReceivedItems(context: FrameworkContext, db: Database): Promise<void> {
  const byReceipt = isByReceipt(context.input(ListValue, 'LR_EDITIABLE'))
  const keyOf = ({ batchId, itemDispatchId }: ItemMasterDispatch) => (byReceipt ? batchId : itemDispatchId)
  const open = await queryLines(context, db, byReceipt)
  const waiting = new Map(open.filter(({ status }) => status !== 'Received').map(stored => [keyOf(stored), stored]))
  const receipts: Receipt[] = []
  for (const line of context.inputList(ItemMasterDispatch, 'INVENTORY_MAINTENANCE_UPDATE_DATA')) {
    const stored = waiting.get(keyOf(line))
    const received = line.receivedQuantity
    if (stored && received !== undefined) receipts.push({ stored, line, received })
  }
  if (!receipts.length) return context.refuse('These items have been received already.')
  await db.write(
    byReceipt
      ? // The dispatch keeps the LR number and the remark that are written last: those of its first line.
        receipts.toReversed().flatMap(receipt => receiveCycle(context, receipt))
      : receipts.map(receipt => receiveDispatch(context, receipt)),
  )
}

export const inventoryServices: Services = {
  async GET_MY_DATA_LIST(context, db) {
    const setting = await listValues(db, 'LR_EDITIABLE')
    context.addOutputListData('INVENTORY_OUTPUT_LIST', await queryLines(context, db, isByReceipt(setting[0])))
    context.addOutputListData('LR_EDITIABLE_LIST', setting)
    context.addOutputListData('SAMPLE_REMARKS', await listValues(db, 'SAMPLE_REMARKS'))
  },
  INVENTORY_MANAGEMENT_UPDATE_SERVICE: updateReceivedItems,
}
