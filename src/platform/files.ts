import type { FileQuestion } from './file-worker.ts'
import type { Files, StoredFile } from './index.ts'
import { talkTo, type WorkerLine } from './worker-line.ts'

interface MovableHandle extends FileSystemFileHandle {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>
}

/** The names on the way to a file; a path that could lead elsewhere is refused. */
export function pathNames(path: string): string[] {
  const names = path.split('/').filter(Boolean)
  if (!names.length || /^\/|\\|\0/.test(path) || names.some(name => name === '.' || name === '..'))
    throw new RangeError(`No plain relative path: ${path}`)
  return names
}

/** Answers undefined for a file or folder that isn't there; any other error is thrown on. */
const missing = (error: unknown): undefined => {
  const { name } = error as Error
  if (name !== 'NotFoundError' && name !== 'TypeMismatchError') throw error
}

async function folder(names: string[], create = false): Promise<FileSystemDirectoryHandle> {
  let at = await navigator.storage.getDirectory()
  for (const name of ['files', ...names]) at = await at.getDirectoryHandle(name, { create: create || at.name === '' })
  return at
}

let writer: WorkerLine<FileQuestion> | undefined
function startWriter(): WorkerLine<FileQuestion> {
  const worker = new Worker(new URL('./file-worker.ts', import.meta.url), { type: 'module' })
  return talkTo(worker, (name, message) => {
    // The worker itself has ended: the next file gets a new one.
    if (!name) writer = undefined
    return new DOMException(message, name || 'InvalidStateError')
  })
}

/**
 * Chrome on Android refuses to move a file. A copy takes its place only when it is whole; where the client is closed
 * before, a new path has an empty file, which counts as none.
 */
async function place(file: FileSystemFileHandle, parent: FileSystemDirectoryHandle, name: string): Promise<void> {
  try {
    await (file as MovableHandle).move(parent, name)
  } catch {
    const target = await parent.getFileHandle(name, { create: true })
    try {
      await (await file.getFile()).stream().pipeTo(await target.createWritable())
    } catch (error) {
      if (!(await target.getFile()).size) await parent.removeEntry(name)
      throw error
    }
  }
}

/** Stores the parts as one file when all have come; a failure leaves the path as it was. */
export async function writeFile(path: string, parts: AsyncIterable<Uint8Array> | Iterable<Uint8Array>): Promise<void> {
  const names = pathNames(path)
  const name = names.pop() as string
  const parent = await folder(names, true)
  // Some phones let only a worker write, and only in place: the parts gather in a file of their own until it is whole.
  writer ??= startWriter()
  const { ask } = writer
  const own = crypto.randomUUID()
  const unfinished = await (await navigator.storage.getDirectory()).getDirectoryHandle('unfinished', { create: true })
  try {
    try {
      await ask({ name: own, step: 'open' })
      for await (const part of parts) await ask({ name: own, step: 'add', part })
    } finally {
      await ask({ name: own, step: 'close' })
    }
    await place(await unfinished.getFileHandle(own), parent, name)
  } finally {
    // Where phones move files, it is gone already.
    await unfinished.removeEntry(own).catch(() => {})
  }
}

export const files: Files = {
  write: async (path, content) => writeFile(path, [new Uint8Array(await new Blob([content]).arrayBuffer())]),
  async read(path) {
    const names = pathNames(path)
    const name = names.pop() as string
    try {
      return await (await (await folder(names)).getFileHandle(name)).getFile()
    } catch (error) {
      return missing(error)
    }
  },
  async find(path) {
    const file = await files.read(path)
    return file && { path, size: file.size }
  },
  async list(path = '') {
    const names = path ? pathNames(path) : []
    const found: StoredFile[] = []
    const add = async (at: FileSystemDirectoryHandle, before: string): Promise<void> => {
      for await (const [name, entry] of at.entries())
        if (entry instanceof FileSystemDirectoryHandle) await add(entry, `${before}${name}/`)
        else found.push({ path: before + name, size: (await (entry as FileSystemFileHandle).getFile()).size })
    }
    try {
      await add(await folder(names), names.map(name => `${name}/`).join(''))
    } catch (error) {
      missing(error)
    }
    return found.sort((a, b) => (a.path < b.path ? -1 : 1))
  },
  async remove(path) {
    const names = pathNames(path)
    const name = names.pop() as string
    try {
      await (await folder(names)).removeEntry(name, { recursive: true })
    } catch (error) {
      missing(error)
    }
  },
  address: path => `${import.meta.env.BASE_URL}files/${pathNames(path).map(encodeURIComponent).join('/')}`,
}
