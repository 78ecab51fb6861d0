import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import type { Plugin } from 'vite'

const unused = /sqlite3-(worker1|opfs-async-proxy)|^sw\.js$/

const read = (name: string): string => readFileSync(new URL(name, import.meta.url), 'utf8')

interface Version {
  version: string
  /** Their hashes by the names of the files, as requests take them. */
  files?: Record<string, string>
  /** What the start page names. */
  scripts?: string[]
}

function source({ version, files = {}, scripts = [] }: Version, policy: string): string {
  const packagePage = read('./package-page.js')
  const values = { VERSION: version, FILES: files, SCRIPTS: scripts, POLICY: policy, PACKAGE_PAGE: packagePage }
  const lines = Object.entries(values).map(([name, value]) => `const ${name} = ${JSON.stringify(value)}\n`)
  return lines.join('') + read('./versions.js').replaceAll('export ', '') + read('./sw.js')
}

const hash = (content: string | Uint8Array, encoding: 'base64' | 'hex'): string =>
  createHash('sha256').update(content).digest(encoding)

/** Offers /sw.js, which opens the built client without a network and shows the device's stored files. */
export function serviceWorker(policy: string): Plugin {
  let publicFolder = ''
  return {
    name: 'service-worker',
    configResolved(config) {
      publicFolder = config.publicDir
    },
    /** While developing, the page's own files always come fresh from the server. */
    configureServer(server) {
      server.middlewares.use('/sw.js', (_request, response) => {
        response.setHeader('Content-Type', 'text/javascript').end(source({ version: 'dev' }, policy))
      })
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const contents = new Map<string, string | Uint8Array>()
        for (const file of readdirSync(publicFolder, { recursive: true, withFileTypes: true })) {
          const path = join(file.parentPath, file.name)
          if (file.isFile()) contents.set(relative(publicFolder, path), readFileSync(path))
        }
        for (const file of Object.values(bundle))
          if (!unused.test(file.fileName)) contents.set(file.fileName, file.type === 'chunk' ? file.code : file.source)
        const start = String(contents.get('index.html'))
        contents.delete('index.html')
        const files = Object.fromEntries(
          [...contents].map(([name, content]) => [encodeURI(name), `sha256-${hash(content, 'base64')}`]),
        )
        const version = hash(start + JSON.stringify(files), 'hex').slice(0, 12)
        const scripts = Object.keys(files).filter(name => name.startsWith('assets/') && start.includes(name))
        this.emitFile({ type: 'asset', fileName: 'sw.js', source: source({ version, files, scripts }, policy) })
      },
    },
  }
}
