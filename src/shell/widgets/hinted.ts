import './form.css'
import type { FieldContainer } from '../../toolkit/field.ts'

const wordsOf = (text: string): string => text.replace(/[\s*:.]+$/, '').toLowerCase()

/** Whether a label and a hint differ by more than their ends. */
export const differ = (label: string, hint: string): boolean => wordsOf(label) !== wordsOf(hint)

/** The hint moves up into the field when it is written over. A label that says something else stands there from the start. */
export function hinted<F extends FieldContainer<never>>(field: F, hint: string, label = hint): F {
  field.setFieldPlaceholder(hint)
  field.setFieldLabel(label)
  field.el.dataset.label = 'inside'
  field.el.classList.toggle('labelled', differ(label, hint))
  return field
}
