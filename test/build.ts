import { execFileSync } from 'node:child_process'

/** In a process of its own: the test runner's NODE_ENV would make this no production build. */
export default function setup(): void {
  const env = { ...process.env, NODE_ENV: 'production' }
  execFileSync('node_modules/.bin/vite', ['build', '--logLevel', 'error'], { env, stdio: 'inherit' })
}
