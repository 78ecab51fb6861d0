import { BusinessData } from '../../framework/record.ts'
import { AccordionMenu, AccordionMenuBar, AccordionMenuItems } from '../accordion-menu.ts'
import { ComboField, MobileComboField } from '../combo-field.ts'
import { ListView } from '../list-view.ts'
import { ColumnPanel, type Panel } from '../panel.ts'
import { MobileTimerField, TimerField } from '../timer-field.ts'

const record = (name: string) => new BusinessData().setPropertyValue('name', name)
const cities = ['Chennai', 'Coimbatore', 'Erode', 'Kochi', 'Madurai', 'Salem', 'Tiruchirappalli', 'Vellore'].map(record)
const doctors = Array.from({ length: 5000 }, (_, i) =>
  record(`Dr. ${['Meera Nair', 'Anil Kumar', 'Sunita Rao', 'Ramesh Iyer'][i % 4]}, clinic ${i + 1}`),
)

function combo(field: ComboField, placeholder: string, records = cities, chosen: number[] = []): ComboField {
  field.setFieldPlaceholder(placeholder)
  field.setComboListData(records)
  for (const index of chosen) field.selectComboItem(records[index] ?? null)
  return field
}

function typed(field: ComboField): ComboField {
  field.enableComboTypeAhead()
  return field
}

function states(): Panel {
  const required = combo(new MobileComboField('name', 'City'), 'City')
  required.setComboRequired()
  required.setFieldWrong(true)
  const disabled = combo(new MobileComboField('name', 'City'), 'City', cities, [3])
  disabled.setComboEnabled(false)
  return new ColumnPanel().add(required, disabled)
}

function timers(): Panel {
  const chosen = new MobileTimerField('Available Time')
  chosen.setTimerFieldValue('10:30')
  const small = new TimerField({ interval: 'THIRTY' })
  small.setFieldPlaceholder('Half hours')
  return new ColumnPanel().add(chosen, small)
}

function list(ticked?: (name: string) => boolean): ListView<string> {
  const view = new ListView<string>({ text: name => name, ticked })
  view.setListRows(['Samples', 'Leaflet', 'Gift with a name that is much longer than the others and needs two lines'])
  view.moveListSelection(1)
  return view
}

function menu(): AccordionMenuBar {
  const bar = new AccordionMenuBar()
  for (const [title, ...items] of [
    ['Calls', 'Daily call report', 'Call planner'],
    ['Tools', 'Content Download', 'Synchronize'],
  ]) {
    const group = new AccordionMenu()
    group.setAccordionMenuTitle(title ?? '')
    group.items.add(...items.map(item => new AccordionMenuItems(item, 'resources/menuIcons/calendar.png')))
    bar.addAccordionMenu(group)
  }
  const first = bar.children[0]
  if (first instanceof AccordionMenu) first.expanded = true
  return bar
}

export default () => ({
  'Choice from a sheet': new ColumnPanel().add(
    combo(new MobileComboField('name'), 'Select city'),
    combo(new MobileComboField('name', 'City'), 'City', cities, [4]),
    combo(new MobileComboField('name', 'Covered cities', 'MULTIPLE'), 'None yet', cities, [0, 4]),
  ),
  'Typed and filtered, 5,000 records': typed(combo(new MobileComboField('name'), 'Type a name', doctors)),
  'Required, disabled': states(),
  'List below the field': combo(new ComboField('name'), 'City'),
  Times: timers(),
  'List, one choice': list(),
  'List, several choices': list(name => name !== 'Leaflet'),
  'Menu groups': menu(),
})
