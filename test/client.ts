import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium, type Page } from 'playwright-core'
import { preview } from 'vite'
import { startServer } from '../demo-server/server.ts'
import { Database, type Row } from '../src/framework/database.ts'
import { type Sql, sql } from '../src/framework/sql.ts'
import { openSqlite } from '../src/platform/sqlite-node.ts'
import { chromiumPath } from './chromium.ts'
import { growOlder } from './older-phone.ts'
import { runFirst } from './run-first.ts'

/** What the demo server has written to its file by now. */
export async function firmRows(statement: Sql): Promise<Row[]> {
  const firm = new Database(await openSqlite(process.env.DEMO_DB))
  const rows = await firm.rows(statement)
  await firm.engine.close()
  return rows
}

/** The built client beside a demo server of its own with these changes to its data; the script runs before the client. */
export async function startFirm(changes: Sql[], script: string): Promise<{ address: string; close(): Promise<void> }> {
  const folder = await mkdtemp(join(tmpdir(), 'client-'))
  const file = join(folder, 'demo.db')
  const firm = await startServer(file)
  // A first page that is there whatever the firm's menus offer.
  const landing = sql`update fw_system_parameter set value = 'LANDING' where key = 'OFFLINE-HOME-PAGE'`
  await firm.db.write([landing, ...changes])
  await firm.close()
  process.env.DEMO_DB = file
  const server = await preview({ plugins: [runFirst(script)], preview: { port: 0 }, logLevel: 'error' })
  return {
    address: server.resolvedUrls?.local[0] ?? '',
    async close() {
      await server.close()
      await rm(folder, { recursive: true })
    },
  }
}

/** The built client on a new phone, and a demo server of its own with these changes to its data. */
export class Client {
  readonly phone: BrowserContext
  readonly close: () => Promise<void>
  page: Page

  private constructor(phone: BrowserContext, page: Page, close: () => Promise<void>) {
    this.phone = phone
    this.page = page
    this.close = close
  }

  static async open(changes: Sql[] = []): Promise<Client> {
    const firm = await startFirm(changes, growOlder)
    const browser = await chromium.launch({ executablePath: chromiumPath() })
    const phone = await browser.newContext({ baseURL: firm.address, viewport: { width: 390, height: 844 } })
    phone.setDefaultTimeout(30_000)
    return new Client(phone, await phone.newPage(), async () => {
      await browser.close()
      await firm.close()
    })
  }

  /** A phone with its data, whose user has logged in and stands in town. */
  static async ready(changes: Sql[] = []): Promise<Client> {
    const client = await Client.open(changes)
    await client.phone.grantPermissions(['geolocation'])
    await client.phone.setGeolocation({ latitude: 17.61, longitude: 77.52 })
    await client.prepare()
    await client.page.reload()
    await client.login()
    return client
  }

  /** From the next start of the client on. */
  workOnline(): Promise<unknown> {
    return this.phone.addInitScript(() =>
      new MutationObserver(() => {
        document.getElementById('communication-mode')?.setAttribute('value', 'ONLINE')
      }).observe(document, { childList: true, subtree: true }),
    )
  }

  /** The server does what this service is asked next, and the phone doesn't hear of it. */
  loseAnswer(service: string): Promise<unknown> {
    let isLost = false
    return this.page.route('**/sfa/rest/execute', async route => {
      // Others may ask just then.
      if (isLost || !route.request().postData()?.includes(`"${service}"`)) return route.fallback()
      isLost = true
      await route.fetch()
      await route.abort()
    })
  }

  tap(name: string): Promise<void> {
    return this.page.getByRole('button', { name, exact: true }).click()
  }

  type(field: string, text: string): Promise<void> {
    return this.page.getByPlaceholder(field, { exact: true }).fill(text)
  }

  /** Opens a screen from the side menu. */
  async open(group: string, screen: string): Promise<void> {
    await this.tap('Menu')
    const menu = this.page.getByRole('dialog', { name: 'Menu' })
    const entry = menu.getByText(screen, { exact: true })
    // The group may stand open since the last time.
    if (!(await entry.isVisible())) await menu.getByText(group, { exact: true }).click()
    await entry.click()
  }

  async register(password = 'demo123', answer = 'This phone is registered.'): Promise<void> {
    await this.page.goto('/')
    await this.type('User ID', 'asha')
    await this.type('Password', password)
    await this.type('E-mail Address', 'asha@umbrix.example')
    await this.tap('Register')
    await this.page.getByText(answer).waitFor()
  }

  async login(password = 'demo123'): Promise<void> {
    await this.type('Password', password)
    await this.tap('Login')
  }

  /** Registers the phone and fetches its data, so that everything else works without a network. */
  async prepare(): Promise<void> {
    await this.register()
    await this.login()
    await this.page.getByText('Your data is ready.').waitFor()
    await this.page.evaluate(() => navigator.serviceWorker.ready)
  }
}
