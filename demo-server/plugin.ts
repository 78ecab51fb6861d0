import type { Connect, Plugin } from 'vite'
import { createServer } from 'vite'

/**
 * The demo firm's server beside the page, in `vite` and in `vite preview`. It runs the client's own services, so that it is
 * loaded as the page's code is. Settings of the environment: DEMO_DB, the file of its data; DEMO_FAULTS lets tests lose
 * requests and answers.
 */
export function demoServer(): Plugin {
  const handler = async (root: string): Promise<Connect.NextHandleFunction> => {
    const loader = await createServer({
      root,
      configFile: false,
      logLevel: 'error',
      appType: 'custom',
      cacheDir: 'node_modules/.vite-demo-server',
      optimizeDeps: { noDiscovery: true },
      server: { middlewareMode: true, hmr: false, ws: false, watch: null },
    })
    const { openHandler } = (await loader.ssrLoadModule('/demo-server/http.ts')) as typeof import('./http.ts')
    return openHandler(process.env.DEMO_DB ?? 'demo.db', process.env.DEMO_FAULTS === 'true')
  }
  return {
    name: 'demo-server',
    async configureServer({ config, middlewares }) {
      if (!process.env.VITEST) middlewares.use(await handler(config.root))
    },
    async configurePreviewServer({ config, middlewares }) {
      middlewares.use(await handler(config.root))
    },
  }
}
