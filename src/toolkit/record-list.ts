import './record-list.css'
import { type AnyWidget, Panel } from './panel.ts'
import { element } from './widget.ts'

/** As many rows as a phone's window shows. */
const blockLength = 12

/** A scrolling box with one row per record. The caller's row is drawn when it comes near the window. */
export class RecordListPanel<R> extends Panel {
  readonly #row: (record: R) => AnyWidget
  readonly #records: R[] = []
  readonly #waiting = new Map<Element, R[]>()
  readonly #near = new IntersectionObserver(
    blocks => {
      this.#measure()
      for (const { isIntersecting, target } of blocks) if (isIntersecting) this.#draw(target as HTMLElement)
    },
    { rootMargin: '100%', scrollMargin: '100%' },
  )

  constructor(row: (record: R) => AnyWidget) {
    super('record-list')
    this.#row = row
  }

  setRecordListItems(records: readonly R[]): void {
    // The caller may hand back the very list it was given.
    const all = [...records]
    this.clear()
    const blocks = []
    for (let at = 0; at < all.length; at += blockLength) {
      const rows = all.slice(at, at + blockLength)
      const block = element('div')
      block.style.setProperty('--rows', String(rows.length))
      this.#records.push(...rows)
      this.#waiting.set(block, rows)
      this.#near.observe(block)
      blocks.push(block)
    }
    this.el.append(...blocks)
    if (blocks[0]) this.#draw(blocks[0])
  }

  addRecordListItem(record: R): void {
    this.#records.push(record)
    this.add(this.#row(record))
  }

  getRecordListItems(): R[] {
    return this.#records
  }

  override clear(): void {
    super.clear()
    this.#near.disconnect()
    this.#waiting.clear()
    this.#records.length = 0
    this.el.replaceChildren()
  }

  /** The first rows tell how much room the others will need. */
  #measure(): void {
    const { style, firstElementChild } = this.el
    if (style.getPropertyValue('--row-height') || !firstElementChild?.clientHeight) return
    style.setProperty('--row-height', `${firstElementChild.clientHeight / firstElementChild.childElementCount}px`)
  }

  #draw(block: HTMLElement): void {
    const rows = this.#waiting.get(block) ?? []
    this.#waiting.delete(block)
    this.#near.unobserve(block)
    for (const record of rows) this.addInto(block, this.#row(record))
  }
}
