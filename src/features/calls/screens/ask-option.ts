import { asking } from '../../../shell/widgets/questions.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { OverlayDialog } from '../../../toolkit/dialog.ts'
import { RowPanel } from '../../../toolkit/panel.ts'
import { MobileRadioButton, RadioGroup } from '../../../toolkit/radio-button.ts'

interface Choice {
  /** The id of the option that is chosen from the start. */
  chosen?: string | undefined
  /** It can only be confirmed. */
  isFixed?: boolean
  button?: string
}

/** Asks for one of a few options, given by their ids and texts; undefined when the user closes the question. */
export const askOption = (
  title: string,
  options: readonly (readonly [id: string, text: string])[],
  { chosen, isFixed = false, button = 'OK' }: Choice,
): Promise<string | undefined> => {
  const fill = (dialog: OverlayDialog, answer: (id: string) => void): void => {
    const group = new RadioGroup('VERTICAL')
    for (const [id, text] of options) {
      const option = new MobileRadioButton(id, text)
      option.setRadioButtonValue(id === chosen)
      if (isFixed) option.setRadioButtonEnabled(id === chosen)
      group.addRadioButton(option)
    }
    const ok = new MobileButton(button, () => {
      const option = group.getCheckedRadioButton()
      if (option) answer(option.inputId)
      else showToast('Please chose one', 1200)
    })
    const close = new MobileButton('Close', () => dialog.hidePopup()).asSecond()
    dialog.add(group, new RowPanel('dialog-buttons').add(ok, close))
  }
  return asking(title, fill, new OverlayDialog())
}
