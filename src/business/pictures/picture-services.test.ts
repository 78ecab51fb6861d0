import { expect, test } from 'vitest'
import { ask, openFirm } from '../../../demo-server/test-firm.ts'
import { sql } from '../../framework/sql.ts'
import { Customer, CustomerImageMap } from '../../records/customers.ts'
import { DealerDetail } from '../../records/dealers.ts'
import { partyPictureServices as services } from './picture-services.ts'

const here = { latitude: '17.6', longitude: '77.5' }
const photo = (localFilePath: string) => new CustomerImageMap().with({ localFilePath })

test("pictures wait for the next upload with their party's code; a known place stays", async () => {
  const db = await openFirm()
  const saved = [
    await ask(db, services['CUSTOMER_IMAGE_SAVE_SERVICE*'], {
      CUSTOMER_MASTER: new Customer().with({ customerCode: 'D1', ...here }),
      CUSTOMER_IMAGES: photo('face.jpg'),
      CUSTOMER_IMAGES1: photo('card.jpg'),
    }),
    await ask(db, services['DEALER_IMAGE_SAVE_SERVICE*'], {
      DEALER_MASTER: new DealerDetail().with({ dealerCode: 'C1', ...here }),
      DEALER_IMAGES: photo('shop.jpg'),
    }),
    await ask(db, services['DEALER_IMAGE_SAVE_SERVICE*'], {
      DEALER_MASTER: new DealerDetail().with({ dealerCode: 'GONE' }),
      DEALER_IMAGES: photo('lost.jpg'),
    }),
  ]
  expect(saved.map(({ ok }) => ok)).toEqual([true, true, false])
  const pictures = sql`select ownerid, imageto, localfilepath from sfa_customer_image_map
    where createdon is not null and imagepath is null order by localfilepath`
  expect((await db.rows(pictures)).map(row => Object.values(row).join())).toEqual([
    'D1,VisitingCard,card.jpg',
    'D1,Customer,face.jpg',
    'C1,Dealer,shop.jpg',
  ])
  expect(await db.value(sql`select latitude from sfa_customer where customercode = 'D1'`)).toBe('12.9')
  expect(await db.value(sql`select latitude from sfa_dealer_detail where dealercode = 'C1'`)).toBe(here.latitude)
})
