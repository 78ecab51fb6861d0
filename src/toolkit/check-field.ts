import './check-field.css'
import type { OneOf } from './enumerations.ts'
import { FieldWidget } from './field.ts'
import { Panel } from './panel.ts'
import { element, newWidgetId } from './widget.ts'

/**
 * A box or a round mark with its label; both take the tap. Fires its ticked state when the user changes it.
 * With LTR the label comes first.
 */
export class CheckField extends FieldWidget<boolean> {
  readonly #input: HTMLInputElement
  readonly #label: HTMLElement

  constructor(type: 'checkbox' | 'radio', label: string, alignment: OneOf<'CheckBoxAlignment'> = 'RTL') {
    const input = element('input')
    input.type = type
    input.id = newWidgetId()
    const text = element('span', 'default-label', label)
    super(element('label', 'check-field', ...(alignment === 'LTR' ? [text, input] : [input, text])), input)
    this.#input = input
    this.#label = text
    this.react('change', () => this.fire('value', input.checked))
  }

  get checked(): boolean {
    return this.#input.checked
  }

  set checked(checked: boolean) {
    this.#input.checked = checked
  }

  get label(): string {
    return this.#label.textContent ?? ''
  }

  set label(label: string) {
    this.#label.textContent = label
  }

  /** Screens keep a record's code in it. */
  get inputId(): string {
    return this.#input.id
  }

  set inputId(id: string) {
    this.#input.id = id
  }

  get name(): string {
    return this.#input.name
  }

  set name(name: string) {
    this.#input.name = name
  }

  protected enable(enabled: boolean): void {
    this.#input.disabled = !enabled
    this.el.classList.toggle('disabled', !enabled)
    this.fire(enabled ? 'EnableEvent' : 'DisableEvent', undefined)
  }
}

/** Keeps its boxes in order of adding, wherever a screen puts them afterwards. */
export class CheckGroup<T extends CheckField> extends Panel {
  protected readonly boxes: T[] = []

  constructor(alignment: OneOf<'Alignment'>, className: string) {
    super(`check-group ${alignment.toLowerCase()} ${className}`)
  }

  protected addBox(box: T): void {
    this.boxes.push(box)
    this.add(box)
  }
}
