import './wholesalers.css'
import { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { request } from '../../../shell/request.ts'
import { type CardRules, PartyCardList } from '../../../shell/widgets/party-card-list.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'

export interface PartyListOptions {
  pageId: string
  title: string
  module: string
  service: string
  /** Before the number of parties. */
  total: string
  empty: string
  card: CardRules<WholesellerMasterExt>
}

/** The registered parties of one kind; read anew whenever the page comes into sight. */
export class PartyListScreen extends PageContainer {
  readonly #options: PartyListOptions
  readonly #total = new WidgetLabel('', 'party-total')
  readonly #cards: PartyCardList<WholesellerMasterExt>
  #asked = 0

  constructor(options: PartyListOptions) {
    super(options.pageId)
    this.#options = options
    this.#cards = new PartyCardList(options.card)
    this.head(options.title)
    this.setPageContent(new Panel('registered-parties').add(this.#total, this.#cards))
    this.#load()
  }

  override onShownAgain(): void {
    this.#load()
  }

  async #load(): Promise<void> {
    const { module, service, total, empty } = this.#options
    const asked = ++this.#asked
    const answer = await request(module, service)
    if (!answer.ok || asked !== this.#asked) return
    const parties = answer.list(WholesellerMasterExt, 'QUERY_DATA_LIST')
    this.#total.text = parties.length ? `${total}${parties.length}` : empty
    this.#total.el.classList.toggle('none', !parties.length)
    this.#cards.setRecordListItems(parties)
  }
}
