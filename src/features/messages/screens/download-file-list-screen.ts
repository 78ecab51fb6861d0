import './messages.css'
import type { Broadcasting } from '../../../records/messages.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { WidgetLabel } from '../../../toolkit/panel.ts'
import { RecordListPanel } from '../../../toolkit/record-list.ts'
import { downloadedBroadcasts } from '../broadcasts.ts'
import { BroadcastScreen } from './broadcast-screen.ts'

/** The firm's messages that it is given, or those whose files are on the phone. */
export class DownloadFileListScreen extends PageContainer {
  readonly #given: readonly Broadcasting[] | undefined

  constructor(given?: readonly Broadcasting[]) {
    super('DOWNLOAD_FILE_LIST')
    this.#given = given
    this.head(given ? 'Notifications' : 'Downloads')
    this.onShownAgain()
  }

  override async onShownAgain(): Promise<void> {
    this.#showDownloadedFiles(this.#given ?? (await downloadedBroadcasts()))
  }

  #showDownloadedFiles(files: readonly Broadcasting[]): void {
    const empty = new WidgetLabel('No file has been downloaded yet.', 'empty-list')
    const list = new RecordListPanel<Broadcasting>(broadcast => {
      const { description, filename, status } = broadcast
      const row = new FourCellRowPanel()
      row.setRowMiddleContent(rowTexts(description ?? filename ?? status))
      if (status === undefined) row.setRowTrailingContent(new WidgetLabel('New', 'new-message'))
      const view = new MobileButton('View')
      if (filename) view.setButtonElementIds(filename)
      view.on('click', () => pageNavigator.openPage(new BroadcastScreen(broadcast)))
      row.setRowTrailingIcon(view)
      return row
    })
    list.setRecordListItems(files)
    this.setPageContent(files.length ? list : empty)
  }
}
