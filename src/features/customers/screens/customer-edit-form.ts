import { MappedParties } from '../../../business/parties/mapped-parties.ts'
import type { FieldSettings } from '../../../business/parties/master-rules.ts'
import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import { PartyPosition } from '../../../business/parties/party-position.ts'
import { placeFields } from '../../../business/parties/place-lists.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { getOpenEndDate, getToday } from '../../../framework/days.ts'
import { type ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import { User } from '../../../framework/records/security.ts'
import { is } from '../../../framework/text.ts'
import type { Position } from '../../../platform/index.ts'
import { positionOf } from '../../../platform/places.ts'
import { CustomerGroupingData } from '../../../records/call-planning.ts'
import { type Customer, CustomerEducation } from '../../../records/customers.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { City, Country, State } from '../../../records/organisation.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { type FieldCheck, mobileFault } from '../../../shell/widgets/field-checks.ts'
import { FormRows } from '../../../shell/widgets/form-rows.ts'
import { changesSince } from '../changes.ts'
import { customerEditChecks, customerEditRequest, customerEntryOf } from '../customer-edit.ts'
import { CustomerEntry } from '../entries.ts'
import { askServer, isLocked, lockOf } from './ask-server.ts'
import { customerLists, described, speciality } from './customer-fields.ts'

const module = 'CUSTOMER_ONLINE_MODULE'

/** Registers a doctor on the server, or changes one. */
export class CustomerEditForm extends MasterScreen<CustomerEntry> {
  readonly #customer: Customer | undefined
  readonly #position = new PartyPosition()
  #specialities: readonly ListValue[] = []
  #chemists: readonly DealerDetail[] = []

  constructor(customer?: Customer) {
    super({
      pageId: 'CUSTOMER_EDIT_FORM',
      title: customer?.customerName ?? 'New Customer',
      entry: CustomerEntry,
      saved: `Customer details ${customer ? 'updated' : 'created'} successfully.`,
      places: { fixedPincode: true },
      modifies: Boolean(customer),
    })
    this.#customer = customer
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    const data = { LOCK_TYPE_DETAILS: lockOf('Customer Master'), SELECTED_CUSTOMER_DETAILS: this.#customer }
    return askServer(module, 'CUSTOMER_MASTER_ONLOAD_SERVICE', { data })
  }

  protected sections(settings: FieldSettings): MasterSection<CustomerEntry>[] {
    const address = {
      countryCode: 'Country*',
      stateCode: 'State*',
      districtCode: settings.hasDistricts ? 'District*' : undefined,
      cityCode: 'City*',
      locationCode: 'Area*',
      address: 'Address*',
      pincode: 'Pincode*',
    }
    return [
      {
        title: 'Customer Details',
        open: true,
        fields: [
          { kind: 'text', key: 'customerName', hint: 'Customer Name*', upper: true },
          described('customerType', 'Customer Type*'),
          described('gender', 'Gender ', 'Gender'),
          speciality,
          { kind: 'date', key: 'dateOfBirth', hint: 'DOB', named: 'DOB' },
          { kind: 'date', key: 'anniversary', hint: 'DOA', named: 'DOA' },
          ...(this.#customer ? [] : [{ kind: 'choice', key: 'groupID', hint: 'Group*', shows: 'groupName' } as const]),
          { kind: 'number', key: 'potential', hint: 'Potential', named: 'Potential' },
          { kind: 'text', key: 'registrationNo', hint: 'RegNo', upper: true, named: 'Reg.No' },
          { kind: 'text', key: 'qualification', hint: 'Qualification', upper: true, named: 'Qualification' },
          described('maritalStatus', 'Marital', 'Marital'),
          { kind: 'email', key: 'email', hint: 'Email ID', required: settings.names('Email ID') },
          {
            kind: 'phone',
            key: 'phone',
            hint: 'Mobile No ',
            check: mobileFault,
            required: settings.names('Mobile No'),
          },
          { kind: 'date', key: 'startDate', hint: 'Start Date', named: 'Start Date' },
          { kind: 'date', key: 'endDate', hint: 'End Date', named: 'End Date' },
          { kind: 'time', key: 'availableTime', hint: 'Available Time', named: 'Time' },
        ],
      },
      {
        title: 'Customer Address',
        fields: [
          { ...described('practiceType', 'Practice Type'), required: true },
          { kind: 'text', key: 'clinicName', hint: 'Clinic Name', named: 'Clinic Name' },
          ...placeFields(address),
        ],
      },
      {
        title: 'Professional Details',
        fields: [
          {
            kind: 'records',
            key: 'education',
            part: new FormRows({
              record: CustomerEducation,
              fields: [
                { kind: 'text', key: 'university', hint: 'University' },
                { kind: 'text', key: 'courseName', hint: 'Qualification' },
              ],
              add: 'Add',
            }),
          },
        ],
      },
      { title: 'Chemist Mapping', open: true, fields: [{ kind: 'records', key: 'chemists', part: this.#mapping() }] },
    ]
  }

  protected checks(settings: FieldSettings, before: CustomerEntry | undefined): FieldCheck<CustomerEntry>[] {
    // A stored doctor stays one, also when the server has answered nothing of him: his group isn't asked here.
    return customerEditChecks(settings, before ?? (this.#customer && new CustomerEntry()))
  }

  protected override fresh(): CustomerEntry {
    return new CustomerEntry().with({ startDate: getToday(), endDate: getOpenEndDate() })
  }

  protected override canSave(answer: FrameworkContext): boolean {
    const [approval] = answer.list(SystemParameterData, 'CUSTOMER_LOCK_APPROVAL')
    return !is(approval?.value, 'true') || isLocked(answer)
  }

  protected override opened(answer: FrameworkContext): CustomerEntry | undefined {
    const lists = customerLists(answer, 'CUSTOMER_TYPE_LIST_DATA')
    this.#specialities = lists.specialityCode ?? []
    for (const [field, choices] of Object.entries(lists)) this.offer(field, choices)
    this.offer('groupID', answer.list(CustomerGroupingData, 'GROUPING_LIST'))
    const entry = customerEntryOf(answer)
    this.#chemists = entry?.chemists ?? []
    return entry
  }

  protected async send(entry: CustomerEntry, before: CustomerEntry | undefined): Promise<FrameworkContext> {
    const stored = this.#customer && { customer: this.#customer, chemists: this.#chemists }
    // A doctor who was found once stays there.
    const position = positionOf(this.#customer) ? undefined : await this.#position.findAtSave()
    const now = new Date()
    const requestOf = (from: CustomerEntry, position?: Position) =>
      customerEditRequest(from, { specialities: this.#specialities, position, stored }, now)
    const all = requestOf(entry, position)
    const { data, lists } = before ? changesSince(all, requestOf(before)) : all
    const USER = new User().with({ employeeID: getLoggedInEmployee().employeeCode })
    const sent = { data: { ...data, USER }, lists }
    const [area, action] = stored ? [module, 'UPDATE_CUSTOMER_DETAILS'] : ['CRM_MODULE', 'SAVE_Q_CUSTOMER_DETAILS']
    return askServer(area, action, sent, this.saving)
  }

  #mapping(): MappedParties<DealerDetail> {
    return new MappedParties({
      record: DealerDetail,
      code: chemist => chemist.dealerCode,
      name: chemist => chemist.dealerName,
      button: 'Search',
      find: () => this.#searchChemists(),
      page: {
        pageId: 'Chemist Mapping Details',
        title: 'Chemist Details',
        search: 'Chemist Name',
        more: chemist => [chemist.locationName],
        fixed: ({ dealerCode }) => this.#chemists.some(stored => stored.dealerCode === dealerCode),
      },
    })
  }

  async #searchChemists(): Promise<readonly DealerDetail[] | undefined> {
    const { countryCode, stateCode, cityCode } = this.read()
    const data = {
      CHEMIST_MASTER_DATA: new DealerDetail(),
      COUNTRY_DETAILS: new Country().with({ countryCode }),
      STATE_DETAILS: new State().with({ stateCode }),
      CITY_DETAILS: new City().with({ cityCode }),
      DEALER_DETAIL: new DealerDetail().with({ dealerType: 'Chemist' }),
    }
    const answer = await askServer(module, 'SEARCH_CHEMIST_LIST', { data })
    return answer.ok ? answer.list(DealerDetail, 'CHEMIST_LIST') : undefined
  }
}
