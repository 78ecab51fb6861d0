import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

function onPath(): string | undefined {
  for (const name of ['chromium', 'chromium-browser', 'google-chrome'])
    for (const dir of (process.env.PATH ?? '').split(delimiter))
      try {
        accessSync(join(dir, name), constants.X_OK)
        return join(dir, name)
      } catch {}
  return undefined
}

/** The browser of the tests: the setting CHROMIUM, one on PATH, or Debian's package where it may be installed. */
export function chromiumPath(): string {
  const found = process.env.CHROMIUM ?? onPath()
  if (found) return found
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    const run = (...args: string[]): unknown =>
      execFileSync('apt-get', args, { stdio: ['ignore', 'ignore', 'inherit'] })
    run('update')
    run('install', '-y', 'chromium')
    const installed = onPath()
    if (installed) return installed
  }
  throw new Error('The browser tests need Chromium: install it, or set CHROMIUM to its path.')
}
