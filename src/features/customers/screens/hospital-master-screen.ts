import type { FieldSettings } from '../../../business/parties/master-rules.ts'
import { type MasterField, MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import { PartyPosition } from '../../../business/parties/party-position.ts'
import { placeFields } from '../../../business/parties/place-lists.ts'
import { sendPicture } from '../../../business/pictures/send-picture.ts'
import { worksOffline } from '../../../framework/client-manager.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { CustomerGroupingData } from '../../../records/call-planning.ts'
import { CustomerContact } from '../../../records/customers.ts'
import { HospitalBedDetailsData } from '../../../records/hospitals.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { request } from '../../../shell/request.ts'
import { type FieldCheck, mobileFault } from '../../../shell/widgets/field-checks.ts'
import { FormRows } from '../../../shell/widgets/form-rows.ts'
import { HospitalEntry } from '../entries.ts'
import { type HospitalAddress, hospitalChecks, hospitalRequest } from '../hospital-master.ts'

const addressTexts: Record<HospitalAddress, Parameters<typeof placeFields>[0]> = {
  typed: { cityName: 'City*', locationName: 'Area*', address: 'Address*', pincode: 'Pincode*' },
  listed: { cityCode: 'City*', locationCode: 'Area*', address: 'Address*', pincode: 'Pincode*' },
  short: { cityCode: 'City*', locationCode: 'Area*', pincode: 'Pincode*' },
  state: {},
}

const choice = (
  key: 'hospitalType' | 'hospitalCategory' | 'subCategory',
  named: string,
): MasterField<HospitalEntry> => ({
  kind: 'choice',
  key,
  named,
  label: `${named}*`,
  hint: named,
  shows: 'description',
  keeps: 'code',
})

const fieldLists = {
  hospitalType: 'TYPE_LIST',
  hospitalCategory: 'HOSPITAL_CATEGORY_LIST',
  subCategory: 'SUB_CATEGORY_LIST',
}

/** Registers a hospital with its picture, its contacts and its beds. */
export class HospitalMasterScreen extends MasterScreen<HospitalEntry> {
  readonly #online: boolean
  readonly #address: HospitalAddress
  readonly #position = new PartyPosition()
  #routes: readonly CustomerGroupingData[] = []
  readonly #contacts = new FormRows({
    record: CustomerContact,
    fields: [
      { kind: 'text', key: 'contactPersonName', hint: 'Contact Name', upper: true },
      { kind: 'phone', key: 'mobileNo', hint: 'Phone Number', check: mobileFault },
      { kind: 'email', key: 'emailID', hint: 'E-mail Id' },
      { kind: 'text', key: 'designation', hint: 'Designation', upper: true },
    ],
    start: 1,
    add: 'Add a contact',
  })
  readonly #beds = new FormRows({
    record: HospitalBedDetailsData,
    fields: [
      { kind: 'choice', key: 'bedType', hint: 'Bed Type', shows: 'description', keeps: 'code' },
      { kind: 'number', key: 'numberOfBed', hint: 'Number of Bed' },
    ],
    start: 3,
    add: 'Add a bed type',
  })

  constructor(online = false) {
    super({
      pageId: online ? 'HOSPITAL_MASTER_ONLINE' : 'HOSPITAL_MASTER',
      title: online ? 'Hospital Master Online' : 'Hospital Master',
      entry: HospitalEntry,
      saved: 'Hospital Master Created Successfully',
      places: { preset: online ? undefined : 'state', fixedPincode: online },
    })
    this.#online = online
    if (online) this.#address = worksOffline() ? 'short' : 'state'
    else this.#address = worksOffline() ? 'typed' : 'listed'
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    const options = { action: 'ONLOAD_ONLINE', remote: this.#online }
    return request('HOSPITAL_MASTER', 'COUNTRY_LIST_ONLOAD_SERVICE', {}, options)
  }

  protected sections({ hasDistricts, hasPictures }: FieldSettings): MasterSection<HospitalEntry>[] {
    const places = {
      countryCode: 'Country*',
      stateCode: 'State*',
      districtCode: hasDistricts ? 'District*' : undefined,
      ...addressTexts[this.#address],
    }
    const picture: MasterSection<HospitalEntry> = {
      title: 'Hospital Images',
      fields: [{ kind: 'picture', key: 'photo', label: 'Hospital', cameraOnly: true }],
    }
    return [
      {
        title: 'Hospital Details',
        open: true,
        fields: [
          {
            kind: 'text',
            key: 'hospitalName',
            named: 'Hospital Name',
            upper: true,
            label: 'Hospital Name*',
            hint: 'Hospital Name',
          },
          choice('hospitalType', 'Type'),
          choice('hospitalCategory', 'Hospital Category'),
          choice('subCategory', 'Sub Category'),
          {
            kind: 'choice',
            key: 'groupID',
            named: 'Hospital Route',
            shows: 'groupName',
            label: 'Hospital Route*',
            hint: 'Hospital Grouping',
          },
          {
            kind: 'number',
            key: 'totalNoOfBeds',
            named: 'Total No Of Beds',
            required: false,
            label: 'Total No Of Beds',
            hint: 'Total No Of Beds',
          },
        ],
      },
      ...(hasPictures ? [picture] : []),
      { title: 'Address Details', fields: placeFields(places, true) },
      { title: 'Contact Details', open: true, fields: [{ kind: 'records', key: 'contacts', part: this.#contacts }] },
      { title: 'Bed Details', open: true, fields: [{ kind: 'records', key: 'beds', part: this.#beds }] },
    ]
  }

  protected checks(settings: FieldSettings): FieldCheck<HospitalEntry>[] {
    return hospitalChecks(settings, this.#address)
  }

  protected override fresh(): HospitalEntry {
    const { countryCode, stateCode, address } = this.read()
    const entry = super.fresh()
    // The next hospital is likely to be near.
    return this.#online ? entry : entry.with({ countryCode, stateCode, address })
  }

  protected override opened(answer: FrameworkContext): undefined {
    for (const [field, list] of Object.entries(fieldLists)) this.offer(field, answer.list(ListValue, list))
    this.#routes = answer.list(CustomerGroupingData, 'HOSPITAL_GROUPING_LIST')
    this.offer('groupID', this.#routes)
    this.#beds.offerInRows('bedType', answer.list(ListValue, 'BED_TYPE_LIST'))
  }

  protected async send(entry: HospitalEntry): Promise<FrameworkContext | undefined> {
    const goesAway = this.#online || !worksOffline()
    const { photo, hospitalType = '', groupID } = entry
    const position = await this.#position.findAtSave()
    const imagePath = photo && goesAway ? await sendPicture(photo, `Hospital${hospitalType}`) : undefined
    if (photo && goesAway && !imagePath) return undefined
    const route = this.#routes.find(group => groupID && group.groupID === groupID)
    const about = { employee: getLoggedInEmployee(), position, route, imagePath }
    const { data, lists } = hospitalRequest(entry, about)
    const options = { lists, saving: this.saving, action: true, remote: this.#online } as const
    const answer = await request('HOSPITAL_DATA', 'HOSPITAL_MASTER_SAVE_DATA', data, options)
    if (answer.ok && photo && !goesAway) sendPictures()
    return answer
  }
}

/** The same on the server, with its lists. */
export class HospitalMasterOnlineScreen extends HospitalMasterScreen {
  constructor() {
    super(true)
  }
}
