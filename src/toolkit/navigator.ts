import { setPageBack } from './back-button.ts'
import { pageOpens } from './opening-page.ts'
import type { PageContainer } from './page.ts'
import { hideAutoPopups } from './popup.ts'
import { ignoreSecondTap } from './second-tap.ts'

/** Shows one page at a time and knows the way back. Pages on that way are hidden, not rebuilt. */
export class PageNavigator {
  #home: PageContainer | undefined
  #current: PageContainer | undefined
  #history: PageContainer[] = []
  #appName: string | undefined
  #heading: HTMLElement | null = null
  /** Where the user left each page that is on the way back. */
  readonly #left = new WeakMap<PageContainer, Element | null>()
  #headingWatch: MutationObserver | undefined

  /** The landing page; registering it shows nothing. */
  get homePage(): PageContainer | undefined {
    return this.#home
  }

  get currentPage(): PageContainer | undefined {
    return this.#current
  }

  setHomePage(page: PageContainer): void {
    const before = this.#home
    this.#home = page
    if (before) this.#drop(before)
  }

  showHomePage(): void {
    if (this.#home) this.showPage(this.#home, false)
  }

  /** `keep` leaves the current page on the way back; without it the new page takes its place. */
  showPage(page: PageContainer, keep: boolean): void {
    const before = this.#current
    if (page === before) return
    const left = page === this.#home ? this.#history : []
    this.#history = left.length ? [] : this.#history.filter(other => other !== page)
    if (before && keep && page !== this.#home) this.#history.push(before)
    this.#put(page)
    for (const gone of new Set(before ? [...left, before] : left)) this.#drop(gone)
  }

  /** Opens a page from which `goBack` returns to this one. */
  openPage(page: PageContainer): void {
    this.showPage(page, true)
  }

  /**
   * Opens a page from the menu. One like it leaves the way back, which else would grow with every use of the menu. What is
   * opened in place of the home page becomes the home page: two of them would each show a day of its own. It leads back, too.
   */
  openFromMenu(page: PageContainer): void {
    const isOlder = (other?: PageContainer): boolean => other?.pageId === page.pageId
    if (isOlder(this.#home)) this.setHomePage(page)
    const before = this.#current ? [...this.#history, this.#current] : []
    this.#history = before.filter(other => !isOlder(other))
    this.#put(page)
    for (const gone of before) this.#drop(gone)
  }

  goBack(): void {
    const before = this.#current
    const page = this.#history.pop() ?? this.#home
    if (!page || page === before) return
    this.#put(page)
    if (before) this.#drop(before)
  }

  /** Leaves this page and those that were opened after the given one, which may be named by its id. */
  goBackTo(page: PageContainer | string): void {
    const at = this.#history.findLastIndex(other => other === page || other.pageId === page)
    for (const gone of this.#history.splice(at + 1)) this.#drop(gone)
    this.goBack()
  }

  #put(page: PageContainer): void {
    hideAutoPopups()
    if (this.#current) this.#left.set(this.#current, document.activeElement)
    this.#current?.hide()
    this.#current = page
    setPageBack(this.#history.length || Number(Boolean(this.#home) && page !== this.#home), () => page.goBack())
    const again = page.el.isConnected
    if (!again) document.body.append(page.el)
    page.show()
    ignoreSecondTap()
    pageOpens(page)
    this.#announce(page)
    if (again) page.onShownAgain()
  }

  /** Names the window by its page. Who works by ear or by keys begins at the heading, or goes on where they left. */
  #announce(page: PageContainer): void {
    const heading = page.el.querySelector('h1')
    this.#heading = heading
    this.#nameWindow()
    this.#headingWatch ??= new MutationObserver(() => this.#nameWindow())
    this.#headingWatch.disconnect()
    if (heading) this.#headingWatch.observe(heading, { childList: true, subtree: true, characterData: true })
    const before = this.#left.get(page)
    const start =
      before instanceof HTMLButtonElement && before.isConnected && !before.hidden
        ? before
        : page.el.querySelector('[autofocus]')
    const top = heading?.textContent ? heading : page.el
    top.tabIndex = -1
    ;((start as HTMLElement | null) ?? top).focus({ preventScroll: true })
  }

  #nameWindow(): void {
    const heading = this.#heading?.textContent?.trim()
    this.#appName ??= document.title
    document.title = heading ? `${heading} - ${this.#appName}` : this.#appName
  }

  /** Lets go of a page that nothing leads to any more. */
  #drop(page: PageContainer): void {
    if (page === this.#current || page === this.#home || this.#history.includes(page)) return
    page.el.remove()
    page.release()
  }
}

export const pageNavigator = new PageNavigator()
