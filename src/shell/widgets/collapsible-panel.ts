import './collapsible-panel.css'
import { picture } from '../../toolkit/icons.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { element, wrapping } from '../../toolkit/widget.ts'

/** A section whose header opens and closes its body. It starts closed. */
export class CollapsiblePanel extends Panel {
  /** Beside the title, hidden while empty. */
  readonly countLabel = new WidgetLabel('', 'count-label')
  readonly secondCountLabel = new WidgetLabel('', 'count-label')
  protected readonly header = new Panel('collapsible-header')
  protected readonly body = new Panel('collapsible-body')
  readonly #toggle = element('button', 'collapsible-title')
  readonly #scheme = new WidgetLabel()
  #content: (() => AnyWidget) | undefined

  constructor() {
    super('collapsible-panel')
    this.#scheme.el.id = 'SCHEME'
    this.#toggle.addEventListener('click', () => this.setSectionOpen(!this.opened))
    this.header.el.append(this.#toggle)
    this.header.add(this.countLabel, this.#scheme, this.secondCountLabel)
    this.header.el.append(element('span', 'collapsible-icon'))
    this.add(this.header, this.body)
    this.#mark(false)
  }

  get opened(): boolean {
    return this.body.visible
  }

  setSectionTitle(text: string): void {
    this.#toggle.replaceChildren(...wrapping(text))
  }

  setSectionTitleAndColor(text: string, color: string): void {
    this.setSectionTitle(text)
    this.setSectionHeaderColor(color)
  }

  /** A strong colour; the title turns white on it. */
  setSectionHeaderColor(color: string): void {
    this.header.el.style.background = color
    this.header.el.classList.add('coloured')
  }

  /** Adds to the body. A function makes its widget when the section opens for the first time. */
  setSectionContent(content: AnyWidget | (() => AnyWidget)): void {
    if (typeof content !== 'function') this.body.add(content)
    else if (this.opened) this.body.add(content())
    else this.#content = content
  }

  setSectionBody(body: AnyWidget): void {
    this.body.showOnly(body)
  }

  /** Stands below the header whether the section is open or not. */
  setSectionSummaryWidget(widget: AnyWidget): void {
    this.insert(widget, 1)
  }

  /** A widget at the right of the title; a tap on it leaves the section as it is. */
  setSectionHeaderWidget(widget: AnyWidget): void {
    this.header.insert(widget, 0)
  }

  setSectionHeaderCheckBox(checkBox: AnyWidget): void {
    this.setSectionHeaderWidget(checkBox)
  }

  setSectionSchemeText(text: string): void {
    this.#scheme.text = text
  }

  /** All opening and closing comes here. */
  setSectionOpen(open: boolean): void {
    if (open && this.#content) {
      const make = this.#content
      this.#content = undefined
      this.body.add(make())
    }
    this.#mark(open)
  }

  openSection(): void {
    this.setSectionOpen(true)
  }

  #mark(open: boolean): void {
    this.body.show(open)
    this.#toggle.ariaExpanded = String(open)
    const icon = picture(`resources/images/precallhistory/collapsible${open ? 'Close' : 'Open'}.png`)
    this.header.el.lastElementChild?.replaceChildren(icon)
  }
}

export function section(title: string, content: AnyWidget | (() => AnyWidget), open = false): CollapsiblePanel {
  const panel = new CollapsiblePanel()
  panel.setSectionTitle(title)
  panel.setSectionContent(content)
  panel.setSectionOpen(open)
  return panel
}

/** One that starts open. */
export const openedSection = (title: string, content: AnyWidget): CollapsiblePanel => section(title, content, true)
