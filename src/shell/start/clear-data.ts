import { getDatabaseName } from '../../framework/client-manager.ts'
import { executeService, localDatabase } from '../../framework/execute.ts'
import { ClearData } from '../../framework/records/security.ts'
import { sql } from '../../framework/sql.ts'
import { querySyncLog } from '../../framework/sync.ts'
import { findFile } from '../file-transfer.ts'
import { phone } from '../phone.ts'
import { newLoginData, newSecurityContext } from './security-context.ts'

/** Whether the firm lets the phone of this user be emptied. */
export async function mayClearData(): Promise<boolean> {
  if (phone.connection.type === 'none') return false
  const owner = await querySyncLog(await localDatabase())
  const login = newLoginData(owner?.userId ?? '', '')
  const context = newSecurityContext(login, 'CLEAR_DATA', 'USER_CLEAR_DATA_SYNC_BUTTON_ENBLE_SERVICE')
  const answer = await executeService(context, { remote: true, quiet: true })
  return answer.output(ClearData, 'CLEAR_DATA_DETAILS')?.isVisible ?? false
}

/** How many entries and deletions would be lost: they exist on this phone only. */
export const countUnsent = async (): Promise<number> =>
  Number(
    await (await localDatabase()).value(
      sql`select (select count(*) from fw_sync_unsent) + (select count(*) from fw_sync_delete_log)`,
    ),
  )

/** What the user would lose with the data, in words; nothing when all has been sent. */
export async function clearingWarning(): Promise<string> {
  try {
    const unsent = (await countUnsent()) + (await countPictures())
    if (!unsent) return ''
    return `\n${unsent} entries, drafts and pictures among them, have not been sent yet and would be lost.`
  } catch (error) {
    console.error(error)
    return '\nWhat has not been sent yet can no longer be read, and is lost.'
  }
}

/** Leaves the phone as it was before its registration; the client has to start anew. */
export async function clearData(): Promise<void> {
  const db = await localDatabase().catch(() => undefined)
  await db?.engine.close()
  await phone.removeDatabase(getDatabaseName())
  for (const { path } of await phone.files.list()) await phone.files.remove(path)
  await phone.store.clear()
}

/** How many pictures the server lacks; their rows may be there already. */
async function countPictures(): Promise<number> {
  const waiting = sql`select localfilepath as path from sfa_customer_image_map where imagepath is null and versionno is null`
  const rows = await (await localDatabase()).rows(waiting).catch(() => [])
  const held = await Promise.all(rows.map(({ path }) => findFile(String(path))))
  return held.filter(Boolean).length
}
