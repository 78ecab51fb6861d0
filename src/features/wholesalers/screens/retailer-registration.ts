import { City } from '../../../records/organisation.ts'
import type { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { request } from '../../../shell/request.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { isMobileNumber, retailerRequest, type SaveRequest } from '../registration-requests.ts'
import { RegistrationScreen } from './registration-screen.ts'

const pinFault = 'Please enter pincode'

/** Registers a retail outlet with its papers, or changes a registered one. */
export class RetailerRegistrationScreen extends RegistrationScreen {
  protected readonly newTitle = 'Retailer Registration'
  protected readonly faultTime = 2000
  readonly #form = new Form<WholesellerMasterExt>([
    {
      kind: 'text',
      key: 'employeeName',
      hint: 'Name of Shop *',
      upper: true,
      missing: 'Please enter retailer name',
    },
    { kind: 'area', key: 'address', hint: 'Address *', missing: 'Please enter address' },
    { kind: 'choice', key: 'cityCode', hint: 'City *', shows: 'cityName', missing: 'Please select city' },
    {
      kind: 'digits',
      key: 'postalCode',
      hint: 'Pin Code *',
      missing: pinFault,
      check: pin => (pin.length === 6 ? undefined : pinFault),
    },
    {
      kind: 'phone',
      key: 'phoneNumber',
      hint: 'Mobile Number *',
      missing: 'Please Enter the mobile number!!!',
      check: number => (isMobileNumber(number) ? undefined : 'Please enter 10 digit mobile number'),
    },
    {
      kind: 'picture',
      section: true,
      key: 'contractimgpath',
      label: 'Retailer Contract Form *',
      missing: 'Please capture retailer contract form',
    },
    {
      kind: 'picture',
      section: true,
      key: 'cancelChequeimgpath',
      label: 'Name on the cheque *',
      missing: 'Please capture Cancelled cheque of retailer',
    },
    {
      kind: 'picture',
      section: true,
      key: 'windowimgpath',
      label: 'Display window picture *',
      missing: 'Please capture display retailer window picture',
    },
    {
      kind: 'picture',
      section: true,
      key: 'frontviewimgpath',
      label: 'Front view of Outlet *',
      missing: 'Please capture retailer front view outlet',
    },
  ])
  protected readonly forms = [this.#form]

  constructor(party?: WholesellerMasterExt) {
    super('RETAILER_REGISTRATION_SCREEN', 'Retailer', party)
    this.build(this.forms)
    this.#load()
  }

  protected async request(entered: WholesellerMasterExt): Promise<SaveRequest> {
    return retailerRequest(entered, this.party)
  }

  async #load(): Promise<void> {
    const answer = await request('RETAILER', 'RETAILER_ONLOAD_SCREEN_DATA')
    this.#form.offer('cityCode', answer.list(City, 'CITY_LIST'))
  }
}
