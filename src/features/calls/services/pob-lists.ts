import { answerLists, isDrafted, type List } from '../../../business/visits/answer-lists.ts'
import { getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { sql, validOn } from '../../../framework/sql.ts'
import { BrandDetailsData } from '../../../records/call-products.ts'

/** Today's products with what the call's event has of them; new calls get those that belong to a brand. */
const products: List = asked => {
  const { db, mode, isEntry, join } = asked
  return db.select(
    BrandDetailsData,
    sql`
    select product.productcode, product.productname, line.quantity, line.employeecode, line.eventid
    from sfa_product product
    ${join} sfa_pob_details line on ${isEntry} and line.productcode = product.productcode
    where ${isDrafted(asked)} or ${validOn('product', getToday())}
      and (${mode} <> 'new' or product.bundlecode in (select bundlecode from sfa_product_bundle))
    order by product.productname collate nocase`,
  )
}

/** Those of the promoted brands or, where no brands are named, of all. */
const brandProducts: List = ({ context, db, promoted }) =>
  db.select(
    BrandDetailsData,
    sql`
    select product.productcode, product.productname
    from sfa_product product join sfa_product_bundle brand on brand.bundlecode = product.bundlecode
    where ${validOn('product', getToday())}
      and ${context.inputListData.has('SELECTED_BRAND_PROMOTION_LIST') ? sql`brand.bundlecode in (${promoted})` : sql`true`}`,
  )

export const personalOrders: Services = {
  PersonalOrderBookingService: answerLists('GET_SPECIALITYBASED_PRODUCT_NAME_INPUT_DATA', {
    GET_PRODUCT_NAME_OUTPUT_LIST: products,
    GET_SPECIALITYBASED_PRODUCT_NAME_OUTPUT_LIST: brandProducts,
  }),
}
