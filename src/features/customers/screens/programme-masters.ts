import { mappedHospitals } from '../../../business/parties/mapped-hospitals.ts'
import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import { placeFields } from '../../../business/parties/place-lists.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { getToday } from '../../../framework/days.ts'
import { newNumericId } from '../../../framework/ids.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { HospitalMasterData } from '../../../records/hospitals.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { request } from '../../../shell/request.ts'
import type { FieldCheck } from '../../../shell/widgets/field-checks.ts'
import { FormRows } from '../../../shell/widgets/form-rows.ts'
import { ProgrammeCustomerEntry, ProgrammeDocument, ProgrammeHospitalEntry, ProgrammeOrderEntry } from '../entries.ts'
import {
  programmeCustomerChecks,
  programmeCustomerRequest,
  programmeHospitalChecks,
  programmeHospitalRequest,
  programmeOrderChecks,
  programmeOrderRequest,
} from '../programme.ts'

const module = 'CUSTOMER_PROGRAMME'

/** Registers a doctor of the programme, who has a code there. */
export class ProgrammeCustomerMasterScreen extends MasterScreen<ProgrammeCustomerEntry> {
  #specialities: readonly ListValue[] = []
  /** The same at each try for a doctor, as a further try with other entries would be told to the user. */
  #placeId = newNumericId()

  constructor() {
    super({
      pageId: 'PELLAVO_CUSTOMER_MASTER',
      title: 'Customer Master',
      entry: ProgrammeCustomerEntry,
      saved: 'Customer details created successfully.',
    })
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    return request(module, 'PROGRAMME_CUSTOMER_ONLOAD_SERVICE')
  }

  protected sections(): MasterSection<ProgrammeCustomerEntry>[] {
    const choice = { kind: 'choice', shows: 'description', keeps: 'code' } as const
    return [
      {
        fields: [
          { kind: 'text', key: 'customerName', label: 'Doctor Name*', hint: 'Doctor Name', upper: true },
          { ...choice, key: 'specialityCode', label: 'Speciality *', hint: 'Speciality' },
          { kind: 'text', key: 'customerCode', label: 'Soravi Code *', hint: 'Soravi Code *', upper: true },
          { ...choice, key: 'engagement', label: 'Engagement *', hint: 'Engagement' },
          { kind: 'digits', key: 'visits', label: 'Number of Visits', hint: 'Number of Visits' },
          { kind: 'records', key: 'hospitals', part: mappedHospitals('Add', false, 'Hospital Mapping') },
        ],
      },
    ]
  }

  protected checks(): FieldCheck<ProgrammeCustomerEntry>[] {
    return programmeCustomerChecks
  }

  protected override changed(field: keyof ProgrammeCustomerEntry & string): void {
    if (field === 'customerCode') this.#placeId = newNumericId()
  }

  protected override opened(answer: FrameworkContext): undefined {
    this.#specialities = answer.list(ListValue, 'SPECIALITY_LIST_DATA')
    this.offer('specialityCode', this.#specialities)
    this.offer('engagement', answer.list(ListValue, 'ENGAGEMENT_LIST_DATA'))
  }

  protected send(entry: ProgrammeCustomerEntry): Promise<FrameworkContext> {
    const { data, lists } = programmeCustomerRequest(entry, this.#specialities, getLoggedInEmployee(), this.#placeId)
    return request(module, 'SAVE_PROGRAMME_CUSTOMER', data, { lists, saving: this.saving })
  }
}

/** Registers a hospital of the programme with those who decide there. */
export class ProgrammeHospitalMasterScreen extends MasterScreen<ProgrammeHospitalEntry> {
  constructor() {
    super({
      pageId: 'PELLAVO_HOSPITAL_MASTER',
      title: 'Hospital Master',
      entry: ProgrammeHospitalEntry,
      saved: 'Hospital Master Created Successfully',
      places: { preset: 'country' },
    })
    this.open()
  }

  protected override get leadsHome(): boolean {
    return true
  }

  protected override load(): Promise<FrameworkContext> {
    return request(module, 'PROGRAMME_HOSPITAL_ONLOAD_SERVICE')
  }

  protected sections(): MasterSection<ProgrammeHospitalEntry>[] {
    const text = (key: 'accountName' | 'decider' | 'buyer', hint: string, label: string) =>
      ({ kind: 'text', key, label, hint, upper: true }) as const
    const number = (key: 'deciderPhone' | 'buyerPhone', label: string) =>
      ({ kind: 'phone', key, label, hint: label }) as const
    return [
      {
        fields: [
          text('accountName', 'Account Name', 'Account Name *'),
          ...placeFields({ countryCode: 'Country *', stateCode: 'State *', cityCode: 'City*' }, true),
          text('decider', 'Key Decision Maker', 'Key Decision Maker*'),
          number('deciderPhone', 'Key Decision Maker Mob.No'),
          text('buyer', 'Purchase Manager', 'Purchase Manager*'),
          number('buyerPhone', 'Purchase Manager Mob.No'),
        ],
      },
    ]
  }

  protected checks(): FieldCheck<ProgrammeHospitalEntry>[] {
    return programmeHospitalChecks
  }

  protected override opened(): undefined {
    this.settle('countryCode')
  }

  protected send(entry: ProgrammeHospitalEntry): Promise<FrameworkContext> {
    const { data, lists } = programmeHospitalRequest(entry, this.cityName(entry.cityCode), getLoggedInEmployee())
    return request(module, 'SAVE_PROGRAMME_HOSPITAL', data, { lists, saving: this.saving })
  }
}

/** What a doctor of the programme was given, with pictures of the papers. */
export class ProgrammeCustomerOrderScreen extends MasterScreen<ProgrammeOrderEntry> {
  readonly #customer: HospitalMasterData

  constructor(customer: HospitalMasterData) {
    super({
      pageId: 'PELLAVO_CUSTOMER_ORDER_SCREEN_FOR_SELECTED_CUSTOMER',
      title: 'Customer Order',
      entry: ProgrammeOrderEntry,
      saved: 'Customer order saved successfully.',
      about: customer.customerCode,
    })
    this.#customer = customer
    this.open()
  }

  protected sections(): MasterSection<ProgrammeOrderEntry>[] {
    const documents = new FormRows({
      record: ProgrammeDocument,
      fields: [
        { kind: 'picture', key: 'localFilePath' },
        { kind: 'text', key: 'remarks', hint: 'Document Remarks' },
      ],
      add: 'Add a document',
    })
    return [
      {
        fields: [
          { kind: 'text', key: 'rxUpdate', label: 'Rx Update *', hint: 'Rx Update *' },
          { kind: 'amount', key: 'supportValue', label: 'Support In Value *', hint: 'Support In Value *' },
          { kind: 'date', key: 'metDate', label: 'Dr. Met Date *' },
          { kind: 'records', key: 'documents', part: documents },
        ],
      },
    ]
  }

  protected override fresh(): ProgrammeOrderEntry {
    return new ProgrammeOrderEntry().with({ metDate: getToday() })
  }

  protected checks(): FieldCheck<ProgrammeOrderEntry>[] {
    return programmeOrderChecks()
  }

  protected async send(entry: ProgrammeOrderEntry): Promise<FrameworkContext> {
    const { data, lists } = programmeOrderRequest(entry, this.#customer.customerCode)
    const options = { lists, saving: this.saving, countsByItself: true }
    const answer = await request(module, 'SAVE_PROGRAMME_ORDER', data, options)
    if (answer.ok) sendPictures()
    return answer
  }
}
