import { readFileSync } from 'node:fs'
import { defineConfig } from 'vite'
import { packing } from './build/packing.ts'
import { serviceWorker } from './build/service-worker.ts'
import { demoServer } from './demo-server/plugin.ts'

/** What is named to firms has to do here, too. */
const [policy = ''] = /default-src .*/.exec(readFileSync(new URL('README.md', import.meta.url), 'utf8')) ?? []

/** Many web servers don't know scripts that end in "mjs", and browsers refuse those without a type. */
const assetFileNames = ({ names }: { names: string[] }): string =>
  `assets/[name]-[hash]${names[0]?.endsWith('.mjs') ? '.js' : '[extname]'}`

export default defineConfig({
  // Firms serve the client from any folder.
  base: './',
  plugins: [serviceWorker(policy), demoServer()],
  build: {
    target: ['chrome109', 'ios16.4', 'safari16.4', 'firefox115'],
    rolldownOptions: { output: { codeSplitting: packing, assetFileNames } },
  },
  worker: { format: 'es' },
  // Libraries that are asked for late; found late, they would make the page reload.
  optimizeDeps: {
    include: ['chart.js', 'chart.js/helpers', 'fflate', 'leaflet', 'lucide-static', 'pdfjs-dist/legacy/build/pdf.mjs'],
    exclude: ['@sqlite.org/sqlite-wasm'],
  },
  // Several test runs may go on at once.
  server: {
    host: '127.0.0.1',
    port: 5310,
    strictPort: !process.env.VITEST,
    watch: { ignored: ['**/*.db'] },
    // Instead of vite's own list: what people have entered, only the demo server gives out, to who is logged in.
    fs: { deny: ['*.db*', '**/demo-files/**', '.env*', '*.{crt,pem,key}', '.npmrc', '**/.git/**'] },
  },
  preview: { host: '127.0.0.1', port: 5310, strictPort: true, headers: { 'Content-Security-Policy': policy } },
})
