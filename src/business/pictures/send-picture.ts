import { showAlert } from '../../shell/alert.ts'
import { uploadFile } from '../../shell/file-transfer.ts'
import { BusyIndicator } from '../../toolkit/busy-indicator.ts'

/**
 * Sends a picture under a name of its own, before what it belongs to is saved. Meanwhile the page can't be changed, but on a
 * poor line, where a photo takes minutes, the user can give up. Answers the server's path of it; undefined when it didn't
 * arrive, which the user knows.
 */
export async function sendPicture(path: string, name: string, ending = '.jpg'): Promise<string | undefined> {
  const wheel = new BusyIndicator('Cancel')
  const line = new AbortController()
  const givenUp = new Promise<undefined>(resolve => {
    wheel.on('hidden', () => {
      line.abort()
      resolve(undefined)
    })
  })
  wheel.showPopup()
  const stored = await Promise.race([uploadFile(path, `${name}${Date.now()}${ending}`, line.signal), givenUp])
  wheel.hidePopup()
  if (stored === null) showAlert('The picture could not be sent. Please try again.')
  return stored ?? undefined
}
