import { Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { RecordListPanel } from '../../toolkit/record-list.ts'
import { type CardLook, type CardTaps, PartyCardPanel } from './party-card.ts'

/** How a list shows its parties. */
export interface CardRules<R> {
  look?: (record: R) => CardLook
  /** The card's lines, the first in bold. */
  lines: (record: R) => (string | undefined)[]
  taps?: CardTaps<R> | ((record: R) => CardTaps<R>)
  /** What else the list puts on a card. */
  more?: (card: PartyCardPanel<R>, record: R) => void
}

/** Party cards in one list, drawn as they come near the window. */
export class PartyCardList<R> extends RecordListPanel<R> {
  readonly #rules: CardRules<R>

  constructor(rules: CardRules<R>) {
    super(record => {
      const card = new PartyCardPanel(record, typeof rules.taps === 'function' ? rules.taps(record) : rules.taps)
      for (const [line, text] of rules.lines(record).entries()) card.setCardLine(line, text)
      const look = rules.look?.(record)
      if (look) card.setCardLook(look)
      rules.more?.(card, record)
      return card
    })
    this.#rules = rules
    this.el.classList.add('party-card-list')
  }

  /** How many of the list's parties have this look; those without one are pending. */
  countCards(look: CardLook): number {
    return this.getRecordListItems().filter(record => (this.#rules.look?.(record) ?? '') === look).length
  }

  /** "Status - Pending: 3 Draft: 1 Not Met: 0" */
  statusLine(): Panel {
    const line = new Panel('status-line').add(new WidgetLabel('Status - '))
    for (const [text, look] of [
      ['Pending: ', ''],
      ['Draft: ', 'draft'],
      ['Not Met: ', 'notMet'],
    ] as const) {
      const label = new WidgetLabel(text + this.countCards(look))
      label.el.dataset.look = look
      line.add(label)
    }
    return line
  }
}
