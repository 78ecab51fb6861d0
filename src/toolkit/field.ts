import './field.css'
import { ContextMenu } from './context-menu.ts'
import type { OneOf } from './enumerations.ts'
import type { Popup } from './popup.ts'
import { element, Widget } from './widget.ts'

/** The base of every form widget. */
export class FieldWidget<V = void> extends Widget<V> {
  #menu: ContextMenu | undefined

  /** What a long press or a right click offers; nothing opens while it is empty. */
  get contextMenu(): ContextMenu {
    if (!this.#menu) {
      const menu = new ContextMenu()
      this.#menu = menu
      this.own(menu.popup)
      this.react('contextmenu', event => {
        if (!menu.children.length) return
        event.preventDefault()
        this.showFieldPopup()
      })
    }
    return this.#menu
  }

  /** Opens what belongs to the field: its context menu, a list, a calendar. */
  showFieldPopup(): void {
    this.contextMenu.showMenuAt(this)
  }

  /** What `showFieldPopup` opened last. */
  protected get fieldPopup(): Popup | undefined {
    return this.#menu?.popup
  }
}

export type FieldInput = HTMLInputElement | HTMLTextAreaElement

/** For names and codes: iPhones would make other words of them. */
export const keepAsTyped = (input: FieldInput): void => input.setAttribute('autocorrect', 'off')

export interface FieldOptions {
  label?: string
  labelSide?: OneOf<'MovraStyle$LabelAlignment'>
  icon?: Element | undefined
  iconSide?: OneOf<'FieldContainer$IconAlign'>
  /** As wide as the screen, in the phone's looks. */
  phone?: boolean
}

/**
 * The frame of every input: a box with an optional icon, a label beside it, and below it in words what is wrong.
 * Browser events of the field are those of its input.
 */
export class FieldContainer<V = string | null> extends FieldWidget<V> {
  /** The bordered box; lists and calendars open below it. */
  protected readonly box: HTMLElement
  readonly #input: FieldInput
  readonly #labelSide: string
  #label: HTMLElement | undefined
  #why: HTMLElement | undefined

  constructor(input: FieldInput, options: FieldOptions = {}) {
    const { label, labelSide = 'LEFT', icon, iconSide = 'RIGHT', phone } = options
    const box = element('div', phone ? 'movra_vko_mobile_input_div' : 'movra_vko_input_div', input)
    super(element('div', phone ? 'field phone' : 'field', box), input)
    this.box = box
    this.#input = input
    this.#labelSide = labelSide.toLowerCase()
    input.classList.add('movra_vko_input_Field')
    if (label) this.setFieldLabel(label)
    if (icon) {
      const iconBox = element('div', 'movra_vko_image_div', icon)
      iconBox.addEventListener('click', () => {
        if (this.fieldPopup?.showing) this.fieldPopup.hidePopup()
        else this.#tap()
      })
      if (iconSide === 'LEFT') box.prepend(iconBox)
      else box.append(iconBox)
    }
  }

  getFieldInput(): FieldInput {
    return this.#input
  }

  isRequired(): boolean {
    return this.#input.required
  }

  setFieldEnabled(enabled: boolean): void {
    this.#input.disabled = !enabled
    this.box.classList.toggle('locked', !enabled)
    this.fire(enabled ? 'EnableEvent' : 'DisableEvent', undefined)
  }

  setFieldRequired(required = true): void {
    this.#input.required = required
    if (this.#label) this.setFieldLabel(this.#input.ariaLabel ?? '')
    if (!required) this.setFieldWrong(false)
  }

  protected get isWrong(): boolean {
    return this.el.classList.contains('wrong')
  }

  /** Why the text can't be read as a value, in words. */
  unreadable(): string {
    return ''
  }

  /** Marks the field and says why, or takes the mark away. What the user typed stays. */
  setFieldWrong(wrong: boolean, why = ''): void {
    if (!wrong && !this.isWrong) return
    this.el.classList.toggle('wrong', wrong)
    this.#input.ariaInvalid = wrong ? 'true' : null
    this.#input.title = why
    if (why && !this.#why) {
      this.#why = element('div', 'field-error')
      this.#why.role = 'alert'
      this.el.append(this.#why)
    }
    if (this.#why && this.#why.textContent !== why) this.#why.textContent = why
  }

  /**
   * Marks a required field that is left empty. A mark that is there keeps its words: without them the page would move under
   * the tap that leaves the field.
   */
  protected markMissing(): void {
    if (!this.isWrong) this.setFieldWrong(true)
  }

  setFieldWidth(width: string): void {
    this.el.style.width = width
  }

  setFieldHeight(height: string): void {
    this.box.style.height = height
  }

  setFieldPlaceholder(text: string): void {
    this.#input.placeholder = text
  }

  setFieldPlaceholderAttribute(text: string): void {
    this.setFieldPlaceholder(text)
  }

  setFieldReadOnly(readOnly: boolean): void {
    this.#input.readOnly = readOnly
  }

  /** Puts the text in, or empties the field; an emptied field keeps its mark. */
  setFieldText(text: string | null): void {
    if (text !== null) this.setFieldWrong(false)
    this.#input.value = text ?? ''
  }

  setFieldInputId(id: string): void {
    this.#input.id = id
  }

  setFieldAutofocus(autofocus: boolean): void {
    this.#input.autofocus = autofocus
    if (autofocus) this.#input.focus()
  }

  setFieldLabel(text: string): void {
    if (!this.#label) {
      this.#label = element('div', 'default-label')
      this.#label.id = 'movra_vko_fieldcontainer_left_right_top_bottom_label'
      this.#label.addEventListener('click', () => this.#tap())
      this.el.dataset.label = this.#labelSide
      this.el.prepend(this.#label)
    }
    // All labels share one id, so the input can't refer to its own.
    this.#input.ariaLabel = text
    const marked = text.includes('*') || !this.isRequired() ? text : `${text}*`
    this.#label.replaceChildren(
      ...marked.split(/(\*)/).map(part => (part === '*' ? element('span', 'required-mark', part) : part)),
    )
  }

  setBrandFieldLabel(): void {
    this.setFieldLabel('Velmizor')
  }

  widenFieldLabel(): void {
    this.el.style.setProperty('--label-width', '110px')
  }

  /** Taps on the label and the icon count as taps on the input; one more on the icon closes what they opened. */
  #tap(): void {
    this.#input.focus()
    this.#input.click()
  }
}
