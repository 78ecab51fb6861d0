import { getFirstDateOfMonth, getToday } from '../../src/framework/days.ts'
import { Decimal } from '../../src/framework/decimal.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { since, sql } from '../../src/framework/sql.ts'
import { CallManagerData } from '../../src/records/calls.ts'
import { UserSmsManagerData } from '../../src/records/firm-settings.ts'
import { InvoiceMaster } from '../../src/records/invoices.ts'
import { PurchaseOrderItem, PurchaseOrderMaster } from '../../src/records/orders.ts'
import { ownTerritories } from '../../src/shell/team.ts'

/** What every party may owe the firm in a month, returned orders aside. */
const limit = Decimal.from('100000.00')

export const operations: ServiceAreas = {
  'FMCG*': async () => ({
    async CUSTOMER_CREDIT_LIMIT(context, db) {
      const partyCode = context.input(CallManagerData, 'CALL_DETAILS')?.partyCode
      const orders = await db.select(
        PurchaseOrderMaster,
        sql`select totalordervalue from sfa_purchase_order_master
          where partycode = ${partyCode} and ${since('orderdate', getFirstDateOfMonth(getToday()))}
            and orderstatus is not 'ORDER_STATUS2'`,
      )
      const saleOrderValue = orders.reduce((left, order) => left.minus(order.totalOrderValue ?? 0), limit)
      context.addOutputListData('CREDIT_LIMIT', [new InvoiceMaster().with({ partyCode, saleOrderValue })])
    },

    /** The order that a colleague took at the visit. */
    async LOAD_JCC_CALL_DETAILS(context, db) {
      const { eventId } = context.input(CallManagerData, 'CALLMANAGER_DATA') ?? {}
      const order = await db.first(
        PurchaseOrderMaster,
        sql`select bought.*, dealer.dealername as partyname, person.firstname as employeename
          from sfa_purchase_order_master bought
          left join sfa_dealer_detail dealer on dealer.dealercode = bought.partycode
          left join hr_employee person on person.employeecode = bought.createdby
          where bought.eventid = ${eventId} and exists (select 1 from cm_event_attendees attendee
            where attendee.eventid = bought.eventid and attendee.accountmanagercode in (${ownTerritories(context)}))
          order by bought.createdon desc limit 1`,
        'partyName employeeName',
      )
      if (!order) return
      context.addOutputData('PURCHASE_ORDER_MASTER', order)
      context.addOutputListData(
        'PURCHASE_ORDER_ITEM',
        await db.select(PurchaseOrderItem, sql`select * from sfa_purchase_order_item where orderid = ${order.orderId}`),
      )
    },

    /** Keeps the code that the party would get; the demo firm sends no text messages. */
    async PURCHASE_ORDER_SEND_OTP(context, db) {
      const receiverId = context.input(CallManagerData, 'CALL_DETAILS')?.partyCode
      if (!receiverId) return context.refuse('The order has no party.')
      const code = 1000 + ((crypto.getRandomValues(new Uint32Array(1))[0] ?? 0) % 9000)
      await db.write([
        sql`create table if not exists server_text_message(received integer, receiver text, body text)`,
        sql`insert into server_text_message values(${Date.now()}, ${receiverId}, ${String(code)})`,
      ])
      context.addOutputData('USER_SMS_MANAGER_DATA', new UserSmsManagerData().with({ id: BigInt(code), receiverId }))
    },
  }),
}
