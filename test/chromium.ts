import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

function onPath(names: string[]): string | undefined {
  for (const name of names)
    for (const dir of (process.env.PATH ?? '').split(delimiter))
      try {
        accessSync(join(dir, name), constants.X_OK)
        return join(dir, name)
      } catch {}
  return undefined
}

/** The first of the commands that is there, if need be from Debian's packages where they may be installed. */
export function findCommand(names: string[], packages: string[]): string | undefined {
  const found = onPath(names)
  if (found || process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) return found
  const run = (...args: string[]): unknown => execFileSync('apt-get', args, { stdio: ['ignore', 'ignore', 'inherit'] })
  try {
    run('update')
    run('install', '-y', ...packages)
  } catch (error) {
    console.error(error)
  }
  return onPath(names)
}

/** The browser of the tests: the setting CHROMIUM, or one that is installed. */
export function chromiumPath(): string {
  const found = process.env.CHROMIUM ?? findCommand(['chromium', 'chromium-browser', 'google-chrome'], ['chromium'])
  if (!found) throw new Error('The browser tests need Chromium: install it, or set CHROMIUM to its path.')
  return found
}
