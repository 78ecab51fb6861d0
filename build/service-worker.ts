import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import type { Plugin } from 'vite'

const unused = /sqlite3-(worker1|opfs-async-proxy)|^sw\.js$/

const read = (name: string): string => readFileSync(new URL(name, import.meta.url), 'utf8')

function source(version: string, files: string[]): string {
  const values = { CACHE: `app-${version}`, FILES: files, PACKAGE_PAGE: read('./package-page.js') }
  const lines = Object.entries(values).map(([name, value]) => `const ${name} = ${JSON.stringify(value)}\n`)
  return lines.join('') + read('./sw.js')
}

/** Offers /sw.js, which opens the built client without a network and shows the device's stored files. */
export function serviceWorker(): Plugin {
  let publicFolder = ''
  return {
    name: 'service-worker',
    configResolved(config) {
      publicFolder = config.publicDir
    },
    /** While developing, the page's own files always come fresh from the server. */
    configureServer(server) {
      server.middlewares.use('/sw.js', (_request, response) => {
        response.setHeader('Content-Type', 'text/javascript').end(source('dev', []))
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
        const hash = createHash('sha256')
        for (const [name, content] of contents) hash.update(name).update(content)
        const files = ['./', ...[...contents.keys()].filter(name => name !== 'index.html').map(encodeURI)]
        this.emitFile({
          type: 'asset',
          fileName: 'sw.js',
          source: source(hash.digest('hex').slice(0, 12), files),
        })
      },
    },
  }
}
