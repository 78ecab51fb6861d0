import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { CheckBox, CheckBoxGroup } from './check-box.ts'
import { FlipSwitch } from './flip-switch.ts'
import { Panel } from './panel.ts'
import { MobileRadioButton, MobileRadioGroup } from './radio-button.ts'

afterEach(() => document.body.replaceChildren())

test('of two boxes with the same label each counts for itself', async () => {
  const group = new CheckBoxGroup('VERTICAL')
  const boxes = ['North', 'South', 'North', 'NORTH'].map(label => new CheckBox(label))
  for (const box of boxes) group.addGroupCheckBox(box)
  document.body.append(group.el)
  const [first, south] = boxes as [CheckBox, CheckBox]
  const heard: boolean[] = []
  first.on('value', ticked => heard.push(ticked))
  await userEvent.click(first.el)
  await userEvent.click(south.el)
  expect(group.getCheckedBoxes()).toEqual([first, south])
  first.setCheckBoxValue(null, true)
  expect(heard).toEqual([true, false])
  group.checkGroupBox(first)
  expect(group.getCheckedLabels()).toEqual(['North', 'South', 'North', 'NORTH'])
})

test('of a radio group one button is chosen, wherever a screen puts it', async () => {
  const group = new MobileRadioGroup()
  const yes = new MobileRadioButton('Y', 'Same label')
  const no = new MobileRadioButton('N', 'Same label')
  group.addRadioButton(yes)
  group.addRadioButton(no)
  const otherGroup = new MobileRadioGroup()
  const other = new MobileRadioButton('Y', 'Same label')
  otherGroup.addRadioButton(other)
  const elsewhere = new Panel().add(no)
  document.body.append(group.el, otherGroup.el, elsewhere.el)
  expect(group.getCheckedRadioButton()).toBeNull()
  for (const button of [other, yes, no]) await userEvent.click(button.el)
  expect([group.getCheckedRadioButton(), otherGroup.getCheckedRadioButton()]).toEqual([no, other])
})

test("a flip switch turns after the screen's handlers, which can refuse the change", () => {
  const flip = new FlipSwitch()
  flip.setFlipSwitchOffText('All')
  const seen: boolean[] = []
  const end = flip.on('click', () => seen.push(flip.value))
  const turned: boolean[] = []
  flip.on('value', on => turned.push(on))
  flip.el.click()
  flip.el.click()
  expect([seen, turned]).toEqual([
    [true, false],
    [false, true],
  ])
  end()
  flip.on('click', () => flip.setFlipSwitchValue(!flip.value))
  flip.el.click()
  expect([flip.value, flip.el.textContent]).toEqual([true, 'On'])
  flip.setFlipSwitchValue(false)
  expect(flip.el.textContent).toBe('All')
})
