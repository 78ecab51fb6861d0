import { MobileButton, MobileImageButton } from '../button.ts'
import { CheckBox, MobileCheckBox, MobileCheckBoxGroup } from '../check-box.ts'
import { MobileFlipSwitch } from '../flip-switch.ts'
import { FormImage, MobileImage } from '../image.ts'
import { MobileLabel } from '../label.ts'
import { Link } from '../link.ts'
import { ColumnPanel, Panel, RowPanel } from '../panel.ts'
import { MobileProgressBar } from '../progress-bar.ts'
import { MobileRadioButton, MobileRadioGroup } from '../radio-button.ts'

function disabledButton(): MobileButton {
  const button = new MobileButton('Submit')
  button.setButtonEnabled(false)
  return button
}

function withMenu(): MobileButton {
  const button = new MobileButton('Reports')
  for (const name of ['Daily calls', 'Coverage']) button.contextMenu.addMenuItem(name, () => button.setButtonText(name))
  button.showMenuIcon()
  return button
}

function checks(alignment: 'VERTICAL' | 'HORIZONTAL'): MobileCheckBoxGroup {
  const group = new MobileCheckBoxGroup(alignment)
  for (const label of ['Samples', 'Leaflet', 'Gift']) group.addGroupCheckBox(new MobileCheckBox(label))
  group.checkGroupBox(new CheckBox('Leaflet'))
  return group
}

function months(): MobileRadioGroup {
  const group = new MobileRadioGroup()
  const current = new MobileRadioButton('thisMonth', 'Current Month')
  current.setRadioButtonValue(true)
  group.addRadioButton(current)
  group.addRadioButton(new MobileRadioButton('previousMonth', 'Last Month'))
  return group
}

function disabledChoices(): RowPanel {
  const box = new MobileCheckBox('Closed')
  box.setCheckBoxValue(true)
  box.setCheckBoxEnabled(false)
  const button = new MobileRadioButton('N', 'No')
  button.setRadioButtonEnabled(false)
  return new RowPanel().add(box, button)
}

function flip(on: string, off: string, value: boolean): MobileFlipSwitch {
  const widget = new MobileFlipSwitch()
  widget.setFlipSwitchOnText(on)
  widget.setFlipSwitchOffText(off)
  widget.setFlipSwitchSize('90px', '30px')
  widget.setFlipSwitchValue(value)
  return widget
}

function tappable(): MobileImage {
  const image = new MobileImage('resources/images/save.png', 'Save', () => {
    image.address = 'resources/images/tickIcon.png'
  })
  return image
}

function progress(value: number): MobileProgressBar {
  const bar = new MobileProgressBar()
  bar.setProgressMax(12)
  bar.setProgressValue(value)
  return bar
}

export default () => ({
  'Buttons, the last with a menu': new Panel('wrap').add(new MobileButton('Select'), disabledButton(), withMenu()),
  'Buttons with an image': new Panel('wrap').add(
    ...(['LEFT', 'RIGHT', 'TOP', 'BOTTOM'] as const).map(
      side => new MobileImageButton('resources/images/save.png', 'Save', side),
    ),
  ),
  'Check box': new RowPanel().add(new MobileCheckBox('Box first'), new CheckBox('Label first', 'LTR')),
  'Check boxes, vertical': checks('VERTICAL'),
  'Check boxes, horizontal': checks('HORIZONTAL'),
  'Radio buttons': months(),
  Disabled: disabledChoices(),
  'Flip switch': new RowPanel().add(flip('Plan', 'All', true), flip('Hide', 'More..', false)),
  'Label, link': new ColumnPanel().add(new MobileLabel('Dr. Meera Nair'), new Link('Lost My Password')),
  'Images, the second tappable': new RowPanel().add(new FormImage('resources/images/save.png'), tappable()),
  Progress: new ColumnPanel().add(progress(4), progress(12)),
})
