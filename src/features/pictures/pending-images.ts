import type { Services } from '../../framework/services.ts'
import { sql, update, validOn } from '../../framework/sql.ts'
import { CustomerImageMap } from '../../records/customers.ts'

export const pendingImageServices: Services = {
  /** Answers the pictures that were taken on the phone and haven't reached the server. */
  async 'GET_PENDING_UPLOAD_LIST*'(context, db) {
    const pending = await db.select(
      CustomerImageMap,
      sql`select * from sfa_customer_image_map image where image.imagepath is null and image.versionno is null
        and image.localfilepath is not null and ${validOn('image', new Date())}`,
    )
    context.addOutputListData('CUST_IMAGE_PENDING_LIST', pending)
  },
  /** Notes where the server keeps the pictures, which the next upload of the rows tells it. */
  async 'UPDATE_UPLOAD_LIST*'(context, db) {
    const sent = context.inputList(CustomerImageMap, 'CUST_IMAGE_PENDING_LIST')
    await db.write(
      sent.map(({ id, imagePath }) =>
        update('sfa_customer_image_map', new CustomerImageMap().with({ id, imagePath }), 'id'),
      ),
    )
  },
}
