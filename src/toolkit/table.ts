import { type AnyWidget, Panel } from './panel.ts'
import { element } from './widget.ts'

/** A table whose cells are addressed by row and column and made on demand. */
export class TableWidget extends Panel {
  readonly #body = element('tbody')

  constructor(className = '') {
    super(`table-widget ${className}`.trim(), element('table'))
    this.el.append(this.#body)
  }

  get rowCount(): number {
    return this.#body.rows.length
  }

  /** The cell's element, for its style. */
  cell(row: number, column: number): HTMLTableCellElement {
    while (this.rowCount <= row) this.#body.insertRow()
    const line = this.#body.rows[row] as HTMLTableRowElement
    while (line.cells.length <= column) line.insertCell()
    return line.cells[column] as HTMLTableCellElement
  }

  /** Puts the widget into the cell, in place of what it held. */
  setCell(row: number, column: number, widget: AnyWidget): void {
    this.showInto(this.cell(row, column), widget)
  }

  /** Removes all rows. */
  override clear(): void {
    super.clear()
    this.#body.replaceChildren()
  }
}
