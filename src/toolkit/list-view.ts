import './list-view.css'
import { RowBlocks } from './row-blocks.ts'
import { element, Widget } from './widget.ts'

export type SelectionType = 'SINGLE' | 'MULTIPLE'

interface ListViewOptions<R> {
  text: (row: R) => string
  /** What stands beside the text. */
  more?: ((row: R) => Node | undefined) | undefined
  /** Gives every row a check box, ticked where this says so. */
  ticked?: ((row: R) => boolean) | undefined
  rowClass?: string
  selectedClass?: string
}

const page = 10

/** A list to choose from, quick with thousands of rows. `ListRowChosenEvent` tells the index of a row that is chosen. */
export class ListView<R> extends Widget {
  rowIdPrefix = 'listView-Row'
  readonly #options: ListViewOptions<R>
  readonly #blocks = new RowBlocks(this.el, (index, block) => block.append(this.#draw(index)))
  #rows: readonly R[] = []
  /** The index of the highlighted row, -1 for none. */
  #highlighted = -1

  constructor(options: ListViewOptions<R>) {
    super(element('div', 'list-view'))
    this.#options = options
    this.el.tabIndex = 0
    this.el.role = 'listbox'
    if (options.ticked) this.el.ariaMultiSelectable = 'true'
    this.react('click', event => {
      const row = (event.target as Element).closest('[role=option]')
      if (row) this.#choose(Number(row.ariaPosInSet) - 1)
    })
    this.react('keydown', event => {
      // As in the browser's own lists: leaving takes the row along, but doesn't change a tick.
      if (event.key === 'Tab' && !options.ticked) this.#choose(this.#highlighted)
      else this.handleKey(event, event.key === 'Enter' || event.key === ' ')
    })
  }

  get rows(): readonly R[] {
    return this.#rows
  }

  setListRows(rows: readonly R[]): void {
    this.#rows = rows
    this.#highlighted = -1
    this.el.removeAttribute('aria-activedescendant')
    this.#blocks.show(rows.length)
  }

  /** Highlights a row and brings it into sight; -1 highlights none. */
  moveListSelection(index: number, takeFocus = false): void {
    const far = Math.abs(index - this.#highlighted) > page
    this.#mark(false)
    this.#highlighted = Math.min(index, this.#rows.length - 1)
    const row = this.#mark(true)
    this.el.setAttribute('aria-activedescendant', row?.id ?? '')
    row?.scrollIntoView({ block: far ? 'center' : 'nearest' })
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
    else if (!event.repeat) this.#choose(at)
    event.preventDefault()
  }

  #choose(index: number): void {
    const row = this.#rows[index]
    if (row === undefined) return
    this.moveListSelection(index)
    this.fire('ListRowChosenEvent', index)
    if (this.#options.ticked && this.#rows[index] === row) this.#tick(index, this.#blocks.row(index) as HTMLElement)
  }

  #mark(selected: boolean): HTMLElement | undefined {
    const el = this.#blocks.row(this.#highlighted)
    el?.classList.toggle(this.#options.selectedClass ?? 'movra_vko_listView_selecteditem', selected)
    if (el && !this.#options.ticked) el.ariaSelected = String(selected)
    return el
  }

  #tick(index: number, el: HTMLElement): void {
    const ticked = this.#options.ticked?.(this.#rows[index] as R) ?? false
    ;(el.firstChild as HTMLInputElement).checked = ticked
    el.ariaSelected = String(ticked)
  }

  #draw(index: number): HTMLElement {
    const { text, more, ticked, rowClass = 'movra_vko_listView' } = this.#options
    const content = text(this.#rows[index] as R)
    const el = element('div', rowClass, element('div', '', content), more?.(this.#rows[index] as R) ?? '')
    el.role = 'option'
    el.id = `${this.rowIdPrefix}-${index}`
    el.title = content
    el.ariaPosInSet = String(index + 1)
    el.ariaSetSize = String(this.#rows.length)
    if (ticked) {
      const box = element('input')
      box.type = 'checkbox'
      box.id = `_checkBox_${index}`
      box.inert = true
      el.prepend(box)
      this.#tick(index, el)
    }
    return el
  }
}
