import './party-card.css'
import { ContextMenu } from '../../toolkit/context-menu.ts'
import { picture } from '../../toolkit/icons.ts'
import { MobileImage } from '../../toolkit/image.ts'
import { Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { element, Widget, wrapping } from '../../toolkit/widget.ts'

/** The icons at the right, in this order. */
const icons = {
  menu: ['resources/images/threeDotIcon.png', 'More'],
  start: ['resources/images/startCallIcon.png', 'Start call'],
  delete: ['resources/images/delete.png', 'Delete'],
  draft: ['resources/images/draftCallIcon.png', 'Resume draft'],
  edit: ['resources/images/edit.png', 'Edit'],
} as const

type CardIcon = keyof typeof icons

type Tap<R> = (record: R, card: PartyCardPanel<R>) => void

/** What taps do. An icon without a tap isn't on the card; `delete` and `draft` wait until they are shown. */
export interface CardTaps<R> {
  details?: Tap<R>
  start?: Tap<R>
  delete?: Tap<R>
  draft?: Tap<R>
  edit?: Tap<R>
  /** On the label that `setCardAction` writes. */
  action?: Tap<R>
  /** What the three dots offer, by its text. */
  menu?: Record<string, Tap<R>>
}

/** How far the party's call has come: its colour and its mark. */
export type CardLook = '' | 'done' | 'missed' | 'notMet' | 'draft'

const marks = { done: 'Planned Event', missed: 'Planned Event', notMet: 'Not Met', draft: 'Draft' }

/** One party of a list: its name above further lines, its marks, and the icons that act on it. */
export class PartyCardPanel<R> extends Panel {
  readonly record: R
  readonly #taps: CardTaps<R>
  readonly #menu: [text: string, tap: Tap<R>][]
  readonly #details: HTMLElement
  readonly #lines = [element('span', 'partyDetailsPanel docname')]
  readonly #right = new Panel('card-tools')
  readonly #icons = new Map<CardIcon, MobileImage>()
  #mark: WidgetLabel | undefined

  constructor(record: R, taps: CardTaps<R> = {}) {
    super('party-card')
    this.record = record
    this.#taps = taps
    this.#menu = Object.entries(taps.menu ?? {})
    const { details } = taps
    this.#details = element(details ? 'button' : 'div', 'card-details', element('span', 'card-name', ...this.#lines))
    if (details) this.#details.addEventListener('click', () => details(record, this))
    this.el.append(this.#details)
    this.add(this.#right)
    if (this.#menu.length) this.showCardIcon('menu')
    if (taps.start) this.showCardIcon('start')
    if (taps.edit) this.showCardIcon('edit')
  }

  setCardPartyName(text: string | undefined): void {
    this.setCardLine(0, text)
  }

  /** The name with the kind of its call. */
  setCardSpeciality(name: string | undefined, callType: string | undefined): void {
    this.setCardLine(0, name)
    if (callType) this.#sign('call-type', callType)
  }

  setCardLocation(text: string | undefined): void {
    this.setCardLine(1, text)
  }

  setCardAddress(text: string | undefined): void {
    this.setCardLine(2, text)
  }

  setCardOrderValue(text: string): void {
    this.setCardLine(3, text)
  }

  setCardLineText(text: string): void {
    this.setCardLine(4, text)
  }

  setCardTotalText(text: string): void {
    this.setCardLine(5, text)
  }

  setCardFooterText(text: string): void {
    this.setCardLine(6, text)
  }

  /** Line 0 is the name; an empty line takes no room. */
  setCardLine(line: number, ...content: (Node | string | undefined)[]): void {
    while (this.#lines.length <= line) {
      const next = element('span', `partyDetailsPanel ${this.#lines.length === 1 ? 'docspeciality' : 'area'}`)
      this.#lines.push(next)
      this.#details.append(next)
    }
    this.#lines[line]?.replaceChildren(
      ...content.flatMap(part => (typeof part === 'string' ? wrapping(part) : (part ?? []))),
    )
  }

  /** The visits a month, with the joint-work icon for a call of several people. */
  setCardVisitCount(count: string, joint: boolean): void {
    const icon = joint ? [picture('resources/images/jccIcon.png')] : []
    this.#sign('jcc', ...icon, count).title = count ? 'Visits per month' : 'Joint call'
  }

  markCardJoint(): void {
    this.setCardVisitCount('', true)
  }

  markCardMvd(): void {
    this.#sign('mvd', picture('resources/images/mvd.png'))
  }

  /** Met as planned, or missed. */
  setCardPlannedEvent(text: string, met: boolean): void {
    this.setCardLook(met ? 'done' : 'missed', text)
  }

  markCardDraft(): void {
    this.setCardLook('draft')
  }

  setCardLook(look: CardLook, mark = look && marks[look]): void {
    this.el.dataset.look = look
    this.#mark ??= new WidgetLabel('', 'card-mark')
    this.#mark.text = mark
    this.#right.insert(this.#mark, 0)
    if (look === 'notMet') this.showCardIcon('menu', false)
    if (look === 'draft' && this.#taps.draft) this.showCardIcon('draft')
  }

  addCardMenuItem(text: string, tap: Tap<R>): void {
    this.#menu.push([text, tap])
    this.showCardIcon('menu')
  }

  showCardIcon(icon: CardIcon, visible = true): void {
    let button = this.#icons.get(icon)
    if (!button && visible) {
      const [path, label] = icons[icon]
      button = new MobileImage(path, label, () => {
        if (icon === 'menu') this.#openMenu()
        else this.#taps[icon]?.(this.record, this)
      })
      button.el.classList.add(`${icon}call`)
      this.#icons.set(icon, button)
      this.#right.add(button)
    }
    button?.show(visible)
  }

  /** A short text at the right that can be tapped, such as the call's date. */
  setCardAction(text: string): void {
    const action = new Widget(element('button', 'startcall card-action', text))
    action.on('click', () => this.#taps.action?.(this.record, this))
    this.#right.add(action)
  }

  /** Puts a small sign behind the name, one of each kind. */
  #sign(kind: string, ...content: (Node | string)[]): HTMLElement {
    const sign = element('span', kind, ...content)
    const name = this.#details.firstElementChild
    name?.querySelector(`.${kind}`)?.remove()
    name?.append(sign)
    return sign
  }

  #openMenu(): void {
    const menu = new ContextMenu()
    for (const [text, tap] of this.#menu) menu.addMenuItem(text, () => tap(this.record, this))
    this.own(menu.popup).el.classList.add('customerDetailsWidget')
    menu.showMenuAt(this.#icons.get('menu') ?? this)
  }
}

/** The card of an ordered item. */
export class PartyItemPanel<R> extends PartyCardPanel<R> {
  setItemQuantityText(text: string): void {
    this.setCardLine(1, text)
  }

  setItemValueText(text: string): void {
    this.setCardLine(2, text)
  }
}
