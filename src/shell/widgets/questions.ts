import './questions.css'
import type { ListValue } from '../../framework/records/foundation.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { MobileComboField } from '../../toolkit/combo-field.ts'
import { DialogPanel } from '../../toolkit/dialog.ts'
import { filterRows } from '../../toolkit/filter-rows.ts'
import { ListView } from '../../toolkit/list-view.ts'
import { RowPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { MobileTextArea } from '../../toolkit/text-area.ts'
import { SearchBox } from './search-box.ts'
import { showToast } from './toast.ts'

/** Opens the dialog; `answer` closes it with the user's answer, anything else closes it with undefined. */
export function asking<A>(
  title: string,
  fill: (dialog: DialogPanel, answer: (answer: A) => void) => void,
): Promise<A | undefined> {
  return new Promise(resolve => {
    const dialog = new DialogPanel()
    dialog.setPopupCaption(title)
    dialog.on('hidden', () => resolve(undefined))
    fill(dialog, answer => {
      resolve(answer)
      dialog.hidePopup()
    })
    dialog.centerPopup()
  })
}

export interface ChooseOptions<T> {
  /** Several can be ticked, and a button confirms them. */
  many?: boolean
  /** Placeholder of a search box above the list. */
  search?: string
  chosen?: readonly T[]
  button?: string
}

/** Lets the user choose from a list; undefined when the question was closed. */
export const choose = <T>(
  title: string,
  items: readonly T[],
  label: (item: T) => string | undefined,
  { many = false, search, chosen = [], button = 'Ok' }: ChooseOptions<T> = {},
): Promise<T[] | undefined> =>
  asking(title, (dialog, answer) => {
    dialog.el.classList.add('choose-dialog')
    const picked = new Set(chosen)
    const text = (item: T): string => label(item) ?? ''
    const list = new ListView<T>({ text, ticked: many ? item => picked.has(item) : undefined })
    list.on('ListRowChosenEvent', index => {
      const item = list.rows[index] as T
      if (!many) answer([item])
      else if (!picked.delete(item)) picked.add(item)
    })
    list.setListRows(items)
    if (!many) list.moveListSelection(items.findIndex(item => picked.has(item)))
    const ok = new MobileButton(button)
    ok.on('click', () => answer(items.filter(item => picked.has(item))))
    dialog.add(
      ...(search ? [new SearchBox(typed => list.setListRows(filterRows(items, typed, text)), search)] : []),
      list,
      ...(many ? [ok] : []),
    )
  })

export interface RemarkOptions {
  /** Above the fields. */
  message?: string
  /** Offered in place of free text. */
  choices?: readonly ListValue[]
  choiceLabel?: string
  /** Free text beside the choices. */
  text?: boolean
  textLabel?: string
  required?: boolean
  button?: string
}

export interface Remark {
  choice?: ListValue
  text: string
}

/** Asks for a reason; undefined when the user cancels. */
export const askRemark = (
  title: string,
  {
    message,
    choices = [],
    choiceLabel = title,
    text = !choices.length,
    textLabel = 'Remarks',
    required = false,
    button = 'Continue',
  }: RemarkOptions = {},
): Promise<Remark | undefined> =>
  asking(title, (dialog, answer) => {
    const combo = new MobileComboField<ListValue>('description')
    combo.setFieldPlaceholder(choiceLabel)
    combo.setComboListData(choices)
    const area = new MobileTextArea()
    area.setFieldPlaceholder(textLabel)
    const ok = new MobileButton(button)
    ok.on('click', () => {
      const choice = combo.getComboValue()
      const typed = area.getTextFieldText()?.trim() ?? ''
      if (required && choices.length && !choice) showToast('Please select remarks', 2000)
      else if (required && !choices.length && !typed) showToast('Please enter remarks', 2000)
      else answer({ text: typed, ...(choice && { choice }) })
    })
    const cancel = new MobileButton('Cancel')
    cancel.el.classList.add('second')
    cancel.on('click', () => dialog.hidePopup())
    dialog.add(
      ...(message ? [new WidgetLabel(message)] : []),
      ...(choices.length ? [combo] : []),
      ...(text ? [area] : []),
      new RowPanel('dialog-buttons').add(ok, cancel),
    )
  })
