import { updateWhere } from '../framework/record-sql.ts'
import type { Service, Services } from '../framework/services.ts'
import { sql, validOn } from '../framework/sql.ts'
import { CustomerImageMap } from '../records/customers.ts'

/** Answers, under the key, the user's pictures that were taken on the phone and haven't reached the server. */
const listPending =
  (key: string, which = () => sql`true`): Service =>
  async (context, db) => {
    const { employeeCode } = context.session
    const pending = await db.select(
      CustomerImageMap,
      sql`select * from sfa_customer_image_map image where image.imagepath is null and image.versionno is null
        and image.localfilepath is not null and ifnull(image.createdby, ${employeeCode}) = ${employeeCode}
        and ${which()}`,
    )
    context.addOutputListData(key, pending)
  }

/** Module "WHOLE_SELLER". */
export const pictureServices: Services = {
  'GET_PENDING_UPLOAD_LIST*': listPending('CUST_IMAGE_PENDING_LIST'),
  /**
   * Notes where the server keeps the pictures that were sent; the next upload of their rows tells it. One that the user
   * has exchanged meanwhile is still to be sent.
   */
  async 'UPDATE_UPLOAD_LIST*'(context, db) {
    const sent = context.inputList(CustomerImageMap, 'CUST_IMAGE_PENDING_LIST')
    await db.write(
      sent.map(({ id, imagePath, localFilePath }) =>
        updateWhere(
          'sfa_customer_image_map',
          new CustomerImageMap().with({ imagePath }),
          sql`id = ${id} and localfilepath = ${localFilePath}`,
        ),
      ),
    )
  },
}

/** Nothing in this client asks for them. */
export const pictureServicesForOtherCallers: Services = {
  'CHECK_IMAGE_UPLOAD_PENDING_DETAILS*': listPending('QUERY_DATA_LIST', () => validOn('image', new Date())),
}
