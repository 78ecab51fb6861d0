import { unzipSync } from 'fflate'
import { pathNames } from '../../platform/files.ts'
import { phone } from '../../shell/phone.ts'

/** The page with which a package opens. */
export const firstPage = 'html/index.html'

/**
 * Unpacks a stored archive over what the folder holds. Refuses one that would write outside of it, or that has no first
 * page; that page is written last, so that where it stands the package is complete.
 */
export async function unpack(archive: string, folder: string): Promise<void> {
  const file = await phone.files.read(archive)
  const packed = new Uint8Array((await file?.arrayBuffer()) ?? [])
  const entries: [entry: string, path: string][] = []
  const list = ({ name }: { name: string }): boolean => {
    const path = name.replaceAll('\\', '/')
    if (!path.endsWith('/')) entries.push([name, path])
    return false
  }
  unzipSync(packed, { filter: list })
  for (const [, path] of entries) pathNames(path)
  if (!entries.some(([, path]) => path === firstPage)) throw new Error(`${archive} has no ${firstPage}`)
  entries.sort((a, b) => Number(a[1] === firstPage) - Number(b[1] === firstPage))
  // One at a time: unpacked as a whole, a large package would need more memory than cheap phones have.
  for (const [entry, path] of entries) {
    const content = unzipSync(packed, { filter: ({ name }) => name === entry })[entry]
    await phone.files.write(folder + path, content ?? '')
  }
}
