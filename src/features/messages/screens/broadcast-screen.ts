import './messages.css'
import { ContentPage } from '../../../business/contents/content-page.ts'
import { explain } from '../../../framework/execute.ts'
import { DetailingContent } from '../../../records/detailing.ts'
import type { Broadcasting } from '../../../records/messages.ts'
import { createScreenForMenu } from '../../../shell/features.ts'
import { serverFileAddress } from '../../../shell/file-transfer.ts'
import { tell } from '../../../toolkit/message-box.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { WidgetLabel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'
import { broadcastFolder, downloadBroadcast, findBroadcastFile, markSeen, reportView } from '../broadcasts.ts'

/** One message of the firm: a text, or a picture, a video or a document. */
export class BroadcastScreen extends PageContainer {
  constructor(broadcast: Broadcasting) {
    super('BroadCast')
    this.el.classList.add('broadcast')
    this.head('Broadcast')
    reportView(broadcast)
    this.#show(broadcast)
  }

  #show(broadcast: Broadcasting): void {
    const { filename, filetype, description = filename, content, status } = broadcast
    const source = { src: serverFileAddress(filename ?? '', broadcastFolder), title: description ?? '' }
    if (filetype !== 'application/pdf') markSeen(broadcast)
    if (!filename) this.#tell(content ?? status ?? '')
    else if (filetype === 'image/jpeg' || filetype === 'image/png')
      this.#showMedia(Object.assign(element('img'), source, { alt: source.title }))
    else if (filetype === 'video/mp4')
      this.#showMedia(Object.assign(element('video'), source, { controls: true, playsInline: true }))
    else if (filetype === 'application/pdf') this.#showDocument(broadcast)
    else this.#tell('This file can’t be shown on a phone.')
  }

  #showMedia(media: HTMLImageElement | HTMLVideoElement): void {
    media.onerror = () => this.#tell('The file could not be loaded. Please try again when there is a network.')
    this.setPageContent(new Widget(media))
  }

  /** A document is read from the phone; one that isn't there yet joins the downloaded files first. */
  async #showDocument(broadcast: Broadcasting): Promise<void> {
    const { filename = '', description } = broadcast
    const found = await findBroadcastFile(broadcast)
    if (!found) return this.#download(broadcast)
    markSeen(broadcast)
    const document = { localFilePath: found.path, mimeType: 'pdf', fileName: filename, description }
    const page = new ContentPage(new DetailingContent().with(document))
    this.setPageContent(page)
    page.load()
  }

  async #download(broadcast: Broadcasting): Promise<void> {
    this.#tell('Downloading …')
    let path: string
    try {
      path = await downloadBroadcast(broadcast)
    } catch (error) {
      return this.#tell(`The file could not be loaded. ${explain(error)[0]}`)
    }
    if (pageNavigator.currentPage !== this) return
    await tell(`File Downloaded successfully in ${path.split('/').slice(-2).join('/')}`)
    const downloads = await createScreenForMenu('0F390989')
    if (downloads && pageNavigator.currentPage === this) pageNavigator.showPage(downloads, false)
  }

  #tell(text: string): void {
    this.setPageContent(new WidgetLabel(text, 'broadcast-text'))
  }
}
