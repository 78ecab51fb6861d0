import type { StoredFile } from '../../platform/index.ts'
import { Broadcasting, BroadcastViewDetails } from '../../records/messages.ts'
import { getLoggedInEmployee } from '../../shell/employee.ts'
import { downloadFile, findDownloaded, listDownloaded } from '../../shell/file-transfer.ts'
import { runLocalQuery, runLocalStore } from '../../shell/local-store.ts'
import { loginSession } from '../../shell/login-session.ts'
import { request } from '../../shell/request.ts'

/** Where the server has the files of broadcasts. */
export const broadcastFolder = 'BroadCasting'

const entryName = (filename = ''): string => `BROADCAST_${loginSession.sessionUserId}_${filename}`

/** Brings a broadcast's file onto the phone, where it stays with what it is about. */
export async function downloadBroadcast(broadcast: Broadcasting): Promise<string> {
  const path = await downloadFile(broadcast.filename ?? '', broadcastFolder)
  await keepBroadcast(broadcast.with({ filepath: path, localFilePath: path }))
  return path
}

/** The message's file on this phone. A file of the same name that came with another message, as last month's prices, isn't it. */
export async function findBroadcastFile({ id, filename = '' }: Broadcasting): Promise<StoredFile | null> {
  const kept = await runLocalQuery(entryName(filename), Broadcasting)
  return kept && kept.id === id ? findDownloaded(filename, broadcastFolder) : null
}

const keepBroadcast = (broadcast: Broadcasting): Promise<void> =>
  runLocalStore(entryName(broadcast.filename), broadcast)

/** The broadcasts whose files the user has on this phone. */
export async function downloadedBroadcasts(): Promise<Broadcasting[]> {
  const files = await listDownloaded(broadcastFolder)
  const names = files.map(({ path }) => path.slice(path.lastIndexOf('/') + 1))
  const known = await Promise.all(names.map(name => runLocalQuery(entryName(name), Broadcasting)))
  return known.filter(broadcast => broadcast !== undefined)
}

/** It is no longer new. */
export function markSeen(broadcast: Broadcasting): void {
  broadcast.status ??= 'Viewed'
  if (broadcast.localFilePath) keepBroadcast(broadcast)
}

/** Tells the firm that the user has opened it. */
export function reportView(broadcast: Broadcasting): void {
  const { employeeCode: employee, stateCode: state, divisionID: division } = getLoggedInEmployee()
  const { id, filename, description, filetype } = broadcast
  const viewed = new BroadcastViewDetails().with({ employee, filename, description, state, division, filetype, id })
  request(
    'BROAD_CASTING',
    'GET_BRAODCASTING_VIEWED_DETAILS',
    { VIEWED_CASTING_DETAILS_INPUT: viewed },
    { action: 'GET_CASTING_VIEW_DETAILS', remote: true, quiet: true, handles: true },
  )
}
