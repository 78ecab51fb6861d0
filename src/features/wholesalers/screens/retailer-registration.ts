import { type MasterField, MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { City } from '../../../records/organisation.ts'
import { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { request } from '../../../shell/request.ts'
import type { FieldCheck } from '../../../shell/widgets/field-checks.ts'
import { numberFault, retailerChecks } from '../registration-checks.ts'
import { retailerRequest } from '../registration-requests.ts'

const picture = (
  key: 'contractimgpath' | 'cancelChequeimgpath' | 'windowimgpath' | 'frontviewimgpath',
  label: string,
): MasterField<WholesellerMasterExt> => ({ kind: 'picture', key, label, section: true })

/** Registers a retail outlet with its papers, or changes a registered one. */
export class RetailerRegistrationScreen extends MasterScreen<WholesellerMasterExt> {
  readonly #party: WholesellerMasterExt | undefined

  constructor(party?: WholesellerMasterExt) {
    super({
      pageId: 'RETAILER_REGISTRATION_SCREEN',
      title: party?.employeeName ?? 'Retailer Registration',
      entry: WholesellerMasterExt,
      saved: 'Retailer details saved successfully.',
      modifies: Boolean(party),
      withoutClear: Boolean(party),
      faultTime: 2000,
    })
    this.#party = party
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    return request('RETAILER', 'RETAILER_ONLOAD_SCREEN_DATA')
  }

  protected sections(): MasterSection<WholesellerMasterExt>[] {
    return [
      {
        fields: [
          { kind: 'text', key: 'employeeName', hint: 'Name of Shop *', upper: true },
          { kind: 'lines', key: 'address', hint: 'Address *' },
          { kind: 'choice', key: 'cityCode', hint: 'City *', shows: 'cityName' },
          { kind: 'digits', key: 'postalCode', hint: 'Pin Code *' },
          { kind: 'phone', key: 'phoneNumber', hint: 'Mobile Number *', check: numberFault },
          picture('contractimgpath', 'Retailer Contract Form *'),
          picture('cancelChequeimgpath', 'Name on the cheque *'),
          picture('windowimgpath', 'Display window picture *'),
          picture('frontviewimgpath', 'Front view of Outlet *'),
        ],
      },
    ]
  }

  protected checks(): FieldCheck<WholesellerMasterExt>[] {
    return retailerChecks
  }

  protected override opened(answer: FrameworkContext): WholesellerMasterExt | undefined {
    this.offer('cityCode', answer.list(City, 'CITY_LIST'))
    return this.#party
  }

  protected async send(entry: WholesellerMasterExt): Promise<FrameworkContext> {
    const { service, data, lists } = retailerRequest(entry, this.#party)
    const answer = await request('RETAILER', service, data, { lists, saving: this.saving })
    if (answer.ok) void sendPictures()
    return answer
  }
}
