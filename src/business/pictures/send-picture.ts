import { showAlert } from '../../shell/alert.ts'
import { uploadFile } from '../../shell/file-transfer.ts'

/** Sends a picture under a name of its own. Answers the server's path of it; when it didn't arrive, the user is told. */
export async function sendPicture(path: string, name: string): Promise<string | undefined> {
  const stored = await uploadFile(path, `${name}${Date.now()}.jpg`)
  if (!stored) showAlert('The picture could not be sent. Please try again.')
  return stored ?? undefined
}
