import { beforeEach, expect, test } from 'vitest'
import { operations as trading } from '../../../../demo-server/operations/trade.ts'
import { operations } from '../../../../demo-server/operations/trade-orders.ts'
import { ask, openFirm, store } from '../../../../demo-server/test-firm.ts'
import type { Database } from '../../../framework/database.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { Decimal } from '../../../framework/decimal.ts'
import { entryOf } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { ApprovalData, DealerDetail } from '../../../records/dealers.ts'
import { InvoiceMaster } from '../../../records/invoices.ts'
import { PurchaseOrderItem, PurchaseOrderMaster } from '../../../records/orders.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { InvoiceGenerationData, SaleOrderStatus } from '../../../records/sales-orders.ts'
import { StockistMasterData } from '../../../records/stockists.ts'
import { trade } from '../../orders/services/test-trade.ts'
import { orderFollowUp } from './order-follow-up.ts'

const approved = { orderStatus: 'OS1' }
const order = (orderId: string, partyCode: string, value: string, more = {}) => ({
  orderId,
  partyCode,
  partyType: 'RETAILER',
  accountManagerCode: partyCode === 'RT2' ? 'AM2' : 'AM1',
  orderDate: getToday(),
  dealerCode: 'ST1',
  totalOrderValue: Decimal.from(value),
  ...more,
})
const item = (orderId: string, more = {}) => ({ itemId: orderId, orderId, productCode: 'P1', ...more })
const place = { latitude: '12.9', longitude: '77.5' }

let db: Database
beforeEach(async () => {
  db = await openFirm({
    ...trade,
    fw_list_value: [{ domain: 'ORDER_STATUS', code: 'OS1', description: 'Approved' }],
    sfa_dealer_detail: (trade.sfa_dealer_detail ?? []).map(dealer => ({ ...dealer, ...place })),
    sfa_stockist_master_data: [{ stockistCode: 'ST1', stockistName: 'Depot', ...place }],
    sfa_purchase_order_master: [
      order('1', 'RT1', '90.50'),
      order('2', 'RT1', '100.00', approved),
      order('3', 'RT3', '700.00', approved),
      order('4', 'RT2', '50.00', approved),
      order('5', 'RT1', '10.00', { orderDate: addDays(getToday(), -40) }),
    ],
    sfa_mm_item_master: [{ itemCode: 'IT1', itemName: 'Shelf Card' }],
    sfa_purchase_order_item: [
      item('1', { freeProductCode: 'IT1', freeQuantity: 5, ownDiscountPercentage: Decimal.from('3') }),
      item('2', { discountRate: Decimal.from('2.5') }),
      item('3', { ownFreeProductCode: 'P1', ownFreeCount: 1 }),
      // As orders of the trade have it.
      item('3', { itemId: '3b', freeProductCode: 'P1', freeQuantity: 2, ownScheme: true }),
      item('4', { discountRate: Decimal.from('4'), ownScheme: true }),
    ],
  })
  await db.write([
    sql`update sfa_purchase_order_master set invoicenumber = 'SI', deliverystatus = 'On the way' where orderstatus = 'OS1'`,
  ])
  return () => db.engine.close()
})

const run = (service: string, data: Record<string, unknown> = {}, employee = 1) =>
  ask(db, entryOf(orderFollowUp, service), data, employee)

const waiting = async (employee = 1) =>
  (await run('RETAILER_ORDER_DELIVERY_STATUS_ONLOAD', {}, employee)).list(
    InvoiceGenerationData,
    'RETAILER_ORDER_DELIVERY_STATUS_ONLOAD_OUTPUT_LIST',
  )

