import { insertNew } from '../../../business/rows/stamped-rows.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import { DealerCustomerMap, DealerDetail } from '../../../records/dealers.ts'
import { City } from '../../../records/organisation.ts'
import { employeeOf } from '../../../shell/team.ts'
import { storeContact, storeParty, storePhoto } from './party-rows.ts'

/** Stores a new retailer, or the changes of one that has a code, with all that belongs to it. */
async function saveRetailer(context: FrameworkContext, db: Database): Promise<void> {
  const dealer = context.input(DealerDetail, 'RETAILER_SAVE_DATA')
  const city = dealer && (await db.first(City, sql`select * from osp_city where citycode = ${dealer.cityCode}`))
  if (!city) return context.refuse('Please select city')
  const known = dealer.dealerCode
  const code = known ?? newPrefixedRecordId('RTL')
  const idOf = (key: string) => dealer.getPropertyValue(key) as bigint | undefined
  const { startDate, endDate } = dealer
  const ids = { addressId: idOf('CM_POSTAL_ADDRESS_ID'), phoneId: idOf('CM_PHONE_ID') }
  const names = { address: 'address', city: 'cityCode', postalCode: 'pincode', phoneNo: 'brnNumber' }
  const accountmanagerCode = (await employeeOf(context, db))?.accountManagerCode
  if (!known && !accountmanagerCode) return context.refuse('You have no territory today.')
  const tie = new DealerCustomerMap().with({ dealerCode: code, accountmanagerCode, startDate, endDate })
  const table = 'sfa_dealer_detail'
  await db.write([
    ...storeParty(table, dealer.with({ dealerCode: code }), known && 'dealerCode', context),
    ...storeContact('Retailer', code, dealer, { names, city, startDate, endDate, ...ids }, context),
    ...(known ? [] : [insertNew('sfa_dealer_customer_map', tie, context)]),
    ...context
      .inputList(CustomerImageMap, 'RETAILER_IMG_SAVE_LIST_DATA')
      .flatMap(photo => storePhoto(photo, 'Retailer', code, context)),
  ])
}

export const retailerServices: Services = {
  'RETAILER_ONLOAD_SCREEN_DATA*': async (context, db) => {
    context.addOutputListData(
      'CITY_LIST',
      await db.select(City, sql`select * from osp_city order by cityname collate nocase`),
    )
  },
  'RETAILER_SAVE_SCREEN_DATA*': saveRetailer,
}
