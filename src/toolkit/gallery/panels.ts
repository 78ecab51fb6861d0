import { MobileImage } from '../image.ts'
import { PageHeader, PageToolbar } from '../page.ts'
import { ColumnPanel, RowPanel, WidgetLabel } from '../panel.ts'
import { RecordListPanel } from '../record-list.ts'
import { SpinnerField } from '../spinner.ts'
import { TableWidget } from '../table.ts'

const labels = (...texts: string[]) => texts.map(text => new WidgetLabel(text))

function records(...items: string[]): RecordListPanel<string> {
  const list = new RecordListPanel<string>(text => new ColumnPanel().add(new WidgetLabel(text)))
  list.setRecordListItems(items)
  return list
}

function header(): PageHeader {
  const shown = new PageHeader()
  shown.setPageHeaderLeftWidget(new MobileImage('resources/images/back.png', 'Back'))
  shown.setPageHeaderTitle('A title that is longer than its place')
  const toolbar = new PageToolbar()
  for (const icon of ['clear', 'save'])
    toolbar.addToolbarItem(new MobileImage(`resources/images/icon/${icon}.png`, icon))
  shown.setPageHeaderToolbar(toolbar)
  shown.el.style.cssText = 'background: var(--primary); color: var(--on-primary)'
  return shown
}

function table(): TableWidget {
  const shown = new TableWidget()
  for (const [row, texts] of [labels('Last sync', '12-03-2025'), labels('Last expense', '10-03-2025')].entries())
    for (const [column, label] of texts.entries()) shown.setCell(row, column, label)
  return shown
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
  'Page header': header(),
  Column: new ColumnPanel().add(...labels('Dr. Meera Nair', 'Cardiologist')),
  Row: new RowPanel().add(...labels('Target', '12', 'Met', '9')),
  Table: table(),
  'Record list': records('Lakshmi Medicals', 'City Care Chemist', 'Star Medicals'),
  'Empty record list': records(),
  'Spinner, left and right': spinner(),
  'Spinner, up and down': spinner('UP_DOWN'),
})
