import '../../../shell/widgets/questions.css'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { Button } from '../../../toolkit/button.ts'
import { OverlayDialog } from '../../../toolkit/dialog.ts'
import { RowPanel } from '../../../toolkit/panel.ts'
import { MobileRadioButton, RadioGroup } from '../../../toolkit/radio-button.ts'

/**
 * Asks which type of call it was; undefined when the user closes the question. A type that the call has already can only
 * be confirmed, one that was `chosen` before can be changed.
 */
export function askCallType(
  types: readonly ListValue[],
  stored: ListValue | undefined,
  chosen: ListValue | undefined,
): Promise<ListValue | undefined> {
  const group = new RadioGroup('VERTICAL')
  const buttons = types.map(type => {
    const button = new MobileRadioButton(type.code ?? '', type.description ?? '')
    button.setRadioButtonValue(type === (stored ?? chosen))
    if (stored) button.setRadioButtonEnabled(type === stored)
    group.addRadioButton(button)
    return button
  })
  const popup = new OverlayDialog()
  popup.setPopupCaption(' Select The Call Type ')
  return new Promise(resolve => {
    const ok = new Button('OK')
    ok.on('click', () => {
      const type = types[buttons.findIndex(button => button.checked)]
      if (!type) return showToast('Please chose one', 1200)
      resolve(type)
      popup.hidePopup()
    })
    const close = new Button('Close').asSecond()
    close.on('click', () => popup.hidePopup())
    popup.on('hidden', () => resolve(undefined))
    popup.add(group, new RowPanel('dialog-buttons').add(ok, close))
    popup.centerPopup()
  })
}
