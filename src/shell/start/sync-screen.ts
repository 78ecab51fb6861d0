import { getAppVersion, worksOffline } from '../../framework/client-manager.ts'
import { FrameworkContext, LOGIN_REFUSED } from '../../framework/context.ts'
import { explain } from '../../framework/execute.ts'
import { MobileAppVersion } from '../../framework/records/device.ts'
import { synchronise } from '../../framework/sync-run.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer } from '../../toolkit/page.ts'
import { ColumnPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { MobileProgressBar } from '../../toolkit/progress-bar.ts'
import { showAlert, tellMessages } from '../alert.ts'
import { type ImageUpload, uploadPendingImages } from '../pictures.ts'
import { refreshShell } from '../refresh.ts'
import { showToast } from '../widgets/toast.ts'
import { afterSync } from './after-sync.ts'
import { leave, showLogin } from './home.ts'
import { hasLocalDatabase } from './login.ts'
import { productLogo, showLoginBackground, startImage } from './start-widgets.ts'
import { showUpgrade } from './upgrade-screen.ts'

/** Where it ends: at home, in a new login, which brings a changed menu and first page, or where the user came from. */
export type SyncEnd = 'home' | 'login' | undefined

const stages = { upload: 'Sending your entries', download: 'Getting your data', pictures: 'Sending your pictures' }

/** Synchronises at once and shows how far it has come. A run that broke off goes on where it was. */
export class SyncScreen extends PageContainer {
  readonly #end: SyncEnd
  readonly #status = new WidgetLabel('', 'sync-status')
  readonly #progress = new MobileProgressBar()
  readonly #again = new MobileButton('Try again', () => this.#synchronise())

  constructor(end?: SyncEnd) {
    super('FW_SYNC')
    this.#end = end
    showLoginBackground(this)
    this.head('Synchronize', [], () => leave(this))
    this.#status.el.role = 'status'
    this.#progress.hide()
    this.#again.hide()
    const column = new ColumnPanel('sync-panel')
    column.add(productLogo(), startImage('Synch_bg_image', 'sync-picture'), this.#status, this.#progress, this.#again)
    this.setPageContent(column)
    if (worksOffline()) this.#synchronise()
    else this.#status.text = 'You work online: all that you save is on the server, and there is nothing to synchronize.'
  }

  async #synchronise(): Promise<void> {
    this.#show('Connecting to the server …', true)
    let databaseAvailable = false
    let answer = new FrameworkContext()
    let pictures: ImageUpload | undefined
    try {
      databaseAvailable = await hasLocalDatabase()
      const run = async () => {
        const result = await synchronise((stage, done, all) => this.#showProgress(stage, done, all))
        await tellMessages(result)
        return result
      }
      answer = await run()
      if (databaseAvailable) {
        const progress = (done: number, all: number) => this.#showProgress('pictures', done, all)
        pictures = await uploadPendingImages({ progress })
        // The pictures' rows say now where the server has them, and the firm has to know that, too.
        if (pictures?.sent) answer = await run()
        await refreshShell()
      }
    } catch (error) {
      answer.refuse(...explain(error))
    }
    // The user may have gone on to another page meanwhile.
    if (pageNavigator.currentPage === this) await this.#onSyncCheckResponse(answer, databaseAvailable, pictures?.failed)
  }

  async #onSyncCheckResponse(answer: FrameworkContext, databaseAvailable: boolean, waiting = 0): Promise<void> {
    const latest = answer.output(MobileAppVersion, 'LATEST_MOBILE_APP_VERSION')
    console.info(answer.code, latest?.appVersion, databaseAvailable)
    const version = { installed: getAppVersion(), latest: latest?.appVersion }
    const next = afterSync({ code: answer.code, ...version, databaseAvailable, returnToLogin: this.#end === 'login' })
    if (next === 'upgrade' && latest) return showUpgrade(latest)
    if (next === 'message' || next === 'no connection' || next === 'message and login') {
      this.#show(answer.message, false)
      if (next === 'message') return
      // Of a refused login the user has been told.
      if (answer.code !== LOGIN_REFUSED) await showAlert(answer.message)
      if (next === 'message and login') await showLogin()
      else pageNavigator.goBack()
      return
    }
    if (waiting) showAlert(`Your entries are up to date. Pictures that still wait on this phone: ${waiting}`)
    else showToast(databaseAvailable ? 'Everything is up to date.' : 'Your data is ready. Please log in.', 3000)
    if (next === 'login') await showLogin()
    else if (this.#end === 'home') pageNavigator.showHomePage()
    else pageNavigator.goBack()
  }

  #showProgress(stage: keyof typeof stages, done: number, all: number): void {
    const count =
      done < all ? `${done.toLocaleString('en-IN')} of ${all.toLocaleString('en-IN')}` : all.toLocaleString('en-IN')
    this.#show(`${stages[stage]}: ${count}`, true)
    this.#progress.setProgressMax(all)
    this.#progress.setProgressValue(done)
  }

  #show(text: string, running: boolean): void {
    this.#status.text = text
    this.#progress.show(running)
    this.#again.show(!running)
  }
}
