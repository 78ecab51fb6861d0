import './content-page.css'
import { servePages, silencePage, type Touched } from '../../platform/stored-pages.ts'
import type { DetailingContent } from '../../records/detailing.ts'
import { openScreen } from '../../shell/features.ts'
import { phone } from '../../shell/phone.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { pictureUrl } from '../../toolkit/icons.ts'
import { FormImage } from '../../toolkit/image.ts'
import { Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { hearSwipes } from '../../toolkit/swipes.ts'
import { element, Widget } from '../../toolkit/widget.ts'
import { firstPage } from './packages.ts'
import { ZoomBox } from './zoom-box.ts'

/** What fingers do on a page that its player must know of. */
export interface Gestures {
  zoomed(scale: number): void
  /** On a picture or a text; HTML pages and videos keep taps to themselves. */
  tapped(): void
  /** The finger went across while all of the page was in sight: 1 from right to left, -1 back. */
  swiped(step: 1 | -1): void
}

const ignore = (): void => {}

/** One content of a brand, from the phone's own files. */
export class ContentPage extends Panel {
  readonly content: DetailingContent
  /** Enlarges a picture or a text; other contents have none. */
  zoom: ZoomBox | undefined
  /** The phone doesn't have its file. */
  isMissing = false
  readonly #gestures: Gestures
  #isLoaded = false

  constructor(content: DetailingContent, gestures: Partial<Gestures> = {}) {
    super('content-page')
    this.content = content
    this.#gestures = { zoomed: ignore, tapped: ignore, swiped: ignore, ...gestures }
    hearSwipes(this.el, step => {
      if ((this.zoom?.scale ?? 1) === 1) this.#gestures.swiped(step)
    })
  }

  /** Loads the file at the first call. */
  async load(): Promise<void> {
    if (this.#isLoaded) return
    this.#isLoaded = true
    try {
      await this.#fill()
    } catch (error) {
      console.error(error)
      this.#tellMissing("This page can't be shown.")
    }
  }

  /** Whatever plays in it stops. */
  silence(): void {
    for (const media of this.el.querySelectorAll('video')) media.pause()
    for (const frame of this.el.querySelectorAll('iframe')) silencePage(frame)
  }

  async #fill(): Promise<void> {
    const { localFilePath, mimeType = '', description, fileName = '' } = this.content
    const kind = mimeType.toLowerCase()
    const path = kind === 'html' ? `${localFilePath}/${firstPage}` : localFilePath
    const file = localFilePath && path ? await phone.files.read(path) : undefined
    if (!file || !path) return this.#tellMissing()
    const address = phone.files.address(path)
    const title = description || fileName
    if (kind === 'html') this.#showFrame(address, title, localFilePath)
    else if (kind === 'video') this.add(new Widget(newVideo(address, title)))
    else if (kind === 'pdf') await this.#showPdf(file)
    else await this.#showPicture(address, title)
  }

  async #showPicture(address: string, title: string): Promise<void> {
    const image = element('img')
    image.alt = title
    image.src = address
    await image.decode()
    image.style.setProperty('--ratio', String(image.naturalWidth / image.naturalHeight))
    this.#showZoomable(image)
  }

  async #showPdf(file: File): Promise<void> {
    const { openPdfDocument } = await import('./pdf-pages.ts')
    const sheets = element('div', 'pdf_panel')
    this.own(await openPdfDocument(file, sheets))
    this.#showZoomable(sheets)
  }

  #showZoomable(content: HTMLElement): void {
    this.zoom = new ZoomBox(content)
    this.zoom.on('value', this.#gestures.zoomed)
    this.zoom.on('click', this.#gestures.tapped)
    this.add(this.zoom)
  }

  #showFrame(address: string, title: string, folder = ''): void {
    const frame = element('iframe', 'frame_panel')
    const fingers = new EventTarget()
    hearSwipes(fingers, this.#gestures.swiped)
    const touched = ({ type, ...touch }: Touched) => fingers.dispatchEvent(Object.assign(new Event(type), touch))
    this.own(servePages(frame, phone.files, folder, touched))
    frame.allow = 'autoplay; fullscreen'
    frame.title = title
    frame.src = address
    this.add(new Widget(frame))
  }

  #tellMissing(why = 'This page is not on the phone yet.'): void {
    this.zoom = undefined
    this.isMissing = true
    const open = new MobileButton('Content Download')
    open.on('click', tap => {
      // The tap isn't one on the page around the button.
      tap.stopPropagation()
      openScreen('OF0011')
    })
    const text = new WidgetLabel(why)
    const note = new Panel('content-missing').add(new FormImage('no_image_icon'), text, open)
    note.on('click', this.#gestures.tapped)
    this.showOnly(note)
  }
}

export function newVideo(address: string, title: string): HTMLVideoElement {
  const video = element('video')
  Object.assign(video, { controls: true, playsInline: true, preload: 'metadata', title, src: address })
  video.poster = pictureUrl('resources/images/videoPoster.png')
  return video
}
