import { AmountField, MobileAmountField } from '../amount-field.ts'
import type { FieldContainer } from '../field.ts'
import { picture } from '../icons.ts'
import { IntegerField, MobileIntegerField } from '../integer-field.ts'
import { ColumnPanel, RowPanel } from '../panel.ts'
import { MobilePasswordField, PasswordField } from '../password-field.ts'
import { MobileTextArea } from '../text-area.ts'
import { MobileTextField, mobileNumberValidator, TextField } from '../text-field.ts'

function set<F extends FieldContainer<never>>(field: F, ...steps: ((field: F) => void)[]): F {
  for (const step of steps) step(field)
  return field
}

const text = (value: string) => (field: FieldContainer<never>) => field.setFieldText(value)
const hint = (value: string) => (field: FieldContainer<never>) => field.setFieldPlaceholder(value)
const required = (field: FieldContainer<never>) => field.setFieldRequired()
const touched = (field: FieldContainer<never>) => field.getFieldInput().dispatchEvent(new Event('blur'))
const disabled = (field: FieldContainer<never>) => field.setFieldEnabled(false)

const fullWidth = (field: FieldContainer<never>) => field.setFieldWidth('100%')

export default () => ({
  'Empty, filled, disabled': new ColumnPanel().add(
    set(new MobileTextField(), hint('Shop name')),
    set(new MobileTextField(), text('Lakshmi Medicals')),
    set(new MobileTextField(), text('Lakshmi Medicals'), disabled),
  ),
  'With label': new ColumnPanel().add(
    set(new MobileTextField('Landmark'), text('Opposite the bus stand')),
    set(new MobileTextField('Contact name'), required),
    set(new MobileTextField('Unique ID Number of the outlet'), required, text('TN-4471')),
  ),
  'Wrong, and why': new ColumnPanel().add(
    set(new MobileTextField('Contact name'), required, touched),
    set(
      new MobileTextField('Mobile No', 'number'),
      text('98400123'),
      field => field.addFieldValidator(mobileNumberValidator),
      touched,
    ),
    set(new MobileTextField('E-Mail', 'email'), text('meera.nair@'), touched),
    set(new MobileAmountField('RUPEE'), text('12.5.1'), touched),
    set(new MobileTextArea(), hint('Remarks *'), required, touched),
  ),
  'Label on each side': new ColumnPanel().add(
    ...(['LEFT', 'RIGHT', 'TOP', 'BOTTOM'] as const).map(labelSide =>
      set(new TextField({ label: 'City', labelSide, phone: true }), text('Madurai')),
    ),
  ),
  Amounts: new ColumnPanel().add(
    set(new MobileAmountField('RUPEE'), field => field.setAmountValue(1250)),
    set(new MobileAmountField('PERCENT'), field => field.setAmountValue(12.5)),
    set(new MobileAmountField(), field => field.setAmountValue(null)),
    set(new AmountField({ label: 'Amount Paid ', currency: 'RUPEE', phone: true }), required),
  ),
  'Whole numbers': new ColumnPanel().add(
    set(new MobileIntegerField(), hint('Quantity')),
    set(new MobileIntegerField('Potential'), text('120')),
    new RowPanel().add(
      ...['Qty', 'Free', 'Closing'].map(name =>
        set(new IntegerField(), hint(name), field => field.setFieldWidth('30%')),
      ),
    ),
  ),
  Login: new ColumnPanel().add(
    set(new TextField({ icon: picture('userName'), iconSide: 'LEFT' }), hint('User Name'), fullWidth),
    set(new PasswordField({ icon: picture('password'), iconSide: 'LEFT' }), text('secret word'), fullWidth),
    set(new MobilePasswordField(), hint('New password')),
  ),
  'Several lines': new ColumnPanel().add(
    set(new MobileTextArea(), hint('Remarks *')),
    set(new MobileTextArea(), text('Asked for the new dosage leaflet.\nWants samples before the 12th.')),
    set(new MobileTextArea(), text('Clinic closed'), disabled),
  ),
})
