import './record-list.css'
import { type AnyWidget, Panel } from './panel.ts'

/** A scrolling box with one row per record, drawn by the caller. */
export class RecordListPanel<R> extends Panel {
  readonly #row: (record: R) => AnyWidget
  readonly #records: R[] = []

  constructor(row: (record: R) => AnyWidget) {
    super('record-list')
    this.#row = row
  }

  setRecordListItems(records: readonly R[]): void {
    // The caller may hand back the very list it was given.
    const all = [...records]
    this.clear()
    this.#records.length = 0
    for (const record of all) this.addRecordListItem(record)
  }

  addRecordListItem(record: R): void {
    this.#records.push(record)
    this.add(this.#row(record))
  }

  getRecordListItems(): R[] {
    return this.#records
  }
}
