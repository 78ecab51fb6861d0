import './page.css'
import { newPrefixedRecordId } from '../framework/ids.ts'
import { MobileButton } from './button.ts'
import { MobileImage } from './image.ts'
import { pageNavigator } from './navigator.ts'
import { pageOpens } from './opening-page.ts'
import { type AnyWidget, Panel, WidgetLabel } from './panel.ts'
import { slideMenu } from './slide-menu.ts'
import { element, wrapping } from './widget.ts'

/** A tool of a page's header: its picture, what it does (also read out), and the tap. */
export type Tool = readonly [icon: string, label: string, tap: () => void]

/** A widget of its own where a tool says more, comes and goes, or is no icon. */
export type PageTool = Tool | AnyWidget

/** The tools at the right end of a page's header. */
export class PageToolbar extends Panel {
  constructor() {
    super('page-toolbar')
  }

  addToolbarItem(item: AnyWidget): void {
    this.add(item)
  }
}

export class PageHeader extends Panel {
  readonly #title = element('h1', 'page-title')
  #left: AnyWidget | undefined
  #toolbar: PageToolbar | undefined

  constructor() {
    super('page-header')
    this.el.append(this.#title)
  }

  setPageHeaderLeftWidget(left: AnyWidget): void {
    if (this.#left) this.remove(this.#left)
    this.#left = left
    this.add(left)
    this.#title.before(left.el)
  }

  setPageHeaderTitle(title: string): void {
    this.#title.replaceChildren(...wrapping(title))
  }

  setPageHeaderToolbar(toolbar: PageToolbar): void {
    if (this.#toolbar) this.remove(this.#toolbar)
    this.#toolbar = toolbar
    this.add(toolbar)
  }
}

/** Says what kept a page from being filled, until the user tries again. */
class MissingNotice extends Panel {
  readonly #why = new WidgetLabel()
  #waiting: (() => void)[] = []

  constructor() {
    super('missing-notice')
    this.el.role = 'alert'
    const again = new MobileButton('Try again', () => {
      this.hide()
      for (const goOn of this.#waiting.splice(0)) goOn()
    })
    this.add(this.#why, again)
  }

  /** What was asked for before doesn't matter any more. */
  forget(): void {
    this.#waiting = []
    this.hide()
  }

  /** Resolves when the user tries again: one tap does so for all that is missing. */
  wait(why: string): Promise<void> {
    this.#why.text = why
    this.show()
    return new Promise(resolve => this.#waiting.push(resolve))
  }
}

/**
 * The base of every screen: a header, a content that scrolls and a footer. `data` hands the screen its inputs.
 *
 * A screen builds its elements in its constructor and fills them later. What it starts and must end, it gives to `own`.
 */
export abstract class PageContainer extends Panel {
  readonly pageId: string
  readonly data = new Map<string, unknown>()
  readonly #header = new Panel('header', element('header'))
  readonly #content = new Panel('content', element('main'))
  readonly #footer = new Panel('footer', element('footer'))
  readonly #tools = new PageToolbar()
  #usualHeader: PageHeader | undefined
  /** The name of what the page saves, for the `saving` of its requests. Something new to be saved gets a new one. */
  protected saving: string | undefined = newPrefixedRecordId('')
  #missing: MissingNotice | undefined
  #acting = false
  #isTapped = false
  #back: () => void = () => {
    if (this.leadsHome) pageNavigator.showHomePage()
    else pageNavigator.goBack()
    // Nothing lies behind the first page: there only the menu leads on. A page that closes by itself doesn't open it.
    if (this.#isTapped && pageNavigator.currentPage === this) slideMenu().open()
  }

  constructor(pageId: string) {
    super('page-container')
    this.pageId = pageId
    this.add(this.#header, this.#content, this.#footer)
    pageOpens(this)
  }

  /** The user wants the page to show something else: what is asked for now fills it, as if it opened. */
  showsAnew(): void {
    this.#missing?.forget()
    this.saving = newPrefixedRecordId('')
    pageOpens(this)
  }

  /** Something that the page shows could not be had. Says why, and goes on when the user tries again. */
  tryAgain(why: string): Promise<void> {
    this.#missing ??= new MissingNotice()
    this.#header.el.append(this.#missing.el)
    return this.#missing.wait(why)
  }

  setPageHeader(widget: AnyWidget): void {
    this.#header.showOnly(widget)
  }

  setPageContent(widget: AnyWidget): void {
    this.#content.showOnly(widget)
  }

  setPageFooter(widget: AnyWidget): void {
    this.#footer.showOnly(widget)
  }

  putPageData(key: string, value: unknown): void {
    this.data.set(key, value)
  }

  /** What the back icon does, and the phone's back button with it. */
  goBack(): void {
    this.#back()
  }

  #tapBack(): void {
    this.#isTapped = true
    this.goBack()
    this.#isTapped = false
  }

  /** Goes back once something is done that took a while: who has gone on to another page meanwhile stays there. */
  protected goBackIfShown(): void {
    if (pageNavigator.currentPage === this) this.goBack()
  }

  /** Whether the icon at the left leads to the home page, wherever the user came from. */
  protected get leadsHome(): boolean {
    return false
  }

  /** Does what the user asks for; two quick taps are one. */
  protected async once(run: () => Promise<void>): Promise<void> {
    if (this.#acting) return
    this.#acting = true
    await run().finally(() => {
      this.#acting = false
    })
  }

  /** Called when the page comes into sight again, for instance on the way back from a detail page. */
  onShownAgain(): void {}

  /**
   * The usual header: back icon, title and tools. `back` takes the place of going back. A page that shows something else
   * calls it again: the header stays, and the focus with it.
   */
  protected head(title: string, tools: readonly PageTool[] = [], back?: () => void): PageHeader {
    if (back) this.#back = back
    this.#usualHeader ??= this.#makeHeader()
    this.#usualHeader.setPageHeaderTitle(title)
    this.showTools(tools)
    return this.#usualHeader
  }

  /** For tools that come or change with the page's data. */
  protected showTools(tools: readonly PageTool[]): void {
    const focused = this.#tools.children.find(({ el }) => el === document.activeElement)
    this.#tools.showOnly(...tools.map(tool => ('el' in tool ? tool : new MobileImage(...tool))))
    if (!focused) return
    const same = this.#tools.children.find(({ el }) => el.ariaLabel === focused.el.ariaLabel)
    const next = same?.el ?? this.el.querySelector('h1')
    next?.focus()
  }

  #makeHeader(): PageHeader {
    const header = new PageHeader()
    const [icon, label] = this.leadsHome ? ['home', 'Home'] : ['back', 'Back']
    header.setPageHeaderLeftWidget(new MobileImage(`resources/images/${icon}.png`, label, () => this.#tapBack()))
    header.setPageHeaderToolbar(this.#tools)
    this.setPageHeader(header)
    return header
  }
}
