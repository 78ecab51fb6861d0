import { getAppVersion, worksOffline } from '../../framework/client-manager.ts'
import { FrameworkContext } from '../../framework/context.ts'
import { explain } from '../../framework/execute.ts'
import { MobileAppVersion } from '../../framework/records/device.ts'
import { synchronise } from '../../framework/sync-run.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer } from '../../toolkit/page.ts'
import { ColumnPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { MobileProgressBar } from '../../toolkit/progress-bar.ts'
import { showAlert } from '../alert.ts'
import { refreshShell } from '../refresh.ts'
import { showToast } from '../widgets/toast.ts'
import { afterSync } from './after-sync.ts'
import { leave, showLogin } from './home.ts'
import { hasLocalDatabase } from './login.ts'
import { productLogo, showLoginBackground, startImage } from './look.ts'
import { showUpgrade } from './upgrade-screen.ts'

export interface SyncOptions {
  /** Ends in a new login instead of where the user came from. */
  returnToLogin?: boolean
  /** Runs after a successful synchronisation of a phone that had its data before. */
  done?: () => void
}

/** Synchronises at once and shows how far it has come. A run that broke off goes on where it was. */
export class SyncScreen extends PageContainer {
  readonly #options: SyncOptions
  readonly #status = new WidgetLabel('', 'sync-status')
  readonly #progress = new MobileProgressBar()
  readonly #again = new MobileButton('Try again')

  constructor(options: SyncOptions = {}) {
    super('FW_SYNC')
    this.#options = options
    showLoginBackground(this)
    this.head('Synchronize', [], () => leave(this))
    this.#status.el.role = 'status'
    this.#again.on('click', () => this.#synchronise())
    this.#progress.hide()
    this.#again.hide()
    const column = new ColumnPanel('sync-panel')
    column.add(productLogo(), startImage('Synch_bg_image', 'sync-picture'), this.#status, this.#progress, this.#again)
    this.setPageContent(column)
    if (worksOffline()) this.#synchronise()
    else this.#status.text = 'You work online: all that you save is on the server, and there is nothing to synchronise.'
  }

  async #synchronise(): Promise<void> {
    this.#show('Connecting to the server …', true)
    let databaseAvailable = false
    let answer = new FrameworkContext()
    try {
      databaseAvailable = await hasLocalDatabase()
      answer = await synchronise((stage, done, all) => this.#showProgress(stage, done, all))
      if (databaseAvailable) await refreshShell()
    } catch (error) {
      answer.refuse(...explain(error))
    }
    // The user may have gone on to another page meanwhile.
    if (pageNavigator.currentPage === this) await this.#onSyncCheckResponse(answer, databaseAvailable)
  }

  async #onSyncCheckResponse(answer: FrameworkContext, databaseAvailable: boolean): Promise<void> {
    const latest = answer.output(MobileAppVersion, 'LATEST_MOBILE_APP_VERSION')
    console.info(answer.code, latest?.appVersion, databaseAvailable)
    const { returnToLogin = false, done } = this.#options
    const version = { installed: getAppVersion(), latest: latest?.appVersion }
    const next = afterSync({ code: answer.code, ...version, databaseAvailable, returnToLogin })
    if (next === 'upgrade' && latest) return showUpgrade(latest)
    if (next === 'message' || next === 'no connection' || next === 'message and login') {
      this.#show(answer.message, false)
      if (next === 'message') return
      await showAlert(answer.message)
      if (next === 'message and login') await showLogin()
      else pageNavigator.goBack()
      return
    }
    showToast(databaseAvailable ? 'Everything is up to date.' : 'Your data is ready. Please log in.', 3000)
    if (next === 'login') await showLogin()
    else pageNavigator.goBack()
    if (databaseAvailable) done?.()
  }

  #showProgress(stage: 'upload' | 'download', done: number, all: number): void {
    const count =
      done < all ? `${done.toLocaleString('en-IN')} of ${all.toLocaleString('en-IN')}` : all.toLocaleString('en-IN')
    this.#show(stage === 'upload' ? `Sending your entries: ${count}` : `Getting your data: ${count}`, true)
    this.#progress.setProgressMax(all)
    this.#progress.setProgressValue(done)
  }

  #show(text: string, running: boolean): void {
    this.#status.text = text
    this.#progress.show(running)
    this.#again.show(!running)
  }
}
