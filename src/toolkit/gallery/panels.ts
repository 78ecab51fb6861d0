import { ColumnPanel, RowPanel, WidgetLabel } from '../panel.ts'
import { RecordListPanel } from '../record-list.ts'
import { SpinnerField } from '../spinner.ts'
import { GridPanel } from '../table.ts'

const labels = (...texts: string[]) => texts.map(text => new WidgetLabel(text))

function records(...items: string[]): RecordListPanel<string> {
  const list = new RecordListPanel<string>(text => new ColumnPanel().add(new WidgetLabel(text)))
  list.setRecordListItems(items)
  return list
}

function grid(): GridPanel {
  const panel = new GridPanel(2, 2)
  for (const label of labels('Last sync', '12-03-2025', 'Last expense', '10-03-2025')) panel.addGridCell(label)
  return panel
}

function spinner(layout?: 'UP_DOWN'): SpinnerField {
  const field = new SpinnerField(layout)
  let year = 2025
  const step = (by: number) => {
    year += by
    field.text = String(year)
  }
  step(0)
  field.previous.on('click', () => step(-1))
  field.next.on('click', () => step(1))
  return field
}

export default () => ({
  Column: new ColumnPanel().add(...labels('Dr. Meera Nair', 'Cardiologist')),
  Row: new RowPanel().add(...labels('Target', '12', 'Met', '9')),
  Grid: grid(),
  'Record list': records('Lakshmi Medicals', 'City Care Chemist', 'Sun Pharmacy'),
  'Empty record list': records(),
  'Spinner, left and right': spinner(),
  'Spinner, up and down': spinner('UP_DOWN'),
})
