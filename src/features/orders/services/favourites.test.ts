import { expect, test } from 'vitest'
import { ask, openFirm } from '../../../../demo-server/test-firm.ts'
import { Sql } from '../../../framework/sql.ts'
import { PersonalOrderBookingData } from '../../../records/call-products.ts'
import { CustomerImageMap } from '../../../records/customers.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { Product } from '../../../records/products.ts'
import { AccountManager } from '../../../records/territories.ts'
import { pictureServicesForOtherCallers } from '../../../shell/picture-services.ts'
import { favouriteServices } from './favourites.ts'
import { pobEntryServices } from './pob-entry.ts'

test("a dealer's favourites are switched on and off without a second row", async () => {
  const db = await openFirm({
    sfa_product: ['P1', 'P2', 'P3'].map(productCode => ({ productCode, productName: productCode, status: 'ACTIVE' })),
    sfa_dealer_favourite_product_details: [{ id: 'F1', dealerCode: 'C1', productCode: 'P1', acmCode: 'AM1' }],
  })
  const dealer = {
    SELECTED_DETALER: new DealerDetail().with({ dealerCode: 'C1' }),
    ACM_DETAILS: new AccountManager().with({ accountManagerCode: 'AM1' }),
  }
  const ticked = async () => {
    const answer = await ask(db, favouriteServices.GET_PRODUCT_DETAILS, dealer)
    return answer.list(Product, 'QUERY_DATA_LIST').flatMap(product => (product.itemCode ? [product.productCode] : []))
  }
  const save = (status: string, ...codes: string[]) =>
    ask(db, favouriteServices.SAVE_DEALER_FAVOURITE_PRODUCT_DETAILS, {
      ...dealer,
      SELECTED_DEALER_FAVOURITE_PRODUCT_DETAILS_INPUT_LIST: codes.map(productCode =>
        new Product().with({ productCode, status }),
      ),
    })
  expect(await ticked()).toEqual(['P1'])
  await save('Active', 'P2', 'P3')
  await save('InActive', 'P1', 'P2')
  expect(await ticked()).toEqual(['P3'])
  await save('Active', 'P1')
  expect(await ticked()).toEqual(['P1', 'P3'])
  expect(await db.value(new Sql('select count(*) from sfa_dealer_favourite_product_details'))).toBe(3)
})

test('an order that a chemist gives in passing is stored with its photo, which waits for the next upload', async () => {
  const db = await openFirm()
  const order = () => new PersonalOrderBookingData().with({ quantity: 12, remarks: 'Shanti' })
  const photo = new CustomerImageMap().with({ localFilePath: 'a.jpg' })
  for (const DEALER_IMAGE_DETAILS of [photo, undefined])
    await ask(db, pobEntryServices.POB_ENTRY_SAVE_SERVICE, { POB_DATA: order(), DEALER_IMAGE_DETAILS })
  const orders = await db.rows(new Sql('select id, employeecode, quantity from sfa_pob_details order by rowid'))
  expect(orders.map(({ employeecode, quantity }) => [employeecode, quantity])).toEqual([
    ['E1', 12],
    ['E1', 12],
  ])
  const pending = await ask(db, pictureServicesForOtherCallers['CHECK_IMAGE_UPLOAD_PENDING_DETAILS*'])
  expect(pending.list(CustomerImageMap, 'QUERY_DATA_LIST').map(({ ownerid }) => ownerid)).toEqual([orders[0]?.id])
})
