import type { MobileAppVersion } from '../../framework/records/device.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer, PageHeader } from '../../toolkit/page.ts'
import { ColumnPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { element, Widget } from '../../toolkit/widget.ts'
import { phone } from '../phone.ts'
import { startButton, startImage } from './start-widgets.ts'

/** Tells of a newer version, without which the client can't go on. */
export class AppUpgradeScreen extends PageContainer {
  readonly #notes = new WidgetLabel('', 'release-notes')

  constructor() {
    super('UPGRADE_PAGE')
    const header = new PageHeader()
    header.setPageHeaderTitle('App Upgrade')
    this.setPageHeader(header)
    const title = new WidgetLabel('App Update Available!!!', 'upgrade-title')
    const features = new ColumnPanel('upgrade-features')
    features.add(new WidgetLabel(' New Features '), new Widget(element('hr')), this.#notes)
    const update = startButton('Update', () => {
      // Without a place to fetch it from, a newer version comes with the next start.
      if (!phone.openOutside(this.#latest?.downloadLink ?? '')) location.reload()
    })
    const column = new ColumnPanel('upgrade-panel')
    this.setPageContent(column.add(startImage('Productlogo', 'upgrade-logo', 'Field Sales'), title, features, update))
  }

  get #latest(): MobileAppVersion | undefined {
    return this.data.get('LATEST_MOBILE_APP_VERSION') as MobileAppVersion | undefined
  }

  fill(): void {
    this.#notes.text = this.#latest?.releaseNotes ?? ''
  }
}

export function showUpgrade(latest: MobileAppVersion): void {
  const page = new AppUpgradeScreen()
  page.putPageData('LATEST_MOBILE_APP_VERSION', latest)
  page.fill()
  pageNavigator.setHomePage(page)
  pageNavigator.showHomePage()
}
