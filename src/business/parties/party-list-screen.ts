import './party-list-screen.css'
import type { FrameworkContext } from '../../framework/context.ts'
import type { BusinessData } from '../../framework/record.ts'
import { SearchBox } from '../../shell/widgets/search-box.ts'
import { filterRows } from '../../toolkit/filter-rows.ts'
import { PageContainer, type Tool } from '../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { type CardRules, PartyCardList } from './party-card-list.ts'

export interface PartyListOptions<R extends BusinessData> {
  pageId: string
  title: string
  record: new () => R
  /** Asks for the parties, and tells the user when that fails. */
  load: () => Promise<FrameworkContext>
  /** The answer's list. */
  list?: string
  /** What stands above the parties. */
  heading?: (count: number) => string
  empty: string
  /** A box above the list, in which parties are looked for by this text. */
  search?: { hint: string; text: (party: R) => string | undefined }
  card: CardRules<R>
  /** What the header offers once the answer is there. */
  tools?: (answer: FrameworkContext) => Tool[]
}

/** Parties of one kind as cards; read anew whenever the page comes into sight. */
export class PartyListScreen<R extends BusinessData> extends PageContainer {
  /** The latest answer. */
  protected answer: FrameworkContext | undefined
  protected parties: readonly R[] = []
  readonly #options: PartyListOptions<R>
  readonly #heading = new WidgetLabel('', 'party-heading')
  readonly #empty = new WidgetLabel('', 'empty-list')
  readonly #cards: PartyCardList<R>
  readonly #search: SearchBox | undefined
  #asked = 0

  constructor(options: PartyListOptions<R>) {
    super(options.pageId)
    this.#options = options
    this.#cards = new PartyCardList(options.card)
    this.head(options.title)
    this.#search = options.search && new SearchBox(() => this.#showFound(), options.search.hint)
    const above = this.#search ? [this.#search] : []
    this.setPageContent(new Panel('party-list').add(...above, this.#heading, this.#empty, this.#cards))
    this.reload()
  }

  override onShownAgain(): void {
    this.reload()
  }

  async reload(): Promise<void> {
    const { record, load, list = 'QUERY_DATA_LIST', heading, empty, tools } = this.#options
    const asked = ++this.#asked
    const answer = await load()
    if (asked !== this.#asked || !answer.ok) return
    this.answer = answer
    this.parties = answer.list(record, list)
    if (tools) this.showTools(tools(answer))
    const { length } = this.parties
    this.#heading.text = length ? (heading?.(length) ?? '') : ''
    this.#empty.text = length ? 'No match' : empty
    this.#showFound()
  }

  #showFound(): void {
    const { search } = this.#options
    const typed = this.#search?.getFieldInput().value ?? ''
    const found = filterRows(this.parties, typed, party => search?.text(party) ?? '')
    this.#empty.show(!found.length)
    this.#cards.show(found.length > 0)
    this.#cards.setRecordListItems(found)
  }
}
