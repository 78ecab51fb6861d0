import './form.css'
import type { Decimal } from '../../framework/decimal.ts'
import type { BusinessData } from '../../framework/record.ts'
import { MobileAmountField } from '../../toolkit/amount-field.ts'
import { MobileCheckBox } from '../../toolkit/check-box.ts'
import { MobileComboField } from '../../toolkit/combo-field.ts'
import { MobileDateField } from '../../toolkit/date-field.ts'
import type { FieldContainer } from '../../toolkit/field.ts'
import { MobileImage } from '../../toolkit/image.ts'
import { MobileIntegerField } from '../../toolkit/integer-field.ts'
import { type AnyWidget, ColumnPanel, Panel, RowPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { RadioButton, RadioGroup } from '../../toolkit/radio-button.ts'
import { MobileTextArea } from '../../toolkit/text-area.ts'
import { MobileTextField, type TextField } from '../../toolkit/text-field.ts'
import { MobileTimerField } from '../../toolkit/timer-field.ts'
import { Widget } from '../../toolkit/widget.ts'
import { CameraChooserWidget } from './camera-chooser.ts'
import { CollapsiblePanel } from './collapsible-panel.ts'

/** The kinds of fields, and what each gives. */
interface Values {
  text: string
  /** Several lines. */
  area: string
  phone: string
  /** A whole number that is kept as text, such as a pin code. */
  digits: string
  /** How many. */
  count: bigint
  /** How many, in records that keep a small number. */
  number: number
  date: Date
  /** Of a day, such as "09:30". */
  time: string
  rupees: Decimal
  check: boolean
  /** The code of a record that is chosen from a list. */
  choice: string
  /** One of a few that stand side by side. */
  options: string
  /** The path of a photo. */
  picture: string
  /** Records that a part of the caller's own holds, such as a list of contacts. */
  records: BusinessData[]
}

interface Common<V> {
  /** Stands above the field. Without it the hint moves there when the field is filled. */
  label?: string
  hint?: string
  /** Marked with a star. */
  required?: boolean
  /** What the user reads when the field is left empty; it may be without this. */
  missing?: string
  /** What is wrong with a value, in words. */
  check?: (value: V) => string | undefined
}

interface Extras {
  text: { upper?: boolean }
  /**
   * The properties of the choices that are shown and, when it isn't the field's own key, kept. `find` opens a search that
   * may offer others.
   */
  choice: { shows: string; keeps?: string; find?: () => void }
  /** What the user reads, by the value that is kept. */
  options: { options: Record<string, string> }
  /** In a section that opens and closes; only taken now, not out of the phone's gallery. */
  picture: { section?: boolean; cameraOnly?: boolean }
  records: { part: FormPart<BusinessData[]> }
}

type KeyOf<R, V> = { [P in keyof R]-?: NonNullable<R[P]> extends V ? P : never }[keyof R] & string

/** One field as data: what it asks, and under which key its value stands in the record. */
export type FormField<R> = {
  [K in keyof Values]: Common<Values[K]> & { kind: K; key: KeyOf<R, Values[K]> } & (K extends keyof Extras
      ? Extras[K]
      : object)
}[keyof Values]

type FieldOf<K extends keyof Values> = FormField<Record<string, Values[K]>> & { kind: K }

/** What a form needs of each of its parts. */
export interface FormPart<V = unknown> {
  widget: AnyWidget
  get: () => V | null | undefined
  set: (value: V | null) => void
  enable: (enabled: boolean) => void
  mark: (why: string) => void
  onChange: (run: () => void) => void
  offer?: (choices: readonly BusinessData[]) => void
}

function part<V, F extends FieldContainer<never>>(
  field: F,
  { label, hint = '', required = false }: Common<V>,
  get: () => V | null,
  set: (value: V | null) => void,
): FormPart<V> {
  // Its own star would be a second one.
  const plain = (text: string): string => (required ? text.replace(/[\s*]+$/, '') : text)
  field.setFieldPlaceholder(required && !label ? `${plain(hint)} *` : hint)
  field.setFieldLabel(plain(label ?? hint))
  if (required) field.setFieldRequired()
  field.el.dataset.label = label ? 'top' : 'inside'
  field.on('input', () => field.setFieldWrong(false))
  return {
    widget: field,
    get,
    set,
    enable: enabled => field.setFieldEnabled(enabled),
    mark: why => {
      field.setFieldWrong(Boolean(why), why)
      if (why) field.getFieldInput().focus()
    },
    onChange: run => field.on('value', run),
  }
}

const textPart = (field: TextField, about: Common<string>): FormPart<string> =>
  part(
    field,
    about,
    () => field.getTextFieldValue()?.trim() || null,
    text => field.setTextFieldValue(text),
  )

function countPart<V extends bigint | number>(about: Common<V>, read: (count: number) => V): FormPart<V> {
  const field = new MobileIntegerField()
  field.setFieldTextAlignment('left')
  field.getFieldInput().setAttribute('min', '0')
  return part(
    field,
    about,
    () => {
      const count = field.getIntegerFieldValue()
      return count === null ? null : read(count)
    },
    count => field.setTextFieldValue(count === null ? null : String(count)),
  )
}

function choicePart(about: FieldOf<'choice'>): FormPart<string> {
  const { shows, keeps = about.key, find } = about
  const combo = new MobileComboField(shows)
  let offered: readonly BusinessData[] = []
  // Choices may come after the record that names one of them.
  let wanted: string | null = null
  const choose = (): void => combo.selectComboItem(offered.find(row => row.getPropertyValue(keeps) === wanted) ?? null)
  const get = (): string | null =>
    offered.length ? ((combo.getComboValue()?.getPropertyValue(keeps) as string) ?? null) : wanted
  const field = part(combo, about, get, code => {
    wanted = code
    choose()
  })
  const search = find && new MobileImage('resources/images/searchblack.png', 'Search', find)
  return {
    ...field,
    widget: search ? new RowPanel('form-search').add(combo, search) : combo,
    offer: choices => {
      wanted = get()
      offered = choices
      // More than a phone shows at once are found by typing.
      if (choices.length > 12) combo.enableComboTypeAhead()
      combo.clearComboList()
      combo.setComboListData(choices)
      choose()
    },
  }
}

function optionsPart({ label = '', options }: FieldOf<'options'>): FormPart<string> {
  const group = new RadioGroup()
  group.el.classList.add('form-options')
  group.el.ariaLabel = label
  const buttons = new Map(Object.entries(options).map(([value, text]) => [value, new RadioButton('', text)]))
  for (const button of buttons.values()) group.addRadioButton(button)
  return {
    widget: group,
    get: () => [...buttons].find(([, button]) => button.checked)?.[0],
    set: chosen => {
      for (const [value, button] of buttons) button.checked = value === chosen
    },
    enable: enabled => {
      for (const button of buttons.values()) button.setRadioButtonEnabled(enabled)
    },
    mark: () => {},
    onChange: run => {
      for (const button of buttons.values()) button.on('value', run)
    },
  }
}

function picturePart({ label = '', section, cameraOnly = false }: FieldOf<'picture'>): FormPart<string> {
  const area = new Panel('picture-area')
  const chooser = new CameraChooserWidget('HORIZONTAL', area)
  chooser.galleryButton.show(!cameraOnly)
  const why = new WidgetLabel('', 'field-error')
  const content = new ColumnPanel('form-picture').add(area, chooser, why)
  const panel = section ? new CollapsiblePanel() : new ColumnPanel().add(new WidgetLabel(label, 'form-label'), content)
  const told = (): void => {
    why.text = ''
    if (panel instanceof CollapsiblePanel) panel.countLabel.text = chooser.chosenImagePath ? '✓' : ''
  }
  if (panel instanceof CollapsiblePanel) {
    panel.setSectionTitle(label)
    panel.setSectionContent(content)
  }
  chooser.on('value', told)
  return {
    widget: panel,
    get: () => chooser.chosenImagePath,
    set: path => {
      chooser.setChosenImagePath(path)
      told()
    },
    enable: enabled => {
      chooser.cameraButton.setButtonEnabled(enabled)
      chooser.galleryButton.setButtonEnabled(enabled)
    },
    mark: text => {
      why.text = text
      if (text && panel instanceof CollapsiblePanel) panel.openSection()
      if (text) chooser.cameraButton.el.focus()
    },
    onChange: run => chooser.on('value', run),
  }
}

const kinds: { [K in keyof Values]: (about: FieldOf<K>) => FormPart<Values[K]> } = {
  text(about) {
    const field = new MobileTextField()
    if (about.upper) field.setTextFieldCase('UPPER')
    return textPart(field, about)
  },
  area: about => textPart(new MobileTextArea(), about),
  phone(about) {
    const field = new MobileTextField()
    field.getFieldInput().inputMode = 'tel'
    return textPart(field, about)
  },
  digits(about) {
    const field = new MobileIntegerField()
    field.setFieldTextAlignment('left')
    return part(
      field,
      about,
      () => field.getIntegerFieldValue()?.toString() ?? null,
      text => field.setTextFieldValue(text),
    )
  },
  count: about => countPart(about, BigInt),
  number: about => countPart(about, Number),
  date(about) {
    const field = new MobileDateField()
    const made = part<Date, MobileDateField>(
      field,
      about,
      () => field.getDateFieldValue(),
      date => field.setDateFieldValue(date),
    )
    // The field itself tells only of days that are chosen from its calendar.
    const onTyped = (run: () => void) => field.on('change', run)
    return { ...made, onChange: run => [made.onChange, onTyped].map(hear => hear(run)) }
  },
  time(about) {
    const field = new MobileTimerField()
    return part(
      field,
      about,
      () => field.getFieldInput().value || null,
      time => field.setTimerFieldValue(time),
    )
  },
  rupees(about) {
    const field = new MobileAmountField('RUPEE')
    field.setFieldTextAlignment('left')
    return part(
      field,
      about,
      () => field.getAmountValue(),
      amount => (amount ? field.setAmountValue(amount) : field.setFieldText(null)),
    )
  },
  check({ label = '' }) {
    const box = new MobileCheckBox(label)
    return {
      widget: box,
      get: () => box.checked,
      set: ticked => box.setCheckBoxValue(ticked),
      enable: enabled => box.setCheckBoxEnabled(enabled),
      mark: () => {},
      onChange: run => box.on('value', run),
    }
  },
  choice: choicePart,
  options: optionsPart,
  picture: picturePart,
  records: ({ part }) => part,
}

/** Fields below each other, made from data. The value-change event names the key of the field that has changed. */
export class Form<R extends BusinessData> extends Widget<string> {
  readonly #panel: Panel
  readonly #parts: [about: Common<unknown> & { key: string }, part: FormPart][]

  constructor(fields: readonly FormField<R>[]) {
    const panel = new ColumnPanel('form')
    super(panel.el)
    this.#panel = panel
    this.#parts = fields.map(about => {
      const made = (kinds[about.kind] as (about: unknown) => FormPart)(about)
      made.onChange(() => this.fire('value', about.key))
      panel.add(made.widget)
      return [about as Common<unknown> & { key: string }, made]
    })
  }

  /** Shows the record's values. */
  fill(record: R): void {
    for (const [{ key }, { set }] of this.#parts) set(record[key as keyof R] ?? null)
  }

  /** Shows one value; what was entered elsewhere stays as it is. */
  fillField<K extends keyof R & string>(key: K, value: R[K]): void {
    for (const [about, { set }] of this.#parts) if (about.key === key) set(value ?? null)
  }

  /** Puts the values into the record; what is empty leaves it. */
  read(record: R): R {
    return Object.assign(record, Object.fromEntries(this.#parts.map(([{ key }, { get }]) => [key, get() ?? undefined])))
  }

  /** What a choice offers; the code that it already has stays when it is among them. */
  offer(key: KeyOf<R, string>, choices: readonly BusinessData[]): void {
    for (const [about, { offer }] of this.#parts) if (about.key === key) offer?.(choices)
  }

  /** The first thing that is wrong, from top to bottom; its field is marked and comes into sight. Empty when all is well. */
  fault(): string {
    for (const [, { mark }] of this.#parts) mark('')
    for (const [{ missing = '', check }, { get, mark }] of this.#parts) {
      const value = get() ?? undefined
      const why = value === undefined ? missing : (check?.(value) ?? '')
      if (!why) continue
      mark(why)
      return why
    }
    return ''
  }

  /** Marks one field with what is wrong in it, and brings it into sight. */
  markField(key: keyof R & string, why: string): void {
    for (const [about, { mark }] of this.#parts) if (about.key === key) mark(why)
  }

  set enabled(enabled: boolean) {
    for (const [, { enable }] of this.#parts) enable(enabled)
  }

  /** For what is settled while the other fields can still be changed. */
  enableField(key: keyof R & string, enabled: boolean): void {
    for (const [about, { enable }] of this.#parts) if (about.key === key) enable(enabled)
  }

  override release(): void {
    super.release()
    this.#panel.release()
  }
}
