import type { Services } from '../../framework/services.ts'
import { sql } from '../../framework/sql.ts'
import { CallManagerData } from '../../records/calls.ts'
import { PurchaseOrderMasterExt } from '../../records/orders.ts'
import { answerLists } from '../visits/answer-lists.ts'
import { colleagues } from '../visits/colleagues.ts'

/** Module "FMCG". */
export const orderServices: Services = {
  /** What a party has ordered so far. */
  async 'GET_ORDER_DETAILS*'(context, db) {
    const { partyCode } = context.input(CallManagerData, 'ORDER_DETAILS_INPUT_DATA') ?? {}
    const orders = await db.select(
      PurchaseOrderMasterExt,
      sql`select orderdate, totalordervalue, orderid from sfa_purchase_order_master where partycode = ${partyCode}`,
    )
    context.addOutputListData('QUERY_DATA_LIST', orders)
  },

  /** Who can join a visit; those who take part already name its event. */
  'FMCG_LOAD_JCC_SERVICE*': answerLists('CALL_DETAILS', { EMP_LIST: colleagues }),
}
