import './content-pages.css'
import { ContentPage } from '../../../business/contents/content-page.ts'
import type { DetailingContent } from '../../../records/detailing.ts'
import { CarouselPanel } from '../../../shell/widgets/carousel.ts'
import { type AnyWidget, Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'

export interface PageListener {
  /** The page of this content came on show. */
  turned(content: DetailingContent): void
  /** A swipe went past the last page (1) or the first (-1). */
  passed(step: 1 | -1): void
  /** On a picture or a text. */
  tapped(): void
}

/** The contents of one brand, turned by swipes or by their numbers. */
export class ContentPages extends Panel {
  readonly #listener: PageListener
  readonly #carousel = new CarouselPanel()
  readonly #numbers = new RowPanel('pageNumberContainer')
  readonly #scale = element('button', 'zoom-scale')
  #pages: ContentPage[] = []
  #onShow: ContentPage | undefined

  constructor(listener: PageListener) {
    super('content-pages')
    this.#listener = listener
    this.#carousel.el.id = 'contentSliderCarousel'
    this.#carousel.on('value', index => this.#turnTo(index))
    this.#scale.id = 'minimap-indicator'
    this.#scale.title = 'Show all'
    const scale = new Widget(this.#scale)
    scale.on('click', () => this.#onShow?.zoom?.zoomTo(1))
    this.add(this.#carousel, this.#numbers, scale)
    this.#tellScale(1)
  }

  /** The page on show isn't on the phone. */
  get isMissing(): boolean {
    return this.#onShow?.isMissing ?? false
  }

  /** From 0. */
  get currentPage(): number {
    return this.#carousel.currentPage
  }

  showPage(index: number): void {
    this.#carousel.showCarouselPage(index)
  }

  /** The content on show. */
  get content(): DetailingContent | undefined {
    return this.#onShow?.content
  }

  /** Of more contents than the limit, the others wait behind a button. */
  showDetailingContentPages(contents: readonly DetailingContent[], limit = contents.length): void {
    this.#carousel.clearCarousel()
    this.#numbers.clear()
    this.#pages = []
    this.#onShow = undefined
    this.#addPages(contents.slice(0, limit))
    if (limit < contents.length) {
      const more = button('More..', () => {
        this.#numbers.remove(more)
        this.#addPages(contents.slice(limit))
        this.#carousel.showCarouselPage(limit)
      })
      this.#numbers.add(more)
    }
    if (contents.length) this.#turnTo(0)
    else this.#carousel.addCarouselPage(new WidgetLabel(' No Detailing contents are availble!!! ', 'no-contents'))
  }

  #addPages(contents: readonly DetailingContent[]): void {
    for (const content of contents) {
      const index = this.#pages.length
      const page = new ContentPage(content, {
        zoomed: scale => this.#tellScale(scale),
        tapped: () => this.#listener.tapped(),
        swiped: step => !this.#pages[index + step] && this.#listener.passed(step),
      })
      this.#pages.push(page)
      this.#carousel.addCarouselPage(page)
      this.#numbers.add(button(String(index + 1), () => this.#carousel.showCarouselPage(index)))
    }
  }

  #turnTo(index: number): void {
    const before = this.#onShow
    before?.silence()
    before?.zoom?.zoomTo(1)
    const page = this.#pages[index]
    if (!page) return
    this.#onShow = page
    for (const [i, { el }] of this.#numbers.children.entries()) {
      el.classList.toggle('currentPageNumber', i === index)
      el.ariaCurrent = String(i === index)
      if (i === index) el.scrollIntoView({ block: 'nearest', inline: 'nearest' })
    }
    // The neighbours too, so that a swipe finds them ready.
    for (const near of [page, this.#pages[index + 1], this.#pages[index - 1]]) near?.load()
    this.#listener.turned(page.content)
  }

  #tellScale(scale: number): void {
    this.#scale.value = scale.toFixed(1).replace('.0', '')
    this.#scale.textContent = `${this.#scale.value}×`
    this.#scale.hidden = scale === 1
  }
}

function button(text: string, tap: () => void): AnyWidget {
  const label = element('button', 'pageNumberLabel', text)
  const widget = new Widget(label)
  widget.on('click', tap)
  return widget
}
