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

/** The same for calendar-like grids. */
export class FlexTableWidget extends TableWidget {}

/** A table of fixed size that is filled cell by cell, row after row. */
export class GridPanel extends TableWidget {
  readonly #columns: number
  #row = 0
  #column = 0

  constructor(columns: number, rows: number, className = '') {
    super(className)
    this.#columns = columns
    this.el.setAttribute('cellspacing', '2')
    for (let row = 0; row < rows; row++) this.cell(row, columns - 1)
  }

  get currentRow(): number {
    return this.#row
  }

  get currentColumn(): number {
    return this.#column
  }

  addGridCell(widget: AnyWidget): void {
    this.setGridCell(widget, this.#row, this.#column)
    this.nextGridCell()
  }

  setGridCell(widget: AnyWidget, row: number, column: number): void {
    this.setCell(row, column, widget)
  }

  nextGridCell(): void {
    this.#column = (this.#column + 1) % this.#columns
    if (!this.#column) this.#row++
  }
}