test('a summary has the orders of the territory that the user may see, each with what came with it', async () => {
  const summary = async (employee: number, accountManagerCode?: string) => {
    const asked = new PurchaseOrderMaster().with({ fromDate: getToday(), toDate: getToday(), accountManagerCode })
    const answer = await run('GET_ORDER_SUMMARY_DETAILS', { SELECTED_DATE: asked }, employee)
    return answer.list(PurchaseOrderMaster, 'QUERY_DATA_LIST')
  }
  const own = await summary(1)
  expect(own.map(({ partyType, totalOrderValue }) => `${partyType} ${totalOrderValue}`)).toEqual([
    'Shop RT3 700.00',
    'Shop RT1 100.00',
    'Shop RT1 90.50',
  ])
  const [ownFree, discount, free] = own
  expect([ownFree?.approvarName, ownFree?.totalQuantity]).toEqual(['Cardio 10', 2])
  expect([String(discount?.discountRate), discount?.invoiceQuantity]).toEqual(['2.5', 3])
  expect([free?.declineReason, free?.saleOrderHandQuantity]).toEqual(['Shelf Card', 5])
  const seen = [await summary(1, 'AM2'), await summary(3, 'AM2'), await summary(3)]
  expect(seen.map(orders => orders.map(({ orderId }) => orderId))).toEqual([[], ['4'], []])
  const ownDiscount = seen[1]?.[0]
  expect([ownDiscount?.orderQuantity, ownDiscount?.invoiceQuantity]).toEqual([4, undefined])
})

test('goods on the way are delivered once, and the firm hears of it', async () => {
  expect((await waiting()).map(({ orderId, partyName, dealerName }) => [orderId, partyName, dealerName])).toEqual([
    ['3', 'Shop RT3', 'Depot'],
    ['2', 'Shop RT1', 'Depot'],
  ])
  const route = await run('SHORTEST_DELIVERY_ROUTE_ONLOAD')
  expect(route.list(DealerDetail, 'RETAILER_LIST').map(({ dealerCode }) => dealerCode)).toEqual(['RT3', 'RT1'])
  expect(route.output(StockistMasterData, 'STOCKIST_DETAILS')?.stockistName).toBe('Depot')
  // A busier stockist whose place nobody knows leads nowhere.
  const busier = ['A', 'B', 'C'].map(id => order(id, 'RT1', '1.00', { dealerCode: 'ST2' }))
  await store(db, { sfa_stockist_master_data: [{ stockistCode: 'ST2' }], sfa_purchase_order_master: busier })
  await db.write([sql`update sfa_purchase_order_master set invoicenumber = 'SI' where dealercode = 'ST2'`])
  const same = await run('SHORTEST_DELIVERY_ROUTE_ONLOAD')
  expect(same.output(StockistMasterData, 'STOCKIST_DETAILS')?.stockistName).toBe('Depot')
  await db.write([sql`delete from sfa_purchase_order_master where dealercode = 'ST2'`])

  await run('RETAILER_ORDER_DELIVERED', { DELIVERED_ORDER: new InvoiceGenerationData().with({ orderId: '2' }) })
  expect((await waiting()).map(({ orderId }) => orderId)).toEqual(['3'])
  const changed = sql`select orderid from sfa_purchase_order_master where lastmodifiedon is not null`
  expect(await db.rows(changed)).toEqual([{ orderid: '2' }])

  // Somebody of another territory has sold to the shop, too.
  await store(db, { sfa_purchase_order_master: [order('7', 'RT1', '1.00', { accountManagerCode: 'AM2' })] })
  const filter = new PurchaseOrderMaster().with({ partyCode: 'RT1', fromDate: getToday() })
  const found = (await run('ORDER_STATUS_SEARCH', { Dealer_Details: filter })).list(
    PurchaseOrderMaster,
    'QUERY_DATA_LIST',
  )
  expect(found.map(order => [order.orderId, order.orderStatus, order.deliveryStatus])).toEqual([
    ['2', 'Approved', 'Delivered'],
    ['1', undefined, undefined],
  ])
})

