import { CheckField, CheckGroup } from './check-field.ts'
import type { OneOf } from './enumerations.ts'
import { newWidgetId } from './widget.ts'

export class RadioButton extends CheckField {
  constructor(name = '', label = '') {
    super('radio', label)
    this.name = name
  }

  setRadioButtonId(id: string | null): void {
    if (id !== null) this.inputId = id
  }

  setRadioButtonName(name: string | null): void {
    if (name !== null) this.name = name
  }

  setRadioButtonValue(value: boolean | null): void {
    this.checked = value ?? false
  }

  setRadioButtonEnabled(enabled: boolean): void {
    this.enable(enabled)
  }
}

export class MobileRadioButton extends RadioButton {
  constructor(id: string, label: string) {
    super('', label)
    this.inputId = id
  }
}

/** Of its buttons only one can be chosen. Its change event tells that the user chose another. */
export class RadioGroup extends CheckGroup<RadioButton> {
  readonly #name: string

  constructor(alignment: OneOf<'Alignment'> = 'HORIZONTAL', name = newWidgetId('radio-group-')) {
    super(alignment, `movra_vko_radio_group_${alignment.toLowerCase()}_panel`)
    this.#name = name
    this.el.role = 'radiogroup'
    this.el.id = newWidgetId()
  }

  addRadioButton(button: RadioButton): void {
    button.setRadioButtonName(this.#name)
    this.addBox(button)
  }

  addRadioButtonToPanel(button: RadioButton): void {
    this.addRadioButton(button)
  }

  getCheckedRadioButton(): RadioButton | null {
    return this.boxes.find(button => button.checked) ?? null
  }
}

export class MobileRadioGroup extends RadioGroup {}
