import './record-list.css'
import { type AnyWidget, Panel } from './panel.ts'
import { RowBlocks } from './row-blocks.ts'

/** A box with one row per record, drawn by the caller when it comes near sight. */
export class RecordListPanel<R> extends Panel {
  readonly #row: (record: R) => AnyWidget
  readonly #records: R[] = []
  #shown: readonly R[] = []
  readonly #blocks = new RowBlocks(
    this.el,
    (index, block) => this.addInto(block, this.#row(this.#shown[index] as R)),
    null,
  )

  constructor(row: (record: R) => AnyWidget) {
    super('record-list')
    this.#row = row
  }

  setRecordListItems(records: readonly R[]): void {
    // The caller may hand back the very list it was given, or empty it later.
    const shown = [...records]
    this.clear()
    for (const record of shown) this.#records.push(record)
    this.#shown = shown
    this.#blocks.show(shown.length)
  }

  addRecordListItem(record: R): void {
    this.#records.push(record)
    this.add(this.#row(record))
  }

  getRecordListItems(): R[] {
    return this.#records
  }

  /** Brings a record's row to the top of what is in sight. */
  revealRecord(record: R): void {
    this.#blocks.row(this.#shown.indexOf(record))?.scrollIntoView({ block: 'start' })
  }

  override clear(): void {
    super.clear()
    this.#records.length = 0
    this.#blocks.show(0)
  }
}
