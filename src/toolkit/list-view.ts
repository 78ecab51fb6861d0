import './list-view.css'
import { element, Widget } from './widget.ts'

export type SelectionType = 'SINGLE' | 'MULTIPLE'

export interface ListViewOptions<R> {
  /** The row's text. */
  text: (row: R) => string
  /** Gives every row a check box, ticked where this says so. */
  ticked?: (row: R) => boolean
  rowClass?: string
  selectedClass?: string
}

const page = 10

/** A list to choose from, quick with thousands of rows. `ListRowChosenEvent` tells the index of a row that is chosen. */
export class ListView<R> extends Widget {
  rowIdPrefix = 'listView-Row'
  #rows: readonly R[] = []
  #highlighted = -1
  readonly #options: ListViewOptions<R>

  constructor(options: ListViewOptions<R>) {
    super(element('div', 'list-view'))
    this.#options = options
    this.el.tabIndex = 0
    this.el.role = 'listbox'
    if (options.ticked) this.el.ariaMultiSelectable = 'true'
    this.react('click', event => {
      const row = (event.target as Element).closest('[role=option]')
      if (row) this.#choose([...this.el.children].indexOf(row))
    })
    this.react('keydown', event => {
      // As in the browser's own lists: leaving takes the row along, but doesn't change a tick.
      if (event.key === 'Tab' && !options.ticked && this.#highlighted >= 0) this.#choose(this.#highlighted)
      else this.handleKey(event, event.key === 'Enter' || event.key === ' ')
    })
  }

  get rows(): readonly R[] {
    return this.#rows
  }

  /** The index of the highlighted row, -1 for none. */
  get highlighted(): number {
    return this.#highlighted
  }

  setListRows(rows: readonly R[]): void {
    this.#rows = rows
    this.#highlighted = -1
    this.el.removeAttribute('aria-activedescendant')
    const all = document.createDocumentFragment()
    for (const [index, row] of rows.entries()) all.append(this.#draw(row, index))
    this.el.replaceChildren(all)
  }

  /** Highlights a row and brings it into sight; -1 highlights none. */
  moveListSelection(index: number, takeFocus = false): void {
    this.#mark(false)
    this.#highlighted = Math.min(index, this.#rows.length - 1)
    this.#mark(true)
    const row = this.el.children[this.#highlighted]
    this.el.setAttribute('aria-activedescendant', row?.id ?? '')
    row?.scrollIntoView({ block: 'nearest' })
    if (takeFocus) this.el.focus({ preventScroll: true })
  }

  /** Moves or chooses by a key that was pressed here or in the list's field. */
  handleKey(event: KeyboardEvent, chooses = event.key === 'Enter'): void {
    const at = this.#highlighted
    const last = this.#rows.length - 1
    const target: Record<string, number> = {
      ArrowDown: at + 1,
      ArrowUp: at - 1,
      PageDown: at + page,
      PageUp: at - page,
      Home: 0,
      End: last,
    }
    const to = target[event.key]
    if (to !== undefined) this.moveListSelection(Math.max(0, Math.min(to, last)))
    else if (!chooses) return
    else if (at >= 0 && !event.repeat) this.#choose(at)
    event.preventDefault()
  }

  #choose(index: number): void {
    this.moveListSelection(index)
    this.fire('ListRowChosenEvent', index)
    const box = this.el.children[index]?.querySelector('input')
    if (box) this.#tick(index, box)
  }
  #mark(selected: boolean): void {
    const row = this.el.children[this.#highlighted]
    row?.classList.toggle(this.#options.selectedClass ?? 'movra_vko_listView_selecteditem', selected)
    if (row && !this.#options.ticked) row.ariaSelected = String(selected)
  }

  #tick(index: number, box: HTMLInputElement): void {
    const ticked = this.#options.ticked?.(this.#rows[index] as R) ?? false
    box.checked = ticked
    ;(box.parentElement as HTMLElement).ariaSelected = String(ticked)
  }

  #draw(row: R, index: number): HTMLElement {
    const { text, ticked, rowClass = 'movra_vko_listView' } = this.#options
    const el = element('div', rowClass)
    el.role = 'option'
    el.id = `${this.rowIdPrefix}-${index}`
    el.title = text(row)
    if (ticked) {
      const box = element('input')
      box.type = 'checkbox'
      box.id = `_checkBox_${index}`
      box.tabIndex = -1
      box.ariaHidden = 'true'
      el.append(box)
      this.#tick(index, box)
    }
    el.append(text(row))
    return el
  }
}
