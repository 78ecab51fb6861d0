import { HospitalBedDetailsData } from '../../../records/hospitals.ts'
import { City } from '../../../records/organisation.ts'
import { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { Form } from '../form.ts'
import { FormRows } from '../form-rows.ts'
import { showToast } from '../toast.ts'

const cities = ['Kesarpur', 'Nilganga', 'Meherabad'].map(cityName =>
  new City().with({ cityCode: cityName.slice(0, 3), cityName }),
)

function form(section: boolean) {
  const fields = new Form<WholesellerMasterExt>([
    { kind: 'text', key: 'firmname', hint: 'Name *', upper: true, missing: 'Please enter the name' },
    { kind: 'lines', key: 'address', label: 'Address', hint: 'House and street' },
    { kind: 'choice', key: 'cityCode', hint: 'City *', shows: 'cityName', missing: 'Please select the city' },
    {
      kind: 'digits',
      key: 'postalCode',
      hint: 'Pin Code',
      check: pin => (pin.length === 6 ? undefined : 'Six digits'),
    },
    { kind: 'phone', key: 'phoneNumber', hint: 'Mobile Number' },
    { kind: 'date', key: 'dob', hint: 'Date of Birth' },
    { kind: 'rupees', key: 'paidAmount', hint: 'Amount' },
    { kind: 'options', key: 'status', label: 'Visits', options: { week: 'Weekly', month: 'Monthly', year: 'Yearly' } },
    { kind: 'picture', key: 'personImagePath', label: 'Photo *', section, missing: 'Please take a photo' },
  ])
  fields.offer('cityCode', cities)
  const save = new MobileButton('Save', () =>
    showToast(fields.fault() || fields.read(new WholesellerMasterExt()).getKeyValue(), 3000),
  )
  return { fields, panel: new Panel().add(fields, save) }
}

function filled() {
  const { fields, panel } = form(true)
  const record = new WholesellerMasterExt().with({
    firmname: 'Lotus Traders',
    address: '12 Old Market',
    cityCode: 'Nil',
  })
  fields.fill(record.with({ postalCode: '585102', dob: new Date(1980, 4, 17) }))
  return panel
}

function beds() {
  const rows = new FormRows({
    record: HospitalBedDetailsData,
    fields: [
      { kind: 'text', key: 'bedType', hint: 'Bed Type' },
      { kind: 'number', key: 'numberOfBed', hint: 'Number of Bed' },
    ],
    add: 'Add a bed type',
  })
  rows.set([new HospitalBedDetailsData().with({ bedType: 'ICU', numberOfBed: 12 })])
  rows.mark('Please enter every bed type once')
  return rows
}

export default () => ({
  Empty: form(false).panel,
  Filled: filled(),
  'Entries of one kind': beds(),
})
