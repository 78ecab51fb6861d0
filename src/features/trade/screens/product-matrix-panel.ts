import type { ProductPriceMapExt } from '../../../records/prices.ts'
import { MobileIntegerField } from '../../../toolkit/integer-field.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { TableWidget } from '../../../toolkit/table.ts'
import { ProductLine } from './product-line.ts'
import { type TradeOrder, type TradeProduct, titleOf } from './trade-order.ts'

/** What a product comes in: its colours and sizes in their order, and where the two meet. */
export interface Variants {
  colors: readonly string[]
  sizes: readonly string[]
  rows: readonly ProductPriceMapExt[]
}

/** All colours and sizes of a product in one grid. Its offers count them together. */
export class ProductMatrixPanel extends ProductLine {
  readonly #cells: MobileIntegerField[] = []

  constructor(order: TradeOrder, product: TradeProduct, { colors, sizes, rows }: Variants) {
    product.together = true
    const captions = ['Total Cost', 'Total tax']
    super({ order, product, rows, name: rows[0]?.productName ?? '', captions, hasPrices: true, hasOwnOffers: false })
    this.el.classList.add('product-matrix')
    const table = new TableWidget()
    for (const [column, size] of sizes.entries()) table.cell(0, column + 1).textContent = size
    for (const [line, color] of colors.entries()) {
      table.cell(line + 1, 0).textContent = color
      for (const [column, size] of sizes.entries()) {
        const row = rows.find(one => one.color === color && one.size === size)
        table.setCell(line + 1, column + 1, this.#cell(product, row))
      }
    }
    this.insert(new Panel('matrix-cells').add(table), 0)
    this.quantity.setFieldPlaceholder('Total Quantity')
    this.quantity.setFieldReadOnly(true)
    this.refresh()
  }

  protected override clearQuantities(): void {
    super.clearQuantities()
    for (const cell of this.#cells) cell.setTextFieldValue(null)
  }

  protected override refresh(): void {
    super.refresh()
    this.quantity.setTextFieldValue(this.ordered ? String(this.ordered) : null)
  }

  /** Disabled where the product doesn't come in the colour and size. */
  #cell(product: TradeProduct, row: ProductPriceMapExt | undefined): MobileIntegerField {
    const cell = new MobileIntegerField()
    const input = cell.getFieldInput()
    input.setAttribute('min', '0')
    cell.setFieldEnabled(!!row)
    if (!row) return cell
    input.ariaLabel = `Quantity ${titleOf(row)}`
    const known = product.line(row).quantity
    cell.setTextFieldValue(known ? String(known) : null)
    cell.on('input', () => product.order(row, cell.getValue() ?? 0))
    this.#cells.push(cell)
    return cell
  }
}
