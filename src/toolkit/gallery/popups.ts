import { BusyIndicator } from '../busy-indicator.ts'
import { MobileButton } from '../button.ts'
import { DialogPanel } from '../dialog.ts'
import { ask, MessageBoxBase, type Type, tell } from '../message-box.ts'
import { ColumnPanel, Panel, RowPanel, WidgetLabel } from '../panel.ts'
import { OverlayPopup } from '../popup.ts'
import { slideMenu } from '../slide-menu.ts'

function box(type: Type): void {
  const shown = new MessageBoxBase(type)
  shown.setMessageBoxText('The call of Dr. Meera Nair was saved on this phone and goes out with the next sync.')
  shown.showMessageBox()
  if (type === 'MESSAGE_ONLY') setTimeout(() => shown.hideMessageBox(), 2000)
}

function list(): MobileButton {
  const popup = new OverlayPopup(true)
  popup.add(new ColumnPanel().add(new WidgetLabel('Chennai'), new WidgetLabel('Kochi'), new WidgetLabel('Madurai')))
  const button = new MobileButton('List', () => popup.showPopupNextTo(button))
  return button
}

function dialog(): void {
  const popup = new DialogPanel()
  popup.setPopupCaption('Image Full View')
  popup.add(new WidgetLabel('A dialog with a caption and a close image.'))
  popup.centerPopup()
}

function busy(): void {
  const indicator = new BusyIndicator()
  indicator.showPopup()
  setTimeout(() => indicator.hidePopup(), 2000)
}

function menu(): void {
  slideMenu().setSlideMenuContent(new WidgetLabel('A tap beside the menu, a swipe to the left and Back close it.'))
  slideMenu().open()
}

const types: Type[] = ['CONFIRM', 'QUESTION', 'INFORMATION', 'WARNING', 'ERROR', 'ALERT', 'PLAIN', 'MESSAGE_ONLY']

export default () => ({
  'Message boxes': new Panel('wrap').add(...types.map(type => new MobileButton(type, () => box(type)))),
  'Question and answer': new MobileButton('Ask', async () => {
    const answer = await ask('Do you want to delete the draft?')
    await tell(`Answered: ${answer}`)
  }),
  Popups: new RowPanel().add(
    list(),
    new MobileButton('Dialog', dialog),
    new MobileButton('Busy', busy),
    new MobileButton('Side menu', menu),
  ),
})
