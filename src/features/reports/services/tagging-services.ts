import {
  areas,
  listRetailerPlaces,
  listStockistPlaces,
  savePosition,
} from '../../../business/parties/party-locations.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { Customer } from '../../../records/customers.ts'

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
      from sfa_customer customer ${areas('customer.customercode')} order by customer.customername collate nocase`,
    )
    context.addOutputListData('QUERY_DATA_LIST', customers)
  },

  RETAILER_LOCATION_SERVICE: listRetailerPlaces,
  STOCKIST_LOCATION_SERVICE: listStockistPlaces,
}
