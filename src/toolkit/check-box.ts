import { CheckField, CheckGroup } from './check-field.ts'
import type { OneOf } from './enumerations.ts'

export class CheckBox extends CheckField {
  constructor(label = '', alignment?: OneOf<'CheckBoxAlignment'>) {
    super('checkbox', label, alignment)
  }

  setCheckBoxValue(value: boolean | null, fire = false): void {
    this.checked = value ?? false
    if (fire) this.fire('value', this.checked)
  }

  setCheckBoxEnabled(enabled: boolean): void {
    this.enable(enabled)
  }

  setCheckBoxInputId(id: string): void {
    this.inputId = id
  }

  setCheckBoxName(name: string): void {
    this.name = name
  }

  setCheckBoxLabel(label: string): void {
    this.label = label
  }
}

export class MobileCheckBox extends CheckBox {}

export class CheckBoxGroup extends CheckGroup<CheckBox> {
  constructor(alignment: OneOf<'Alignment'>) {
    super(alignment, 'radioGroup')
  }

  addGroupCheckBox(box: CheckBox): void {
    this.addBox(box)
  }

  getCheckedBoxes(): CheckBox[] {
    return this.boxes.filter(box => box.checked)
  }

  getCheckedLabels(): string[] {
    return this.getCheckedBoxes().map(box => box.label)
  }

  /** Ticks every box with the same label, whatever its letter case. Tells nobody. */
  checkGroupBox(like: CheckBox | null): void {
    const label = like?.label.toLowerCase()
    for (const box of this.boxes) if (box.label.toLowerCase() === label) box.checked = true
  }
}

export class MobileCheckBoxGroup extends CheckBoxGroup {}
