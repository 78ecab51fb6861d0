import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { extname, join, parse } from 'node:path'
import { pathNames } from '../src/platform/files.ts'
import { makePresentationFile } from './presentation-files.ts'

/** What clients have sent, and the files that come with the demo firm. */
const folders = ['demo-files', 'demo-server/files']
const types: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
  '.zip': 'application/zip',
}

/** Whether a path may be used by who asks. */
type Rule = (path: string) => Promise<boolean>

const refusal = (): Response => new Response('This file belongs to somebody else.', { status: 403 })
const pathOf = (...parts: unknown[]): string => pathNames(parts.join('/').replace(/^\/+/, '')).join('/')

/** Where phones put their files. */
const sentFolder = 'CustomerImages'

/** A stored file by folder and name. The demo firm's own pictures are all the same. */
export async function readServerFile(query: URLSearchParams, mayUse: Rule): Promise<Response> {
  const path = pathOf(query.get('fileLocation') ?? '', query.get('fileName') ?? '')
  if (!(await mayUse(path))) return refusal()
  const type = types[extname(path).toLowerCase()] ?? 'application/octet-stream'
  for (const folder of folders)
    try {
      return new Response(new Uint8Array(await readFile(join(folder, path))), { headers: { 'Content-Type': type } })
    } catch {}
  const made = makePresentationFile(path)
  if (made) return new Response(made, { headers: { 'Content-Type': type } })
  if (path.split('/').includes(sentFolder) || !/png|jpeg/.test(type))
    return new Response('There is no such file.', { status: 404 })
  const picture = await readFile('demo-server/files/picture.png')
  return new Response(new Uint8Array(picture), { headers: { 'Content-Type': 'image/png' } })
}

/**
 * Stores what was sent under its name, or beside another file of that name, which stays. The answer's text is the path by
 * which it is fetched.
 */
export async function storeServerFile(form: FormData, mayUse: Rule): Promise<Response> {
  const file = form.get('file')
  if (!(file instanceof File)) return new Response('There is no file.', { status: 400 })
  // One without a name would stand where the folder belongs.
  const names = pathNames(String(form.get('fileName') ?? file.name))
  const path = pathOf(form.get('uploadtype') ?? '', sentFolder, ...names)
  if (!(await mayUse(path))) return refusal()
  const content = Buffer.from(await file.arrayBuffer())
  const { dir, name: stem, ext } = parse(path)
  const folder = join(folders[0] ?? '', dir)
  await mkdir(folder, { recursive: true })
  for (let copy = 1; ; copy++) {
    const stored = copy > 1 ? `${stem}-${copy}${ext}` : stem + ext
    const isNew = await writeFile(join(folder, stored), content, { flag: 'wx' }).then(
      () => true,
      () => false,
    )
    // A phone that has heard no answer sends it again.
    if (isNew || content.equals(await readFile(join(folder, stored)))) return new Response(`${dir}/${stored}`)
  }
}
