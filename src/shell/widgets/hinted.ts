import './form.css'
import type { FieldContainer } from '../../toolkit/field.ts'

/** The hint moves up into the field when it is written over. */
export function hinted<F extends FieldContainer<never>>(field: F, hint: string): F {
  field.setFieldPlaceholder(hint)
  field.setFieldLabel(hint)
  field.el.dataset.label = 'inside'
  return field
}
