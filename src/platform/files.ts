import type { Files, StoredFile } from './index.ts'

/** The names on the way to a file; a path that could lead elsewhere is refused. */
export function pathNames(path: string): string[] {
  const names = path.split('/').filter(Boolean)
  if (!names.length || /^\/|\\|\0/.test(path) || names.some(name => name === '.' || name === '..'))
    throw new RangeError(`No plain relative path: ${path}`)
  return names
}

const missing = (error: unknown): undefined => {
  const { name } = error as Error
  if (name !== 'NotFoundError' && name !== 'TypeMismatchError') throw error
}

async function folder(names: string[], create = false): Promise<FileSystemDirectoryHandle> {
  let at = await navigator.storage.getDirectory()
  for (const name of ['files', ...names]) at = await at.getDirectoryHandle(name, { create: create || at.name === '' })
  return at
}

/** Stores what `fill` writes when it has succeeded; a failure leaves the path as it was. */
export async function writeFile(
  path: string,
  fill: (writable: FileSystemWritableFileStream) => Promise<void>,
): Promise<void> {
  const names = pathNames(path)
  const name = names.pop() as string
  const parent = await folder(names, true)
  const handle = await parent.getFileHandle(name, { create: true })
  try {
    const writable = await handle.createWritable()
    try {
      await fill(writable)
    } catch (error) {
      await writable.abort().catch(() => {})
      throw error
    }
  } catch (error) {
    if (!(await handle.getFile()).size) await parent.removeEntry(name)
    throw error
  }
}

export const files: Files = {
  write: (path, content) =>
    writeFile(path, async writable => {
      await writable.write(content)
      await writable.close()
    }),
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