test("an order's pictures are shown once all have come, whatever rows the firm has by then", async () => {
  const proof = (n: number) => ({ fileId: n, orderId: '1', fileType: 'IMAGE', fileName: `P${n}1.jpg` })
  await store(db, { sfa_purchase_order_confirmation_file_details: [proof(1), proof(2)] })
  const services = await operations.PURCHASE_ORDER_ACCEPT?.()
  const seen = async () => {
    const PURCHASE_ORDER_MASTER = new PurchaseOrderMaster().with({ orderId: '1' })
    const answer = await ask(db, services?.APPROVAL_ORDER_ITEM_LIST, { PURCHASE_ORDER_MASTER }, 3)
    const [item] = answer.list(PurchaseOrderItem, 'QUERY_DATA_LIST')
    return [item?.declineReason, item?.declineCode, item?.remarks]
  }
  const stages = [await seen()]
  for (const id of [1, 2]) {
    const picture = { id, ownerid: '1', ownerType: 'Purchase Order', imageTo: `P${id}`, imagePath: `${id}.jpg` }
    await store(db, { sfa_customer_image_map: [picture] })
    stages.push(await seen())
  }
  const toCome = ['true', undefined, undefined]
  expect(stages).toEqual([toCome, toCome, ['true', 'P1,P2', '1.jpg,2.jpg']])
})

test('an order is decided on once, by whom its taker reports to', async () => {
  const services = await operations.PURCHASE_ORDER_ACCEPT?.()
  const server = (action: string, employee: number, data = {}) => ask(db, services?.[action], data, employee)
  const people = async (employee: number) =>
    (await server('APPROVAL_EMPLOYEE_LIST', employee)).list(EmployeeDetail, 'QUERY_DATA_LIST')
  expect((await people(3)).map(({ employeeCode }) => employeeCode)).toEqual(['E1'])
  expect(await people(1)).toEqual([])
  // The shop has ordered for itself.
  await store(db, { sfa_purchase_order_master: [order('6', 'RT1', '5.00', { accountManagerCode: undefined })] })
  const ofE1 = { EMPLOYEE_DETAILS: new EmployeeDetail().with({ accountManagerCode: 'AM1' }) }
  const orders = (await server('APPROVAL_ORDER_LIST', 3, ofE1)).list(PurchaseOrderMaster, 'QUERY_DATA_LIST')
  expect(orders.map(({ orderId }) => orderId)).toEqual(['6', '1', '5'])

  const decision = {
    SALES_ORDER_STATUS_UPDATE: new SaleOrderStatus().with({ status: 'ORDER_STATUS1' }),
    APPROVAL_DETAILS: new ApprovalData().with({ partyCode: '1' }),
  }
  const asked = { PURCHASE_ORDER_MASTER: new PurchaseOrderMaster().with({ orderId: '1' }) }
  const items = async (employee: number) =>
    (await server('APPROVAL_ORDER_ITEM_LIST', employee, asked)).list(PurchaseOrderItem, 'QUERY_DATA_LIST').length
  expect([await items(1), await items(3)]).toEqual([0, 1])
  const outcomes = []
  const [, seen] = orders
  const older = new PurchaseOrderMaster().with({ orderId: '1', totalOrderValue: Decimal.from(7) })
  for (const [employee, PURCHASE_ORDER_MASTER] of [
    [1, seen],
    [3, older],
    [3, seen],
    [3, seen],
  ] as const)
    outcomes.push((await server('ORDER_STATUS_UPDATE', employee, { ...decision, PURCHASE_ORDER_MASTER })).message)
  const decided = 'This order waits for nobody any more.'
  expect(outcomes).toEqual([decided, expect.stringContaining('has changed'), '', decided])
  expect((await waiting()).map(({ invoiceNumber }) => invoiceNumber)).toContain('SI-1')
})

test('an order that is returned gives its credit back', async () => {
  const services = await trading['FMCG*']?.()
  const left = async () => {
    const answer = await ask(db, services?.CUSTOMER_CREDIT_LIMIT, {
      CALL_DETAILS: new CallManagerData().with({ partyCode: 'RT1' }),
    })
    return String(answer.list(InvoiceMaster, 'CREDIT_LIMIT')[0]?.saleOrderValue)
  }
  expect(await left()).toBe('99809.50')
  await db.write([sql`update sfa_purchase_order_master set orderstatus = 'ORDER_STATUS2' where orderid = '1'`])
  expect(await left()).toBe('99900.00')
})
