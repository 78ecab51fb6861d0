import { CustomerImageMap } from '../records/customers.ts'
import { findFile, uploadFile } from './file-transfer.ts'
import { type RequestOptions, request } from './request.ts'
import { uploadGroups } from './upload.ts'

export interface ImageUpload {
  sent: number
  /** They stay pending. */
  failed: number
}

interface UploadOptions extends RequestOptions {
  progress?: (done: number, all: number) => void
}

/**
 * Sends all pending pictures at once and notes those that arrived; the next upload of the rows tells the server where they
 * are. Undefined when the phone couldn't answer.
 */
export async function uploadPendingImages({
  progress,
  ...options
}: UploadOptions = {}): Promise<ImageUpload | undefined> {
  const answer = await request('WHOLE_SELLER', 'GET_PENDING_UPLOAD_LIST', {}, options)
  if (!answer.ok) return undefined
  const listed = answer.list(CustomerImageMap, 'CUST_IMAGE_PENDING_LIST')
  // A row may have come from another phone, which has the picture.
  const held = await Promise.all(listed.map(({ localFilePath = '' }) => findFile(localFilePath)))
  const pending = listed.filter((_, i) => held[i])
  const sent: CustomerImageMap[] = []
  let done = 0
  const send = async (image: CustomerImageMap): Promise<void> => {
    // Pictures whose owner isn't named would replace one another on the server.
    const name = `${image.imageTo ?? ''}${image.ownerid || image.id}.jpg`
    const imagePath = await uploadFile(image.localFilePath ?? '', name)
    if (imagePath) sent.push(image.with({ imagePath }))
    progress?.(++done, pending.length)
  }
  if (pending.length) progress?.(0, pending.length)
  await Promise.all(pending.map(send))
  const lists = { CUST_IMAGE_PENDING_LIST: sent }
  if (sent.length && !(await request('WHOLE_SELLER', 'UPDATE_UPLOAD_LIST', {}, { ...options, lists })).ok)
    return undefined
  return { sent: sent.length, failed: pending.length - sent.length }
}

/** After a save: sends the pictures that the server lacks, and where they are, while the user goes on. */
export async function sendPictures(): Promise<void> {
  const upload = await uploadPendingImages({ quiet: true, handles: true })
  if (upload?.sent) await uploadGroups(['CALL_MANAGER_SYNC_UPLOAD'])
}
