import { CalendarWidget, MobileCalendarWidget } from '../calendar.ts'
import { DateField, MobileDateField } from '../date-field.ts'
import { ColumnPanel } from '../panel.ts'

function date(label: string, ...steps: ((field: MobileDateField) => void)[]): MobileDateField {
  const field = new MobileDateField(label)
  field.setFieldPlaceholder('dd-MM-yyyy')
  for (const step of steps) step(field)
  return field
}

function calendar(widget: CalendarWidget): CalendarWidget {
  widget.chosenDay = new Date(2025, 2, 12)
  widget.setCalendarDate(widget.chosenDay)
  return widget
}

export default () => ({
  'Empty, filled': new ColumnPanel().add(
    date('Leave From', field => field.setDateFieldRequired()),
    date('Leave To', field => field.setDateFieldValue(new Date())),
  ),
  'Wrong, disabled': new ColumnPanel().add(
    date('Leave From', field => {
      field.setFieldText('12th March')
      field.readDateFieldInput()
    }),
    date('Leave To', field => {
      field.setDateFieldValue(new Date(2025, 2, 14))
      field.setDateFieldEnabled(false)
    }),
  ),
  'Small field': new DateField(),
  'Phone calendar': calendar(new MobileCalendarWidget()),
  'Calendar with stacked arrows': calendar(new CalendarWidget()),
})
