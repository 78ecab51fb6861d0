import './quantity-row.css'
import { MobileIntegerField } from '../../toolkit/integer-field.ts'
import type { AnyWidget } from '../../toolkit/panel.ts'
import { FourCellRowPanel, rowTexts } from './rows.ts'

interface Quantity {
  /** Element id of the field: a record's code. */
  id?: string | undefined
  value: number | undefined
  placeholder?: string
  enabled?: boolean
  /** How many there are; more are marked. */
  available?: number | undefined
  /** Less than nothing can be typed, and is told when the page is saved. */
  signed?: boolean
  entered?: (quantity?: number) => void
}

/** A number of pieces, typed with the phone's digits. */
export function quantityField({
  id = '',
  value,
  placeholder = 'Qty',
  enabled = true,
  available,
  signed,
  entered,
}: Quantity) {
  const field = new MobileIntegerField()
  field.el.classList.add('quantity')
  field.setFieldInputId(id)
  if (!signed) field.getFieldInput().setAttribute('min', '0')
  field.setFieldPlaceholder(placeholder)
  field.setTextFieldValue(value === undefined ? null : String(value))
  if (available !== undefined)
    field.addFieldValidator(typed => ((typed ?? 0) > available ? [`Available Qty : ${available}`] : []))
  if (!enabled) field.setFieldEnabled(false)
  field.on('input', () => entered?.(field.getIntegerFieldValue() ?? undefined))
  return field
}

/** A product and how much of it. A tap anywhere on the row brings up the digits. */
export class ProductQuantityRow<R = unknown> extends FourCellRowPanel<R> {
  readonly field: MobileIntegerField

  constructor(content: AnyWidget | string, quantity: Quantity) {
    super('label')
    this.field = quantityField(quantity)
    this.setRowMiddleContent(typeof content === 'string' ? rowTexts(content) : content)
    this.setRowTrailingContent(this.field)
  }
}
