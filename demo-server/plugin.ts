import { createServer, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'

/**
 * The demo firm's server beside the page, in `vite` and in `vite preview`. It runs the client's own services, so that it is
 * loaded as the page's code is. DEMO_DB names the file of its data.
 */
export function demoServer(): Plugin {
  const join = async (server: ViteDevServer | PreviewServer): Promise<void> => {
    const { config, middlewares, httpServer } = server
    const loader = await createServer({
      root: config.root,
      configFile: false,
      logLevel: 'error',
      appType: 'custom',
      cacheDir: 'node_modules/.vite-demo-server',
      optimizeDeps: { noDiscovery: true },
      server: { middlewareMode: true, hmr: false, ws: false, watch: null },
    })
    const { openHandler } = (await loader.ssrLoadModule('/demo-server/http.ts')) as typeof import('./http.ts')
    const { handle, close } = await openHandler(process.env.DEMO_DB ?? 'demo.db')
    middlewares.use(handle)
    const printUrls = server.printUrls.bind(server)
    server.printUrls = () => {
      printUrls()
      config.logger.info('  ➜  Login:   asha, password demo123, e-mail address asha@umbrix.example')
    }
    httpServer?.once('close', () => Promise.all([close(), loader.close()]).catch(console.error))
  }
  return {
    name: 'demo-server',
    configureServer: server => (process.env.VITEST ? undefined : join(server)),
    configurePreviewServer: join,
  }
}
