import type { ListValue } from '../../../framework/records/foundation.ts'
import { asking } from '../../../shell/widgets/questions.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { Button } from '../../../toolkit/button.ts'
import { OverlayDialog } from '../../../toolkit/dialog.ts'
import { RowPanel } from '../../../toolkit/panel.ts'
import { MobileRadioButton, RadioGroup } from '../../../toolkit/radio-button.ts'

/**
 * Asks which type of call it was; undefined when the user closes the question. A type that the call has already can only
 * be confirmed, one that was `chosen` before can be changed.
 */
export const askCallType = (
  types: readonly ListValue[],
  stored: ListValue | undefined,
  chosen: ListValue | undefined,
): Promise<ListValue | undefined> => {
  const fill = (dialog: OverlayDialog, answer: (type: ListValue) => void): void => {
    const group = new RadioGroup('VERTICAL')
    const buttons = types.map(type => {
      const button = new MobileRadioButton(type.code ?? '', type.description ?? '')
      button.setRadioButtonValue(type === (stored ?? chosen))
      if (stored) button.setRadioButtonEnabled(type === stored)
      group.addRadioButton(button)
      return button
    })
    const ok = new Button('OK')
    ok.on('click', () => {
      const type = types[buttons.findIndex(button => button.checked)]
      if (type) answer(type)
      else showToast('Please chose one', 1200)
    })
    const close = new Button('Close').asSecond()
    close.on('click', () => dialog.hidePopup())
    dialog.add(group, new RowPanel('dialog-buttons').add(ok, close))
  }
  return asking(' Select The Call Type ', fill, new OverlayDialog())
}
