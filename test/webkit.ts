import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { findCommand } from './chromium.ts'

/** Undefined where the engine can't be had. */
export const webkitDriver = findCommand(
  ['WebKitWebDriver'],
  ['webkit2gtk-driver', 'gir1.2-webkit2-4.1', 'python3-gi', 'xvfb'],
)

const patience = 60_000
const binary = join(import.meta.dirname, 'webkit-window.py')

/** A phone with the engine of iPhones. */
export class WebKit {
  readonly #processes: ChildProcess[]
  readonly #profile: string
  #address: string

  private constructor(profile: string, port: number) {
    const screen = `:${port}`
    const env = { ...process.env, DISPLAY: screen, PROFILE: profile }
    this.#profile = profile
    this.#address = `http://127.0.0.1:${port}/session`
    this.#processes = [
      spawn('Xvfb', [screen, '-screen', '0', '390x844x24'], { stdio: 'ignore' }),
      spawn(webkitDriver ?? '', [`--port=${port}`], { env, stdio: 'ignore' }),
    ]
  }

  static async open(): Promise<WebKit> {
    const webkit = new WebKit(await mkdtemp(join(tmpdir(), 'webkit-')), 10_000 + (process.pid % 20_000))
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': { binary, args: [] } } }
    const { sessionId } = (await webkit.#until(() => webkit.#call('', { capabilities }))) as { sessionId: string }
    webkit.#address += `/${sessionId}`
    return webkit
  }

  async close(): Promise<void> {
    await fetch(this.#address, { method: 'DELETE' }).catch(() => {})
    for (const one of this.#processes) one.kill()
    await rm(this.#profile, { recursive: true })
  }

  async #call(path: string, body: object): Promise<unknown> {
    const answer = await fetch(this.#address + path, { method: 'POST', body: JSON.stringify(body) })
    const { value } = await answer.json()
    if (value?.error) throw new Error(`${value.error}: ${value.message}`)
    return value
  }

  async #until<T>(find: () => Promise<T>): Promise<T> {
    for (const end = Date.now() + patience; ; await sleep(200))
      try {
        return await find()
      } catch (error) {
        if (Date.now() > end) throw error
      }
  }

  goto(url: string): Promise<unknown> {
    return this.#call('/url', { url })
  }

  /** Runs the body of a function in the page. */
  run(script: string, ...args: unknown[]): Promise<unknown> {
    return this.#call('/execute/sync', { script, args })
  }

  /** The last visible element that the selector finds with this name, text or placeholder, once there is one. */
  #element(selector: string, name: string): Promise<string> {
    return this.#until(async () => {
      const found = await this.run(
        `const [selector, name] = arguments
        const named = e => [e.ariaLabel, e.placeholder, e.innerText?.trim()].includes(name)
        return [...document.querySelectorAll(selector)].filter(e => e.getClientRects().length && named(e)).pop()`,
        selector,
        name,
      )
      if (!found)
        throw new Error(`There is no "${name}" on the page: ${await this.run('return document.body.innerText')}`)
      return Object.values(found)[0]
    })
  }

  tap(name: string, selector = 'button, a, [role=button], [role=option], label'): Promise<unknown> {
    // What lies over the element for a moment is waited for.
    return this.#until(async () => this.#call(`/element/${await this.#element(selector, name)}/click`, {}))
  }

  async type(field: string, text: string): Promise<void> {
    const element = await this.#element('input, textarea', field)
    await this.#call(`/element/${element}/clear`, {})
    await this.#call(`/element/${element}/value`, { text })
  }

  seen(text: string): Promise<void> {
    return this.#until(async () => {
      const all = String(await this.run('return document.body.innerText'))
      if (!all.includes(text)) throw new Error(`There is no "${text}" on the page: ${all}`)
    })
  }
}
