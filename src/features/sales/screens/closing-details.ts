import './closing-details.css'
import { Decimal } from '../../../framework/decimal.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import type { SecondarySales } from '../../../records/secondary-sales.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileIntegerField } from '../../../toolkit/integer-field.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { element, wrapping } from '../../../toolkit/widget.ts'
import type { StatementSettings } from '../statement-rules.ts'
import {
  countAvailable,
  recalculateFromClosing,
  recalculateFromSales,
  recalculateFromSalesAndReturn,
} from '../stock-movement.ts'

/** What the user has typed for a product. */
export interface TypedQuantities {
  closingQuantity?: number | undefined
  salesQuantity?: number | undefined
  receipts?: number | undefined
}
type QuantityKey = keyof TypedQuantities

export interface GridRules extends StatementSettings {
  /** The stockist supplies others. */
  branches: boolean
  entersReceipts: boolean
  totals: boolean
}

const columns = {
  productName: ['Product'],
  price: ['Price'],
  openingQuantity: ['Opening'],
  primaryReceiptsQty: ['Primary Receipts(Qty)', 'branches'],
  extraValueA: ['Stck Delivery', 'branches'],
  receipts: ['Receipts(Qty)'],
  freeQty: ['Free Qty', 'free'],
  actualAvailableQty: ['Actual Available Qty'],
  receiptsValue: ['Receipts Value', 'values'],
  closingQuantity: ['Closing(Qty)'],
  closingValue: ['Closing Value', 'values'],
  salesQuantity: ['SecondarySales (Qty)'],
  salesValue: ['SecondarySalesValue', 'values'],
  extraQtyA: ['Transit(Qty)'],
  extraValueB: ['Transit Value', 'values'],
  returnQuantity: ['Return(Qty)', 'returns'],
  returnValue: ['Return Value', 'values'],
} as const satisfies Partial<Record<keyof SecondarySales, readonly [title: string, needs?: keyof GridRules]>>
type Column = keyof typeof columns

/** The columns that the server names, in its order, as far as the firm shows them. */
function columnsOf(list: readonly ListValue[], rules: GridRules): Column[] {
  return list.flatMap(({ dataType }) =>
    (Object.keys(columns) as Column[]).filter(key => {
      const needs = columns[key][1]
      return is(key, dataType) && (!needs || rules[needs])
    }),
  )
}

/** One product's stock movement; it follows what is typed key by key. */
export class SecondarySalesProductRow extends Panel {
  readonly line: SecondarySales
  readonly typed: TypedQuantities
  readonly #rules: GridRules
  readonly #cells = new Map<Column, HTMLElement>()
  readonly #fields = new Map<QuantityKey, MobileIntegerField>()

  constructor(line: SecondarySales, shown: readonly Column[], rules: GridRules, typed: TypedQuantities) {
    super('', element('tr'))
    this.line = line
    this.typed = typed
    this.#rules = rules
    for (const column of shown) {
      const cell = element(column === 'productName' ? 'th' : 'td')
      this.el.append(cell)
      const isTyped = column === rules.entered ? rules.editable : column === 'receipts' && rules.entersReceipts
      if (isTyped) this.#addField(cell, column as QuantityKey)
      else this.#cells.set(column, cell)
    }
    for (const key of this.#fields.keys()) {
      if (typed[key] !== undefined) this.#calculate(key, typed[key])
      this.#fill(key)
    }
    this.#draw()
  }

