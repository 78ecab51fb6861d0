import { mappedHospitals } from '../../../business/parties/mapped-hospitals.ts'
import type { FieldSettings } from '../../../business/parties/master-rules.ts'
import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import { PartyPosition } from '../../../business/parties/party-position.ts'
import { placeFields } from '../../../business/parties/place-lists.ts'
import { sendPicture } from '../../../business/pictures/send-picture.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { getOpenEndDate, getToday } from '../../../framework/days.ts'
import type { ListValue } from '../../../framework/records/foundation.ts'
import { PostalAddress } from '../../../records/contact.ts'
import { City, Country, Location, State } from '../../../records/organisation.ts'
import { askingUser } from '../../../shell/login-session.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { request } from '../../../shell/request.ts'
import { type FieldCheck, mobileFault } from '../../../shell/widgets/field-checks.ts'
import { type CustomerAbout, customerMasterChecks, customerMasterRequest } from '../customer-master.ts'
import { CustomerEntry } from '../entries.ts'
import { customerLists, described, speciality } from './customer-fields.ts'

/** Registers a doctor: with the phone's lists and a city that is typed, or `online` with the server's lists. */
export class CustomerMasterScreen extends MasterScreen<CustomerEntry> {
  readonly #online: boolean
  readonly #position = new PartyPosition()
  #specialities: readonly ListValue[] = []

  constructor(online: boolean) {
    super({
      pageId: 'CUSTOMER_MASTER',
      title: 'CustomerMaster',
      entry: CustomerEntry,
      saved: 'Customer details created successfully.',
    })
    this.#online = online
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    return request('CALL_MANAGER', 'HOSPITAL_MASTER_ONLOAD_SERVICE', {}, { remote: this.#online })
  }

  protected sections({ hasDistricts, hasPictures }: FieldSettings): MasterSection<CustomerEntry>[] {
    const texts = {
      countryCode: 'Country*',
      stateCode: 'State*',
      districtCode: hasDistricts ? 'District*' : undefined,
      ...(this.#online ? { cityCode: 'City*', locationCode: 'Area*' } : { cityName: 'City*', locationName: 'Area*' }),
      address: 'Address',
      pincode: 'Pincode*',
    }
    const pictures: MasterSection<CustomerEntry> = {
      title: 'Customer Images',
      fields: [
        { kind: 'picture', key: 'photo', label: 'Customer' },
        { kind: 'picture', key: 'visitingCard', label: 'Visiting Card' },
      ],
    }
    return [
      {
        title: 'Customer Details',
        fields: [
          { kind: 'text', key: 'customerName', hint: 'Customer Name', upper: true, named: 'Customer Name' },
          described('gender', 'Gender ', 'Gender'),
          speciality,
          { kind: 'date', key: 'dateOfBirth', hint: 'DOB', named: 'DOB', required: false },
          { kind: 'date', key: 'anniversary', hint: 'DOA', named: 'DOA', required: false },
          { kind: 'text', key: 'qualification', hint: 'Qualification', upper: true, named: 'Qualification' },
          described('customerType', 'Customer Type', 'Customer Type'),
          { kind: 'email', key: 'email', hint: 'Email ID' },
          { kind: 'phone', key: 'phone', hint: 'Mobile No ', check: mobileFault },
          { kind: 'number', key: 'potential', hint: 'Potential', named: 'Potential' },
          { kind: 'text', key: 'registrationNo', hint: 'Reg.No', named: 'Reg.No' },
          described('maritalStatus', 'Marital', 'Marital'),
          { kind: 'date', key: 'startDate', hint: 'Start Date', named: 'Start Date' },
          { kind: 'date', key: 'endDate', hint: 'End Date', named: 'End Date' },
        ],
      },
      {
        title: 'Customer Address',
        fields: [...placeFields(texts), { kind: 'check', key: 'sameAddress', label: 'same as Hospital Address' }],
      },
      ...(hasPictures ? [pictures] : []),
      {
        title: 'Hospital Mapping',
        open: true,
        fields: [{ kind: 'records', key: 'hospitals', part: mappedHospitals('Search', this.#online) }],
      },
    ]
  }

  protected checks(settings: FieldSettings): FieldCheck<CustomerEntry>[] {
    return customerMasterChecks(settings, this.#online)
  }

  protected override fresh(): CustomerEntry {
    return new CustomerEntry().with({ startDate: getToday(), endDate: getOpenEndDate() })
  }

  protected override opened(answer: FrameworkContext): undefined {
    const lists = customerLists(answer, 'PRACTISE_TYPE')
    this.#specialities = lists.specialityCode ?? []
    for (const [field, choices] of Object.entries(lists)) this.offer(field, choices)
  }

  protected override changed(field: string): void {
    if (field === 'sameAddress' && this.read().sameAddress) this.#copyHospitalAddress()
  }

  protected async send(entry: CustomerEntry): Promise<FrameworkContext | undefined> {
    const position = await this.#position.findAtSave()
    const sent: CustomerAbout['sent'] = {}
    const kinds = { photo: 'Customer', visitingCard: 'VisitingCard' } as const
    for (const key of ['photo', 'visitingCard'] as const) {
      const path = entry[key]
      if (!path || !this.#online) continue
      sent[key] = await sendPicture(path, kinds[key] + (entry.customerName ?? ''))
      if (!sent[key]) return undefined
    }
    const about = { specialities: this.#specialities, position, sent }
    const { data, lists } = customerMasterRequest(entry, about)
    const options = { lists, saving: this.saving }
    const USER = askingUser()
    const answer = await request('CRM', 'CUSTOMER_MASTER_SAVE_MOBILE_SERVICE', { ...data, USER }, options)
    if (answer.ok && !this.#online && (entry.photo || entry.visitingCard)) sendPictures()
    return answer
  }

  async #copyHospitalAddress(): Promise<void> {
    const [hospital] = this.read().hospitals ?? []
    const lists = { SELECTED_HOSPITAL_LIST: hospital ? [hospital] : [] }
    const answer = await request('CALL_MANAGER', 'GET_HOSPITAL_ADDRESS_DETAILS', {}, { lists, remote: this.#online })
    const entry = this.read()
    if (!answer.ok) return this.fill(entry.with({ sameAddress: false }))
    const [address] = answer.list(PostalAddress, 'POSTAL_ADDRESS_LIST')
    const [country] = answer.list(Country, 'COUNTRY_LIST')
    const [state] = answer.list(State, 'STATE_LIST')
    const [city] = answer.list(City, 'CITY_LIST')
    const [area] = answer.list(Location, 'LOCATION_LIST')
    this.fill(
      entry.with({
        countryCode: country?.countryCode ?? entry.countryCode,
        stateCode: state?.stateCode ?? entry.stateCode,
        districtCode: city?.districtCode ?? entry.districtCode,
        cityCode: city?.cityCode ?? entry.cityCode,
        cityName: city?.cityName ?? entry.cityName,
        locationCode: area?.areaCode ?? entry.locationCode,
        locationName: area?.areaName ?? entry.locationName,
        address: address?.address1 ?? entry.address,
        pincode: address?.postalCode ?? entry.pincode,
      }),
    )
  }
}
