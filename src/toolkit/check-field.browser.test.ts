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
  const groups = [new MobileRadioGroup(), new MobileRadioGroup()]
  const [yes, no, other] = ['Y', 'N', 'Y'].map(id => new MobileRadioButton(id, 'Same label')) as MobileRadioButton[]
  groups[0]?.addRadioButton(yes as MobileRadioButton)
  groups[0]?.addRadioButton(no as MobileRadioButton)
  groups[1]?.addRadioButton(other as MobileRadioButton)
  const elsewhere = new Panel().add(no as MobileRadioButton)
  document.body.append(...groups.map(group => group.el), elsewhere.el)
  expect(groups[0]?.getCheckedRadioButton()).toBeNull()
  for (const button of [other, yes, no]) await userEvent.click((button as MobileRadioButton).el)
  expect(groups.map(group => group.getCheckedRadioButton())).toEqual([no, other])
})

test("a flip switch turns after the screen's handlers, which can refuse the change", () => {
  const flip = new FlipSwitch()
  flip.setFlipSwitchOffText('All')
  const seen: boolean[] = []
  const end = flip.on('click', () => seen.push(flip.value))
  flip.el.click()
  flip.el.click()
  expect(seen).toEqual([true, false])
  end()
  flip.on('click', () => flip.setFlipSwitchValue(!flip.value))
  flip.el.click()
  expect([flip.value, flip.el.textContent]).toEqual([true, 'On'])
  flip.setFlipSwitchValue(false)
  expect(flip.el.textContent).toBe('All')
})
