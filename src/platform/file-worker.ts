import type { SyncAccessHandle, WritableHandle } from './gathered-writes.ts'
import { answerInOrder } from './worker-line.ts'

/** Makes a file of this name in the folder of unfinished ones, adds to it, or closes it. */
export interface FileQuestion {
  name: string
  step: 'open' | 'add' | 'close'
  part?: Uint8Array
}

const folder = async (): Promise<FileSystemDirectoryHandle> =>
  (await navigator.storage.getDirectory()).getDirectoryHandle('unfinished', { create: true })

/** Removes the files that the client was writing when it was closed. What another tab writes is in use and stays. */
async function cleanUp(): Promise<void> {
  const left = await folder()
  for await (const name of left.keys()) await left.removeEntry(name).catch(() => {})
  await removeCopies(await (await navigator.storage.getDirectory()).getDirectoryHandle('files'))
}

/** Chrome writes a copy beside the file that it will replace, and leaves it when the client is closed meanwhile. */
async function removeCopies(folder: FileSystemDirectoryHandle): Promise<void> {
  for await (const [name, entry] of folder.entries())
    if (entry instanceof FileSystemDirectoryHandle) await removeCopies(entry)
    else if (name.endsWith('.crswap')) await folder.removeEntry(name).catch(() => {})
}
const cleaned = cleanUp().catch(() => {})
const open = new Map<string, SyncAccessHandle>()

answerInOrder<FileQuestion>(
  async ({ name, step, part }) => {
    await cleaned
    const file = open.get(name)
    if (step === 'open') {
      const handle = (await (await folder()).getFileHandle(name, { create: true })) as WritableHandle
      open.set(name, await handle.createSyncAccessHandle())
    } else if (step === 'close') {
      file?.close()
      open.delete(name)
    } else if (part && file?.write(part, { at: file.getSize() }) !== part.length)
      throw new DOMException('The storage of this device is full.', 'QuotaExceededError')
  },
  ({ name, message }) => ({ code: name, message }),
)
