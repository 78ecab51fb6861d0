import './questions.css'
import type { ListValue } from '../../framework/records/foundation.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { MobileCheckBox } from '../../toolkit/check-box.ts'
import { MobileComboField } from '../../toolkit/combo-field.ts'
import { DialogPanel, OverlayDialog } from '../../toolkit/dialog.ts'
import { filterRows } from '../../toolkit/filter-rows.ts'
import { ListView } from '../../toolkit/list-view.ts'
import { RowPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { MobileTextArea } from '../../toolkit/text-area.ts'
import { SearchBox } from './search-box.ts'
import { showToast } from './toast.ts'

/** Opens the dialog; `answer` closes it with the user's answer, anything else closes it with undefined. */
export function asking<A>(
  title: string,
  fill: (dialog: OverlayDialog, answer: (answer: A) => void) => void,
  dialog: OverlayDialog = new DialogPanel(),
): Promise<A | undefined> {
  return new Promise(resolve => {
    dialog.setPopupCaption(title)
    dialog.on('hidden', () => resolve(undefined))
    fill(dialog, answer => {
      resolve(answer)
      dialog.hidePopup()
    })
    dialog.centerPopup()
  })
}

interface ChooseOptions<T> {
  /** Several can be ticked, and a button confirms them. */
  many?: boolean
  /** Placeholder of a search box above the list. */
  search?: string
  heading?: string
  chosen?: readonly T[]
  /** The box that ticks or clears all that the list shows. */
  all?: string
  button?: string
  /** The text of a second button beside it, which closes the question. */
  close?: string
  /** What stands beside an item's text. */
  more?: (item: T) => Node | undefined
  /** A tap beside the list closes it. */
  autoHide?: boolean
}

/** Lets the user choose from a list; undefined when the question was closed. */
export const choose = <T>(
  title: string,
  items: readonly T[],
  label: (item: T) => string | undefined,
  {
    many = false,
    search,
    heading,
    chosen = [],
    all,
    button = 'Ok',
    close,
    more,
    autoHide = false,
  }: ChooseOptions<T> = {},
): Promise<T[] | undefined> =>
  asking(title, (dialog, answer) => {
    dialog.el.classList.add('choose-dialog')
    dialog.autoHide = autoHide
    const picked = new Set(chosen)
    const text = (item: T): string => label(item) ?? ''
    const list = new ListView<T>({ text, more, ticked: many ? item => picked.has(item) : undefined })
    list.on('ListRowChosenEvent', index => {
      const item = list.rows[index] as T
      if (!many) answer([item])
      else if (!picked.delete(item)) picked.add(item)
      markAll()
    })
    list.setListRows(items)
    list.el.ariaLabel = title
    list.el.style.setProperty('--count', String(items.length))
    if (!many) list.moveListSelection(items.findIndex(item => picked.has(item)))
    const every = new MobileCheckBox(all)
    const markAll = (): void =>
      every.setCheckBoxValue(list.rows.length > 0 && list.rows.every(item => picked.has(item)))
    markAll()
    every.on('value', ticked => {
      for (const item of list.rows)
        if (ticked) picked.add(item)
        else picked.delete(item)
      list.setListRows(list.rows)
    })
    const ok = new MobileButton(button, () => answer(items.filter(item => picked.has(item))))
    const buttons = close
      ? new RowPanel('dialog-buttons').add(ok, new MobileButton(close, () => dialog.hidePopup()).asSecond())
      : ok
    const find = (typed: string): void => {
      list.setListRows(filterRows(items, typed, text))
      markAll()
    }
    dialog.add(
      ...(search ? [new SearchBox(find, search)] : []),
      ...(heading ? [new WidgetLabel(heading)] : []),
      ...(all ? [every] : []),
      list,
      ...(many ? [buttons] : []),
    )
  })

export interface RemarkOptions {
  /** Above the fields. */
  message?: string
  /** Offered in place of free text. */
  choices?: readonly ListValue[]
  choiceLabel?: string
  /** Free text beside the choices: below them, or above with "first". Either of the two is an answer. */
  text?: boolean | 'first'
  textLabel?: string
  required?: boolean
  button?: string
  /** What the button does. The dialog keeps what was entered until it has worked, and only its buttons close it. */
  submit?: (remark: Remark) => Promise<boolean>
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
    submit,
  }: RemarkOptions = {},
): Promise<Remark | undefined> => {
  const fill = (dialog: OverlayDialog, answer: (answer: Remark) => void): void => {
    const combo = new MobileComboField<ListValue>('description')
    combo.setFieldPlaceholder(choiceLabel)
    combo.setComboListData(choices)
    const area = new MobileTextArea()
    area.setFieldPlaceholder(textLabel)
    const ok = new MobileButton(button, async () => {
      const choice = combo.getComboValue()
      const typed = area.getTextFieldText()?.trim() ?? ''
      if (required && !choice && !typed)
        return showToast(choices.length ? 'Please select remarks' : 'Please enter remarks', 2000)
      const remark = { text: typed, ...(choice && { choice }) }
      if (!submit) return answer(remark)
      for (const button of [ok, cancel]) button.setButtonEnabled(false)
      if (await submit(remark)) answer(remark)
      for (const button of [ok, cancel]) button.setButtonEnabled(true)
    })
    const cancel = new MobileButton('Cancel', () => dialog.hidePopup()).asSecond()
    dialog.add(
      ...(message ? [new WidgetLabel(message)] : []),
      ...(text === 'first' ? [area] : []),
      ...(choices.length ? [combo] : []),
      ...(text === true ? [area] : []),
      new RowPanel('dialog-buttons').add(ok, cancel),
    )
  }
  return asking(title, fill, submit && stayingDialog())
}

function stayingDialog(): OverlayDialog {
  const dialog = new OverlayDialog()
  dialog.closable = false
  return dialog
}
