import { sellable } from '../../../business/products/sellable.ts'
import { changeRow, insertNew } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { getFirstDateOfMonth, getOpenEndDate, getToday } from '../../../framework/days.ts'
import type { Services } from '../../../framework/services.ts'
import { sql, validOn } from '../../../framework/sql.ts'
import { DealerDetail, DealerFavouriteProductDetails } from '../../../records/dealers.ts'
import { Product } from '../../../records/products.ts'
import { AccountManager } from '../../../records/territories.ts'
import { memberOf } from '../../../shell/team.ts'

const table = 'sfa_dealer_favourite_product_details'

/** What the dealer was given as favourites in the territory; those that were switched off, too. */
const favouritesOf = (db: Database, dealer?: string, territory?: string): Promise<DealerFavouriteProductDetails[]> =>
  db.select(
    DealerFavouriteProductDetails,
    sql`select * from sfa_dealer_favourite_product_details
      where dealercode = ${dealer} and ifnull(acmcode, ${territory}) is ${territory}`,
  )

/** The products that a dealer prefers. One that is a favourite names its row in `itemCode`. */
async function listProducts(context: FrameworkContext, db: Database): Promise<void> {
  const dealer = context.input(DealerDetail, 'SELECTED_DETALER')?.dealerCode
  const { accountManagerCode } = await memberOf(context, db)
  const known = await favouritesOf(db, dealer, accountManagerCode)
  const products = await db.select(
    Product,
    sql`select product.productcode, product.productname from sfa_product product
      where ${sellable(getToday())} order by product.productname`,
  )
  for (const product of products) {
    const favourite = known.find(({ productCode }) => productCode === product.productCode)
    if (!favourite) continue
    product.customerCode = dealer
    if (favourite.status !== 'InActive') product.itemCode = favourite.id
  }
  context.addOutputListData('QUERY_DATA_LIST', products)
}

/** Switches favourites on and off, together or not at all. A product never gets a second row. */
async function saveFavourites(context: FrameworkContext, db: Database): Promise<void> {
  const dealerCode = context.input(DealerDetail, 'SELECTED_DETALER')?.dealerCode
  const acmCode = context.input(AccountManager, 'ACM_DETAILS')?.accountManagerCode
  if (!dealerCode) return context.refuse('The request names no dealer.')
  const known = await favouritesOf(db, dealerCode, acmCode)
  const chosen = context.inputList(Product, 'SELECTED_DEALER_FAVOURITE_PRODUCT_DETAILS_INPUT_LIST')
  await db.write(
    chosen.flatMap(({ productCode, status }) => {
      // Shown as a favourite, and not touched.
      if (!status) return []
      const rows = known.filter(row => row.productCode === productCode)
      if (rows.length)
        return rows.map(({ id }) => changeRow(table, new DealerFavouriteProductDetails().with({ id, status }), 'id'))
      const startDate = getFirstDateOfMonth(new Date())
      const endDate = getOpenEndDate()
      const row = { dealerCode, acmCode, productCode, status, startDate, endDate }
      return insertNew(table, new DealerFavouriteProductDetails().with(row), context)
    }),
  )
}

/** Module "CHEMIST_FAVORATE". */
export const favouriteServices: Services = {
  GET_PRODUCT_DETAILS: listProducts,
  SAVE_DEALER_FAVOURITE_PRODUCT_DETAILS: saveFavourites,
}

/** Nothing in this client asks for them. */
export const favouriteServicesForOtherCallers: Services = {
  async GET_CHMEIST_DETAILS(context, db) {
    const { accountManagerCode } = await memberOf(context, db)
    const dealers = await db.select(
      DealerDetail,
      sql`select distinct dealer.* from sfa_dealer_detail dealer join sfa_dealer_customer_map map
        on map.dealercode = dealer.dealercode and map.accountmanagercode = ${accountManagerCode}
        and ${validOn('map', getToday())} order by dealer.dealername collate nocase`,
    )
    context.addOutputListData('QUERY_DATA_LIST', dealers)
  },
}
