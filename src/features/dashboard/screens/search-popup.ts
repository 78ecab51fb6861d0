import './search-popup.css'
import type { BusinessData } from '../../../framework/record.ts'
import type { Product } from '../../../records/products.ts'
import type { SpecialityCoverageData } from '../../../records/reports-coverage.ts'
import { CollapsiblePanel } from '../../../shell/widgets/collapsible-panel.ts'
import { EntryList } from '../../../shell/widgets/entry-list.ts'
import { SearchBox } from '../../../shell/widgets/search-box.ts'
import { tickRow } from '../../../shell/widgets/tick-row.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { MobileCheckBox } from '../../../toolkit/check-box.ts'
import { OverlayDialog } from '../../../toolkit/dialog.ts'
import { filterRows } from '../../../toolkit/filter-rows.ts'
import { Panel } from '../../../toolkit/panel.ts'

interface Texts<R> {
  title: string
  hint: string
  list: string
  textOf: (record: R) => string | undefined
}

/** Several entries of a long list can be ticked here, with a text that narrows it down. "OK" hands them over. */
class SearchPopup<R extends BusinessData> extends OverlayDialog {
  readonly #texts: Texts<R>
  readonly #list: EntryList<[position: number, record: R], true>
  readonly #all = new MobileCheckBox('All')
  readonly #search: SearchBox
  #items: [number, R][] = []

  constructor(texts: Texts<R>, done: (chosen: R[]) => void) {
    super(true)
    this.#texts = texts
    this.el.classList.add('search-popup')
    this.setPopupCaption(texts.title)
    this.#search = new SearchBox(typed => {
      this.#list.filterItems(typed)
      this.#markAll()
    }, texts.hint)
    this.#list = new EntryList({
      key: ([position]) => String(position),
      text: item => this.#textOf(item),
      row: (item, ticked, set) =>
        tickRow(this.#textOf(item), {
          id: String(item[0]),
          ticked: Boolean(ticked),
          toggled: on => set(on || undefined),
        }),
      empty: 'Nothing found',
    })
    this.#list.on('value', () => this.#markAll())
    this.#all.on('value', ticked => this.#tickShown(ticked))
    const section = new CollapsiblePanel()
    section.setSectionTitle(texts.list)
    section.setSectionHeaderCheckBox(this.#all)
    section.setSectionContent(this.#list)
    section.openSection()
    const ok = new MobileButton('OK')
    ok.on('click', () => {
      this.hidePopup()
      done(this.#list.entries().map(([[, record]]) => record))
    })
    const close = new MobileButton('Close')
    close.on('click', () => this.hidePopup())
    this.add(
      new Panel('search-popup-body').add(this.#search, section, new Panel('search-popup-buttons').add(ok, close)),
    )
  }

  fill(records: readonly R[], isTicked: (record: R) => boolean): void {
    this.#items = records.map((record, position) => [position, record])
    this.#list.showItems(
      this.#items,
      this.#items.filter(([, record]) => isTicked(record)).map(([position]) => [String(position), true]),
    )
    this.#markAll()
  }

  #textOf([, record]: [number, R]): string {
    return this.#texts.textOf(record) ?? ''
  }

  get #found(): [number, R][] {
    return filterRows(this.#items, this.#search.getFieldInput().value, item => this.#textOf(item))
  }

  /** What a search has left out keeps its ticks. */
  #tickShown(ticked: boolean): void {
    const entries = new Map(this.#list.typed)
    for (const [position] of this.#found)
      if (ticked) entries.set(String(position), true)
      else entries.delete(String(position))
    this.#list.typed = entries
  }

  #markAll(): void {
    const ticked = new Map(this.#list.typed)
    const found = this.#found
    this.#all.checked = found.length > 0 && found.every(([position]) => ticked.has(String(position)))
  }
}

export class BrandSearchPopup extends SearchPopup<Product> {
  constructor(done: (chosen: Product[]) => void) {
    const textOf = ({ productName }: Product) => productName
    super({ title: 'Search Brand Criteria', hint: 'Brand Name', list: 'Brand List', textOf }, done)
  }
}

export class SpecialitySearchPopup extends SearchPopup<SpecialityCoverageData> {
  constructor(done: (chosen: SpecialityCoverageData[]) => void) {
    const textOf = ({ speciality }: SpecialityCoverageData) => speciality
    super({ title: 'Speciality', hint: 'Speciality', list: 'Speciality List', textOf }, done)
  }
}
