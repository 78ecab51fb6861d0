import { listOrderSummary, ordersWith } from '../../src/features/trade/services/order-follow-up.ts'
import type { FrameworkContext } from '../../src/framework/context.ts'
import type { Database } from '../../src/framework/database.ts'
import { getToday } from '../../src/framework/days.ts'
import { update } from '../../src/framework/record-sql.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { type Sql, sql, validOn } from '../../src/framework/sql.ts'
import { ApprovalData } from '../../src/records/dealers.ts'
import { PurchaseOrderItem, PurchaseOrderMaster } from '../../src/records/orders.ts'
import { EmployeeDetail } from '../../src/records/people.ts'
import { SaleOrderStatus } from '../../src/records/sales-orders.ts'
import { isUsers, teamOf } from '../../src/shell/team.ts'

/** Whose territory an order belongs to. What a shop or a stockist orders for itself is its territory's. */
const territory = (): Sql => sql`ifnull(party.accountmanagercode, (select tie.accountmanagercode from (
    select dealercode as code, accountmanagercode, startdate, enddate from sfa_dealer_stockist_map
    union select stockistcode, accountmanagercode, startdate, enddate from sfa_dealer_stockist_map
    union select dealercode, accountmanagercode, startdate, enddate from sfa_dealer_customer_map) tie
  where tie.code = party.partycode and ${validOn('tie', getToday())} order by tie.accountmanagercode limit 1))`

/** The orders of the caller's team that nobody has decided on; the caller's own are somebody else's to approve. */
async function waitingFor(context: FrameworkContext, db: Database, whose?: string): Promise<Sql> {
  const team = await teamOf(context, db)
  // A colleague may have one of the caller's territories, too.
  const own = new Set(team.filter(isUsers).map(({ accountManagerCode }) => accountManagerCode))
  const codes = team.flatMap(({ accountManagerCode: code, employeeCode }) =>
    code && employeeCode !== context.session.employeeCode && !own.has(code) && (!whose || code === whose) ? code : [],
  )
  return sql`ifnull(party.orderstatus, 'ORDER_STATUS0') = 'ORDER_STATUS0' and ${territory()} in (${codes})`
}

const orders = sql`from sfa_purchase_order_master party`

/** Whether the order was confirmed by pictures, and where these are once all of them have arrived. */
const pictures = (orderId: string | undefined): Sql => sql`
  select count(*) > 0 as taken, iif(count(*) = count(image.imagepath), group_concat(image.imageto), null) as names,
    iif(count(*) = count(image.imagepath), group_concat(image.imagepath), null) as paths
  from sfa_purchase_order_confirmation_file_details proof left join sfa_customer_image_map image
    on image.ownerid = proof.orderid and image.imageto || image.ownerid || '.jpg' = proof.filename
  where proof.filetype = 'IMAGE' and proof.orderid = ${orderId}`

export const operations: ServiceAreas = {
  'FMCG*': async () => ({ GET_ORDER_SUMMARY_DETAILS_ONLINE: listOrderSummary }),

  PURCHASE_ORDER_ACCEPT: async () => ({
    async APPROVAL_EMPLOYEE_LIST(context, db) {
      const waiting = await db.rows(
        sql`select distinct ${territory()} as code ${orders} where ${await waitingFor(context, db)}`,
      )
      const codes = new Set(waiting.map(({ code }) => code))
      const team = (await teamOf(context, db)).filter(({ accountManagerCode = '' }) => codes.has(accountManagerCode))
      context.addOutputListData('QUERY_DATA_LIST', team)
    },

    async APPROVAL_ORDER_LIST(context, db) {
      const { accountManagerCode } = context.input(EmployeeDetail, 'EMPLOYEE_DETAILS') ?? {}
      const step = sql`party.partytype, 'L1' as hierarchylevel, ${context.session.employeeCode} as approvercode,
        'Pending' as approverstatus, party.orderid as approverid`
      const which = await waitingFor(context, db, accountManagerCode)
      context.addOutputListData('QUERY_DATA_LIST', await db.select(PurchaseOrderMaster, ordersWith(step, which)))
    },

    async APPROVAL_ORDER_ITEM_LIST(context, db) {
      const { orderId } = context.input(PurchaseOrderMaster, 'PURCHASE_ORDER_MASTER') ?? {}
      const items = await db.select(
        PurchaseOrderItem,
        sql`select item.* from sfa_purchase_order_item item join sfa_purchase_order_master party
          on party.orderid = item.orderid and ${await waitingFor(context, db)}
          where item.orderid = ${orderId} order by item.productname`,
      )
      const [about] = await db.rows(pictures(orderId))
      items[0]?.with({
        declineReason: about?.taken ? 'true' : 'false',
        remarks: about?.paths ? String(about.paths) : undefined,
        declineCode: about?.names ? String(about.names) : undefined,
      })
      context.addOutputListData('QUERY_DATA_LIST', items)
    },

    /** What is approved leaves the demo firm at once. */
    async ORDER_STATUS_UPDATE(context, db) {
      const { partyCode: orderId } = context.input(ApprovalData, 'APPROVAL_DETAILS') ?? {}
      const { status, reasonDescription } = context.input(SaleOrderStatus, 'SALES_ORDER_STATUS_UPDATE') ?? {}
      const seen = context.input(PurchaseOrderMaster, 'PURCHASE_ORDER_MASTER')
      const [open] = await db.rows(sql`select party.totalordervalue is not ${seen?.totalOrderValue} as changed ${orders}
        where party.orderid = ${orderId} and ${await waitingFor(context, db)}`)
      if (!orderId || !status || !open) return context.refuse('This order waits for nobody any more.')
      if (open.changed) return context.refuse('This order has changed meanwhile. Please look at it again.')
      const sent = { invoiceNumber: `SI-${orderId}`, invoiceStatus: 'Invoiced', deliveryStatus: 'On the way' }
      const order = new PurchaseOrderMaster().with({
        orderId,
        orderStatus: status,
        declineReason: reasonDescription,
        ...(status === 'ORDER_STATUS1' && sent),
      })
      order.columnList = [...order.columnList, 'declineReason', ...Object.keys(sent)]
      await db.write([update('sfa_purchase_order_master', order, 'orderId')])
    },
  }),
}