  #addField(cell: HTMLElement, key: QuantityKey): void {
    const field = new MobileIntegerField()
    if (key === this.#rules.entered) {
      cell.className = 'typed'
      // The mark says enough, and outlasts the field's own checks.
      field.addFieldValidator(() => (this.#isBelow ? [''] : []))
    }
    field.getFieldInput().ariaLabel = `${columns[key][0]} ${this.line.productName}`
    const change = (): void => {
      this.#calculate(key, field.getIntegerFieldValue() ?? undefined)
      this.#draw()
      this.fire('value', undefined)
    }
    field.on('input', change)
    field.on('value', typed => {
      if ((typed ?? 0) < 0 && key !== 'receipts')
        showToast(`${key === 'salesQuantity' ? 'Sales' : 'Closing'} Qty should not be negative.`, 3000)
      change()
      this.#fill(key)
    })
    this.#fields.set(key, field)
    this.addInto(cell, field)
  }

  #calculate(key: QuantityKey, typed: number | undefined): void {
    const { line } = this
    const { entered, entersReceipts, returns } = this.#rules
    if (key === 'receipts') {
      line.receipts = typed === undefined ? undefined : Math.max(typed, 0)
      line.receiptsValue = line.receipts === undefined ? undefined : line.price?.times(line.receipts)
      this.typed.receipts = line.receipts
    } else line[key] = typed
    // What has come in says nothing about the sales of a product whose stock nobody has counted yet.
    if (key === 'receipts' && line[entered] === undefined) return void countAvailable(line, entered)
    if (entered === 'closingQuantity') recalculateFromClosing(line, entersReceipts)
    else if (returns) recalculateFromSalesAndReturn(line, entersReceipts)
    else recalculateFromSales(line, entersReceipts)
    if (key !== 'receipts') this.typed[key] = line[key]
  }

  #fill(key: QuantityKey): void {
    const quantity = this.line[key]
    this.#fields.get(key)?.setTextFieldValue(quantity === undefined ? null : String(quantity))
  }

  #draw(): void {
    for (const [column, cell] of this.#cells) cell.textContent = String(this.line[column] ?? '')
    this.#fields.get(this.#rules.entered)?.setFieldWrong(this.#isBelow)
  }

  /** Whether the user has entered more than there was: most likely a slip. */
  get #isBelow(): boolean {
    const { salesQuantity = 0, closingQuantity = 0 } = this.line
    return salesQuantity < 0 || closingQuantity < 0
  }
}

/** The stock movement of a month, one line a product. Tells when something was typed. */
export class ClosingDetailsGrid extends Panel {
  readonly #rows: SecondarySalesProductRow[]
  readonly #totals = new Map<Column, HTMLElement>()

  constructor(
    lines: readonly SecondarySales[],
    list: readonly ListValue[],
    rules: GridRules,
    typed: Record<string, TypedQuantities> = {},
  ) {
    super('closing-grid')
    const shown = columnsOf(list, rules)
    const heads = shown.map(key =>
      element(
        'th',
        key === rules.entered && rules.editable ? 'typed' : '',
        element('small', '', ...wrapping(columns[key][0])),
      ),
    )
    const body = element('tbody')
    const table = element('table', '', element('thead', '', element('tr', '', ...heads)), body)
    this.el.append(table)
    this.#rows = (shown.length ? lines : []).map(line => {
      const row = new SecondarySalesProductRow(line, shown, rules, { ...typed[line.productCode ?? ''] })
      row.on('value', () => {
        this.#sum()
        this.fire('value', undefined)
      })
      this.addInto(body, row)
      return row
    })
    if (!rules.totals || !this.#rows.length) return
    const cells = shown.map(key => {
      const cell = element(key === 'productName' ? 'th' : 'td', key === rules.entered ? 'typed' : '')
      if (key === 'productName') cell.textContent = 'TOTAL'
      else if (key !== 'price') this.#totals.set(key, cell)
      return cell
    })
    table.append(element('tfoot', '', element('tr', '', ...cells)))
    this.#sum()
  }

  get lines(): SecondarySales[] {
    return this.#rows.map(({ line }) => line)
  }

  /** By product code. */
  get typed(): Record<string, TypedQuantities> {
    return Object.fromEntries(this.#rows.map(({ line, typed }) => [line.productCode, typed]))
  }

  #sum(): void {
    for (const [column, cell] of this.#totals) {
      const values = this.#rows.map(({ line }) => line[column] as Decimal | number | undefined)
      cell.textContent = String(Decimal.sum(values))
    }
  }
}
