import { CustomerImageMap } from '../../records/customers.ts'
import { uploadFile } from '../../shell/file-transfer.ts'
import { type RequestOptions, request } from '../../shell/request.ts'

export interface ImageUpload {
  sent: number
  /** They stay pending. */
  failed: number
}

/** Sends all pending pictures at once and notes those that arrived; undefined when the phone couldn't answer. */
export async function uploadPendingImages(options: RequestOptions = {}): Promise<ImageUpload | undefined> {
  const answer = await request('WHOLE_SELLER', 'GET_PENDING_UPLOAD_LIST', {}, options)
  if (!answer.ok) return undefined
  const pending = answer.list(CustomerImageMap, 'CUST_IMAGE_PENDING_LIST')
  const sent: CustomerImageMap[] = []
  const send = async (image: CustomerImageMap): Promise<void> => {
    // Pictures whose owner isn't named would replace one another on the server.
    const name = `${image.imageTo ?? ''}${image.ownerid || image.id}.jpg`
    const imagePath = await uploadFile(image.localFilePath ?? '', name)
    if (imagePath) sent.push(image.with({ imagePath }))
  }
  await Promise.all(pending.map(send))
  const lists = { CUST_IMAGE_PENDING_LIST: sent }
  if (sent.length && !(await request('WHOLE_SELLER', 'UPDATE_UPLOAD_LIST', {}, { ...options, lists })).ok)
    return undefined
  return { sent: sent.length, failed: pending.length - sent.length }
}

/** Sends the pictures that the server lacks, after a save for instance; the user isn't told. */
export const sendPictures = (): Promise<ImageUpload | undefined> => uploadPendingImages({ quiet: true, handles: true })
