import { BusinessData } from '../../framework/record.ts'
import type { Service, Services } from '../../framework/services.ts'
import { Sql, sql, update, validOn } from '../../framework/sql.ts'
import { Customer } from '../../records/customers.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { StockistMasterData } from '../../records/stockists.ts'
import { getToday } from '../../shell/dates.ts'
import { ownTerritories } from '../../shell/team.ts'

/** The area of each address that the party has; a party without one stands once. */
const areas = (code: string): Sql => sql`
  left join cm_postal_address address on address.addressownerid = ${new Sql(code)}
  left join osp_location area on area.areacode = address.location`

/** Stores where the party is, and nothing else of it. Marked as "NOT_TO_SYNC" it isn't sent: the server has it already. */
export const savePosition =
  (table: string, input: string, key: string): Service =>
  async (context, db) => {
    const party = context.inputData.get(input)
    const code = party instanceof BusinessData && party.getPropertyValue(key)
    if (!code) return context.refuse('The request names no party.')
    const placed = new (party.constructor as new () => BusinessData)()
    for (const name of [key, 'latitude', 'longitude', 'NOT_TO_SYNC'])
      placed.setPropertyValue(name, party.getPropertyValue(name))
    if (!Number(placed.getPropertyValue('latitude')) || !Number(placed.getPropertyValue('longitude')))
      return context.refuse('The position is not known.')
    const [changed] = await db.write([update(table, placed, key)])
    if (!changed) context.refuse('This party is not known any more.')
  }

export const locationServices: Services = {
  SAVE_CUSTOMER_LOCATION: savePosition('sfa_customer', 'CUSTOMER_DATA', 'customerCode'),
  REPORT_SAVE_RETAILER_LOCATION: savePosition('sfa_dealer_detail', 'RETAILER_DATA', 'dealerCode'),
  REPORT_SAVE_STOCKIST_LOCATION: savePosition('sfa_stockist_master_data', 'LOCATION_OF_STOCKIST', 'stockistCode'),

  async CUSTOMER_LOCATION_SERVICE(context, db) {
    const customers = await db.select(
      Customer,
      sql`
      select customer.customercode, customer.customername, customer.latitude, customer.longitude,
        area.areaname as locationname, ifnull((select value.description from fw_list_value value
          where value.code = customer.specialitycode limit 1), customer.speciality) as speciality
      from sfa_customer customer ${areas('customer.customercode')} order by customer.customername`,
    )
    context.addOutputListData('QUERY_DATA_LIST', customers)
  },

  async RETAILER_LOCATION_SERVICE(context, db) {
    const today = getToday()
    const dealers = await db.select(
      DealerDetail,
      sql`
      select dealer.dealercode, dealer.dealername, dealer.latitude, dealer.longitude, area.areaname as locationname,
        dealer.dealertype as dealertypecode, (select phone.phoneno from cm_phone phone
          where phone.addressownerid = dealer.dealercode limit 1) as brnnumber,
        ifnull((select value.description from fw_list_value value where value.code = dealer.dealertype limit 1),
          dealer.dealertype) as dealertype
      from sfa_dealer_detail dealer ${areas('dealer.dealercode')}
      where dealer.dealercode in (select map.dealercode from sfa_dealer_customer_map map where ${validOn('map', today)}
        and map.accountmanagercode in (${ownTerritories(context)}))
      order by dealer.dealername`,
    )
    context.addOutputListData('QUERY_DATA_LIST', dealers)
  },

  async STOCKIST_LOCATION_SERVICE(context, db) {
    const today = getToday()
    const stockists = await db.select(
      StockistMasterData,
      sql`
      select stockist.stockistcode, stockist.stockistname, stockist.latitude, stockist.longitude,
        area.areaname as locationname
      from sfa_stockist_master_data stockist ${areas('stockist.stockistcode')}
      where stockist.stockistcode in (select map.stockistcode from sfa_dealer_stockist_map map
        where ${validOn('map', today)}
        and map.accountmanagercode in (${ownTerritories(context)}))
      order by stockist.stockistname`,
    )
    context.addOutputListData('QUERY_DATA_LIST', stockists)
  },
}
