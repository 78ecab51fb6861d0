import { showToast } from '../../../shell/widgets/toast.ts'
import { Button } from '../../../toolkit/button.ts'
import { OverlayDialog } from '../../../toolkit/dialog.ts'
import { RowPanel } from '../../../toolkit/panel.ts'
import { MobileRadioButton, RadioGroup } from '../../../toolkit/radio-button.ts'

interface Choice<T> {
  title: string
  /** Of its radio button. */
  id: (item: T) => string | undefined
  label: (item: T) => string | undefined
  chosen?: T | undefined
  /** The chosen one can only be confirmed. */
  fixed?: boolean
}

/** Asks which type of call it was, or which kind of detailing is wanted; undefined when the user closes the question. */
export function chooseType<T>(items: readonly T[], { title, id, label, chosen, fixed }: Choice<T>) {
  const group = new RadioGroup('VERTICAL')
  const buttons = items.map(item => {
    const button = new MobileRadioButton(id(item) ?? '', label(item) ?? '')
    button.setRadioButtonValue(item === chosen)
    if (fixed) button.setRadioButtonEnabled(item === chosen)
    group.addRadioButton(button)
    return button
  })
  const popup = new OverlayDialog()
  popup.el.classList.add('call-type')
  popup.setPopupCaption(title)
  return new Promise<T | undefined>(resolve => {
    const ok = new Button('OK')
    ok.on('click', () => {
      const item = items[buttons.findIndex(button => button.checked)]
      if (!item) return showToast('Please chose one', 1200)
      resolve(item)
      popup.hidePopup()
    })
    const close = new Button('Close')
    close.on('click', () => popup.hidePopup())
    popup.on('hidden', () => resolve(undefined))
    popup.add(group, new RowPanel('call-type-buttons').add(ok, close))
    popup.centerPopup()
  })
}
