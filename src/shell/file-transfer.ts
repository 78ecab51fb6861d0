import { getServerPath, getTenantId } from '../framework/client-manager.ts'
import { executeService, explain, newServiceContext } from '../framework/execute.ts'
import type { Progress, StoredFile, TransferAnswer } from '../platform/index.ts'
import { phone } from './phone.ts'

/** The address of a file that the server keeps in one of its folders; pictures and videos can show it directly. */
export function serverFileAddress(fileName: string, location: string): string {
  const query = new URLSearchParams({ fileName, fileLocation: location, uploadtype: getTenantId() })
  return `${getServerPath()}edetailingDownload?${query}`
}

/** Where the device keeps the server's file: folders are part of it, as brands have files of the same name. */
const localPath = (fileName: string, location: string): string =>
  ['TovrinFiles', ...location.split(/[/\\]/), fileName].filter(Boolean).join('/')

function reasonOf(error: string): string {
  if (error === 'NO_CONNECTIVITY') return 'Please check the connection and try again.'
  const who = error.startsWith('HTTP') ? 'server' : 'phone'
  return explain(new DOMException(`The ${who} answered "${error}".`, error))[0]
}

/** Once more when the session has ended since the login: any request opens a new one, which a transfer can't. */
async function inSession(transfer: () => Promise<TransferAnswer>): Promise<TransferAnswer> {
  const answer = await transfer()
  if (answer.ok || answer.error !== 'HTTP 401') return answer
  await executeService(newServiceContext('SECURITY', 'SECURITY_USER_DETAILS'), { remote: true, quiet: true })
  return transfer()
}

/** Brings the server's file onto the device. Answers its local path; rejects with what the user is to be told. */
export async function downloadFile(fileName: string, location: string, progress?: Progress): Promise<string> {
  const address = serverFileAddress(fileName, location)
  const path = localPath(fileName, location)
  const answer = await inSession(() => phone.transfer.download(address, path, progress))
  if (answer.ok) return answer.path
  throw new Error(reasonOf(answer.error))
}

/** A file on this phone; null when it is missing, empty or would lie outside the client's folders. */
export async function findFile(path: string): Promise<StoredFile | null> {
  try {
    const found = await phone.files.find(path)
    return found?.size ? found : null
  } catch (error) {
    if (error instanceof RangeError) return null
    throw error
  }
}

/** The server's file as an earlier download left it. */
export const findDownloaded = (fileName: string, location: string): Promise<StoredFile | null> =>
  findFile(localPath(fileName, location))

/** All that the device has of one of the server's folders. */
export const listDownloaded = (location: string): Promise<StoredFile[]> => phone.files.list(localPath('', location))

/** Whether the answer to an upload is the file's path, and not a page of a network that wants a login. */
const isPath = (answer: string): boolean => /^[^\p{Cc}<>"{}|]{1,500}\.\w{1,5}$/u.test(answer)

/** What a party may have in its name or code, but no file. */
const notInFileNames = /[\p{Cc}<>"{}|\\/:*?]/gu

/** Sends a local file under a name of its own. Answers the server's path of it, or null when it didn't arrive. */
export async function uploadFile(path: string, wanted: string, signal?: AbortSignal): Promise<string | null> {
  const name = wanted.replace(notInFileNames, '')
  const upload = { name, fields: { fileName: name, uploadtype: getTenantId() }, signal }
  const sent = await inSession(() => phone.transfer.upload(path, `${getServerPath()}fileUpload`, upload))
  const stored = sent.ok && (sent.answer?.trim() || name)
  if (stored && isPath(stored)) return stored
  console.error(`${name} was not sent: ${sent.ok ? stored : sent.error}`)
  return null
}
