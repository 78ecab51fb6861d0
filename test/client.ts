import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium, type Page } from 'playwright-core'
import { preview } from 'vite'
import { startServer } from '../demo-server/server.ts'
import { type Sql, sql } from '../src/framework/sql.ts'
import { chromiumPath } from './chromium.ts'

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
    const folder = await mkdtemp(join(tmpdir(), 'client-'))
    const file = join(folder, 'demo.db')
    const firm = await startServer(file)
    // A first page that is there whatever the firm's menus offer.
    const landing = sql`update fw_system_parameter set value = 'LANDING' where key = 'OFFLINE-HOME-PAGE'`
    await firm.db.write([landing, ...changes])
    await firm.close()
    process.env.DEMO_DB = file
    const server = await preview({ preview: { port: 0 }, logLevel: 'error' })
    const browser = await chromium.launch({ executablePath: chromiumPath() })
    const baseURL = server.resolvedUrls?.local[0] ?? ''
    const phone = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } })
    phone.setDefaultTimeout(10_000)
    return new Client(phone, await phone.newPage(), async () => {
      await browser.close()
      await server.close()
      await rm(folder, { recursive: true })
    })
  }

  tap(name: string): Promise<void> {
    return this.page.getByRole('button', { name, exact: true }).click()
  }

  type(field: string, text: string): Promise<void> {
    return this.page.getByPlaceholder(field, { exact: true }).fill(text)
  }

  async register(): Promise<void> {
    await this.page.goto('/')
    await this.type('User ID', 'asha')
    await this.type('Password', 'demo123')
    await this.type('E-mail Address', 'asha@umbrix.example')
    await this.tap('Register')
    await this.page.getByText('This phone is registered.').waitFor()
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
