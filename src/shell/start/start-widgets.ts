import './start.css'
import { MobileButton } from '../../toolkit/button.ts'
import { keepAsTyped } from '../../toolkit/field.ts'
import { pictureUrl } from '../../toolkit/icons.ts'
import { FormImage } from '../../toolkit/image.ts'
import type { PageContainer } from '../../toolkit/page.ts'
import type { TextField } from '../../toolkit/text-field.ts'
import { element } from '../../toolkit/widget.ts'

export function showLoginBackground(page: PageContainer): void {
  page.el.classList.add('movra-mclient-login')
  page.el.style.backgroundImage = `url("${pictureUrl('productBackground')}")`
}

export const startImage = (name: string, className: string, label = ''): FormImage =>
  new FormImage(`resources/images/${name}.png`, label, element('span', `form-image ${className}`))

export const productLogo = (): FormImage => startImage('ProductlogoLogin', 'ProductlogoLogin', 'Field Sales')

/** A field whose text goes to the server as it is typed, and which the phone may fill. */
export function startField<F extends TextField>(field: F, placeholder: string, autocomplete: AutoFill): F {
  field.el.classList.add('mobile-text-field')
  field.setFieldPlaceholder(placeholder)
  const input = field.getFieldInput()
  input.ariaLabel ||= placeholder
  input.autocomplete = autocomplete
  input.autocapitalize = 'none'
  keepAsTyped(input)
  return field
}

export function startButton(text: string, tap?: () => void): MobileButton {
  const button = new MobileButton(text, tap)
  button.el.classList.add('mobile-button')
  return button
}
