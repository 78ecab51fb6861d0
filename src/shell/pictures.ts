import { CustomerImageMap } from '../records/customers.ts'
import { findFile, uploadFile } from './file-transfer.ts'
import { type RequestOptions, request } from './request.ts'
import { uploadGroupIds, uploadGroups } from './upload.ts'

export interface ImageUpload {
  sent: number
  /** They stay pending. */
  failed: number
}

interface UploadOptions extends RequestOptions {
  progress?: (done: number, all: number) => void
}

/** Pictures of one name would replace each other on the server. */
function fileNameOf({ imageTo = '', ownerid, ownerType, id, localFilePath = '' }: CustomerImageMap): string {
  // A payment's photo brings the name that the payment says.
  if (imageTo.endsWith('.jpg')) return imageTo
  // A receipt that is no ".jpg" brings its ending, as the claim says it. Those of earlier versions bring none.
  if (imageTo === 'Expense' && ownerid?.includes('.')) return `${imageTo}${ownerid}`
  // Receipts and an order's proofs are entered by their names beforehand; a party can be photographed again.
  const isParty = ownerType && ownerType !== 'Purchase Order'
  const taken = isParty ? `-${localFilePath.replace(/^.*\/|\.\w+$/g, '')}` : ''
  return `${imageTo}${ownerid || id}${taken}.jpg`
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Sends all pending pictures and notes those that arrived; the next upload of the rows tells the server where they are.
 * Whoever asks while others are on their way waits for them, so that none goes twice. Undefined when the phone couldn't
 * answer.
 */
export function uploadPendingImages(options: UploadOptions = {}): Promise<ImageUpload | undefined> {
  const upload = last.then(() => uploadImages(options))
  last = upload.catch(() => {})
  return upload
}

async function uploadImages({ progress, ...more }: UploadOptions): Promise<ImageUpload | undefined> {
  const options = { quiet: true, ...more }
  const answer = await request('WHOLE_SELLER', 'GET_PENDING_UPLOAD_LIST', {}, options)
  if (!answer.ok) return undefined
  const listed = answer.list(CustomerImageMap, 'CUST_IMAGE_PENDING_LIST')
  // A row may have come from another phone, which has the picture.
  const held = await Promise.all(listed.map(({ localFilePath = '' }) => findFile(localFilePath)))
  const pending = listed.filter((_, i) => held[i])
  const sent: CustomerImageMap[] = []
  let done = 0
  if (pending.length) progress?.(0, pending.length)
  const waiting = pending.values()
  const send = async (): Promise<void> => {
    for (const image of waiting) {
      const imagePath = await uploadFile(image.localFilePath ?? '', fileNameOf(image))
      if (imagePath) sent.push(image.with({ imagePath }))
      progress?.(++done, pending.length)
    }
  }
  // Three at a time: browsers have six lines to a server, and the user may ask for something meanwhile.
  await Promise.all([send(), send(), send()])
  const lists = { CUST_IMAGE_PENDING_LIST: sent }
  if (sent.length && !(await request('WHOLE_SELLER', 'UPDATE_UPLOAD_LIST', {}, { ...options, lists })).ok)
    return undefined
  return { sent: sent.length, failed: pending.length - sent.length }
}

/**
 * Sends the pictures that the server lacks, and where they are: after a save, for instance, while the user goes on. The
 * parties that they show go first.
 */
export async function sendPictures(options: RequestOptions = { handles: true }): Promise<ImageUpload | undefined> {
  await uploadGroups(['MASTER_SYNC_UPLOAD', ...uploadGroupIds])
  const upload = await uploadPendingImages(options)
  if (upload?.sent) await uploadGroups(['CALL_MANAGER_SYNC_UPLOAD'])
  return upload
}
