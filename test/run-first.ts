import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** Serves the built client with a script that runs before its own ones, in its workers too. */
export const runFirst = (script: string): Plugin => ({
  name: 'run-first',
  configurePreviewServer({ middlewares, config }) {
    const headers = new Headers(config.preview.headers as Record<string, string>)
    const withScript = (name: string): string => `{${script}}${readFileSync(`dist/${name}`, 'utf8')}`
    /** The service worker takes only files with the hashes that it knows. */
    const withHashes = (worker: string): string =>
      worker.replace(/"(assets\/[^"/]*worker[^"]*js)":"[^"]+"/g, (_, name) => {
        const hash = createHash('sha256').update(withScript(name)).digest('base64')
        return `"${name}":"sha256-${hash}"`
      })
    middlewares.use('/run-first.js', (_, response) => {
      response.setHeader('Content-Type', 'text/javascript').end(`{${script}}`)
    })
    middlewares.use(({ url = '' }, response, next) => {
      const name = url === '/' ? 'index.html' : url.slice(1)
      if (!/^(index\.html|sw\.js|assets\/[^/]*worker[^/]*js)$/.test(name)) return next()
      const isPage = name.endsWith('html')
      response.setHeaders(headers)
      response.setHeader('Content-Type', isPage ? 'text/html' : 'text/javascript')
      response.end(
        isPage
          ? readFileSync('dist/index.html', 'utf8').replace(
              '<head>',
              () => '<head><script src="/run-first.js"></script>',
            )
          : withHashes(withScript(name)),
      )
    })
  },
})
