import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** Serves the built client with a script that runs before its own ones, in its workers too. */
export const runFirst = (script: string): Plugin => ({
  name: 'run-first',
  configurePreviewServer({ middlewares, config }) {
    const headers = new Headers(config.preview.headers as Record<string, string>)
    middlewares.use('/run-first.js', (_, response) => {
      response.setHeader('Content-Type', 'text/javascript').end(`{${script}}`)
    })
    middlewares.use(({ url = '' }, response, next) => {
      const path = url === '/' ? '/index.html' : url
      if (!/^\/(index\.html|sw\.js|assets\/[^/]*worker[^/]*js)$/.test(path)) return next()
      const file = readFileSync(`dist${path}`, 'utf8')
      const isPage = path.endsWith('html')
      response.setHeaders(headers)
      response.setHeader('Content-Type', isPage ? 'text/html' : 'text/javascript')
      response.end(
        isPage ? file.replace('<head>', () => '<head><script src="/run-first.js"></script>') : `{${script}}${file}`,
      )
    })
  },
})
