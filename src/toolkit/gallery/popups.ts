import { BusyIndicator } from '../busy-indicator.ts'
import { DialogPanel } from '../dialog.ts'
import { ask, MessageBoxBase, type Type, tell } from '../message-box.ts'
import { type AnyWidget, ColumnPanel, Panel, RowPanel, WidgetLabel } from '../panel.ts'
import { OverlayPopup } from '../popup.ts'
import { slideMenu } from '../slide-menu.ts'
import { element, Widget } from '../widget.ts'

function button(text: string, tap: (button: AnyWidget) => void): AnyWidget {
  const widget = new Widget(element('button', 'movra_vko_button', text))
  widget.on('click', () => tap(widget))
  return widget
}

function box(type: Type): void {
  const shown = new MessageBoxBase(type)
  shown.setMessageBoxText('The call of Dr. Meera Nair was saved on this phone and goes out with the next sync.')
  shown.showMessageBox()
  if (type === 'MESSAGE_ONLY') setTimeout(() => shown.hideMessageBox(), 2000)
}

function list(anchor: AnyWidget): void {
  const popup = new OverlayPopup(true)
  popup.add(new ColumnPanel().add(new WidgetLabel('Chennai'), new WidgetLabel('Kochi'), new WidgetLabel('Madurai')))
  popup.showPopupNextTo(anchor)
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
  'Message boxes': new Panel('wrap').add(...types.map(type => button(type, () => box(type)))),
  'Question and answer': button('Ask', async () => {
    const answer = await ask('Do you want to delete the draft?')
    await tell(`Answered: ${answer}`)
  }),
  Popups: new RowPanel().add(
    button('List', list),
    button('Dialog', dialog),
    button('Busy', busy),
    button('Side menu', menu),
  ),
})
