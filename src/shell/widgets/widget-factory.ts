import type { BusinessData } from '../../framework/record.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { MobileCheckBox } from '../../toolkit/check-box.ts'
import { MobileComboField } from '../../toolkit/combo-field.ts'
import { MobileDateField } from '../../toolkit/date-field.ts'
import { FormImage } from '../../toolkit/image.ts'
import { MobileIntegerField } from '../../toolkit/integer-field.ts'
import { MobileLabel } from '../../toolkit/label.ts'
import type { AnyWidget } from '../../toolkit/panel.ts'
import { RadioButton } from '../../toolkit/radio-button.ts'
import { MobileTextArea } from '../../toolkit/text-area.ts'
import { MobileTextField } from '../../toolkit/text-field.ts'

/** The widgets that screens need most, each in one call. */

export const newStyledButton = (text: string): MobileButton => new MobileButton(text)
export const newStyledCheckBox = (label = ''): MobileCheckBox => new MobileCheckBox(label)
export const newRadioOption = (group: string, label: string): RadioButton => new RadioButton(group, label)
export const newTextLabel = (text = ''): MobileLabel => new MobileLabel(text)

function withPlaceholder<F extends { setFieldPlaceholder(text: string): void }>(field: F, placeholder: string): F {
  if (placeholder) field.setFieldPlaceholder(placeholder)
  return field
}

export const newTextBox = (placeholder = ''): MobileTextField => withPlaceholder(new MobileTextField(), placeholder)
export const newTextArea = (placeholder = ''): MobileTextArea => withPlaceholder(new MobileTextArea(), placeholder)
export const newNumberBox = (placeholder = ''): MobileIntegerField =>
  withPlaceholder(new MobileIntegerField(), placeholder)
export const newDateBox = (placeholder = ''): MobileDateField => withPlaceholder(new MobileDateField(), placeholder)
export const newListField = <R extends BusinessData>(displayKey: string, placeholder = ''): MobileComboField<R> =>
  withPlaceholder(new MobileComboField<R>(displayKey), placeholder)

export function newValueLabel(text = ''): MobileLabel {
  const label = new MobileLabel(text)
  styleValueText(label)
  return label
}

export function newIconImage(path: string, width: string, height: string): FormImage {
  const image = new FormImage(path)
  Object.assign((image.el.firstElementChild as SVGElement | HTMLElement).style, { width, height })
  return image
}

export function styleValueText(label: AnyWidget): void {
  label.el.style.fontWeight = '600'
}

export function setLabelWidth(label: AnyWidget, width: string): void {
  Object.assign(label.el.style, { display: 'inline-block', width })
}

/** Names come from many hands: without stray blanks. */
export const formatDisplayName = (name = ''): string => name.trim().replace(/\s+/g, ' ')
