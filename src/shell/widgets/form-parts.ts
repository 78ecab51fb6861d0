import { Decimal } from '../../framework/decimal.ts'
import { BusinessData } from '../../framework/record.ts'
import { MobileAmountField } from '../../toolkit/amount-field.ts'
import { MobileCheckBox } from '../../toolkit/check-box.ts'
import { MobileComboField } from '../../toolkit/combo-field.ts'
import { MobileDateField } from '../../toolkit/date-field.ts'
import { DecimalField } from '../../toolkit/decimal-field.ts'
import type { FieldContainer } from '../../toolkit/field.ts'
import { MobileImage } from '../../toolkit/image.ts'
import { MobileIntegerField } from '../../toolkit/integer-field.ts'
import { ColumnPanel, Panel, RowPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { RadioButton, RadioGroup } from '../../toolkit/radio-button.ts'
import { MobileTextArea } from '../../toolkit/text-area.ts'
import { MobileTextField, PhoneField, type TextField } from '../../toolkit/text-field.ts'
import { MobileTimerField } from '../../toolkit/timer-field.ts'
import { CameraChooserWidget } from './camera-chooser.ts'
import { section } from './collapsible-panel.ts'
import type { Common, FieldOf, FormPart, Values } from './form-field.ts'
import { differ, hinted } from './hinted.ts'

function part<V, F extends FieldContainer<never>>(
  field: F,
  { label, hint = label ?? '', missing, required = Boolean(missing) || (label ?? hint).includes('*') }: Common<V>,
  get: () => V | null,
  set: (value: V | null) => void,
): FormPart<V> {
  const text = label ?? hint
  const isMarked = !required || hint.includes('*') || differ(text, hint)
  hinted(field, isMarked ? hint : `${hint.replace(/[\s.]+$/, '')} *`, text)
  if (required) field.setFieldRequired()
  field.on('input', () => field.setFieldWrong(false))
  return {
    widget: field,
    get,
    set,
    enable: enabled => field.setFieldEnabled(enabled),
    unreadable: () => (get() === null ? field.unreadable() : ''),
    mark: why => {
      field.setFieldWrong(Boolean(why), why)
      if (why) field.getFieldInput().focus()
    },
    onChange: run => field.on('value', run),
  }
}

function textPart(field: TextField, about: Common<string>): FormPart<string> {
  // A stored text stays as it is, in its letter case, until the user changes it.
  let shown: string | null = null
  const get = (): string | null =>
    (field.getTextFieldText() === shown ? shown : field.getTextFieldValue())?.trim() || null
  const { check } = about
  // A value that is only right as a whole, such as a phone number, is told of while it is typed.
  if (check)
    field.addFieldValidator(text => {
      const why = text && check(text)
      return why ? [why] : []
    })
  return part(field, about, get, text => {
    shown = text
    field.setTextFieldValue(text)
  })
}

/** A whole number; `read` makes of it what the record keeps. */
function countPart<V>(about: Common<V>, read: (count: number) => V): FormPart<V> {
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
    count => field.setTextFieldValue(count === null ? null : String(count).replace(/\.\d*$/, '')),
  )
}

function choicePart(about: FieldOf<'choice'>): FormPart<string> {
  const { shows, keeps = about.key, find } = about
  const combo = new MobileComboField(shows)
  let offered: readonly BusinessData[] = []
  // Choices may come after the record that names one of them.
  let wanted: string | null = null
  const listed = (): BusinessData | undefined => offered.find(row => row.getPropertyValue(keeps) === wanted)
  const choose = (): void => {
    // A stored code that the list no longer has stays until another is chosen.
    const lost = new BusinessData().setPropertyValue(keeps, wanted).setPropertyValue(shows, wanted)
    combo.selectComboItem(listed() ?? (wanted && offered.length ? lost : null))
  }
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
      const wasOffered = Boolean(listed())
      offered = choices
      if (wasOffered && !listed()) wanted = null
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

function picturePart({ label = '', section: isFolded, cameraOnly = false }: FieldOf<'picture'>): FormPart<string> {
  const area = new Panel('picture-area')
  const chooser = new CameraChooserWidget('HORIZONTAL', area)
  chooser.galleryButton.show(!cameraOnly)
  const why = new WidgetLabel('', 'field-error')
  const content = new ColumnPanel('form-picture').add(area, chooser, why)
  const folded = isFolded ? section(label, content) : undefined
  const told = (): void => {
    why.text = ''
    if (folded) folded.countLabel.text = chooser.chosenImagePath ? '✓' : ''
  }
  chooser.on('value', told)
  return {
    widget: folded ?? new ColumnPanel().add(new WidgetLabel(label, 'form-label'), content),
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
      if (text) folded?.openSection()
      if (text) chooser.cameraButton.el.focus()
    },
    onChange: run => chooser.on('value', run),
  }
}

/** Makes the part of a form that a field describes, by its kind. */
export const formParts: { [K in keyof Values]: (about: FieldOf<K>) => FormPart<Values[K]> } = {
  text(about) {
    const field = new MobileTextField()
    if (about.upper) field.setTextFieldCase('UPPER')
    return textPart(field, about)
  },
  lines: about => textPart(new MobileTextArea(), about),
  phone: about => textPart(new PhoneField(), about),
  email: about => textPart(new MobileTextField('', 'email'), about),
  digits: about => countPart(about, String),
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
    return {
      ...made,
      onChange(run) {
        made.onChange(run)
        // The field itself tells only of days that are chosen from its calendar.
        field.on('change', run)
      },
    }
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
  wholeRupees: about => countPart(about, Decimal.from),
  amount(about) {
    const field = new DecimalField('')
    field.setFieldTextAlignment('left')
    return part(
      field,
      about,
      () => field.getValue(),
      amount => field.setTextFieldValue(amount && String(amount)),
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
