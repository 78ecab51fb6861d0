import { PostalAddress } from '../../../records/contact.ts'
import { StockistMasterDataExt } from '../../../records/stockists.ts'
import { AccountManagerMapping } from '../../../records/territories.ts'
import type { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { request } from '../../../shell/request.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { isMobileNumber, type SaveRequest, wholesalerRequest } from '../registration-requests.ts'
import { DistributorPanel } from './distributor-panel.ts'
import { RegistrationScreen } from './registration-screen.ts'

const mobileFault = 'Please Enter valid mobile number!!!'
const pinFault = 'Please enter valid postal code!!!'

interface Loaded {
  territory: string | undefined
  address: PostalAddress | undefined
  /** The distributors that the wholesaler has. */
  earlier: StockistMasterDataExt[]
}

/** Registers a wholesaler, changes a registered one, or only shows it. */
export class WholeSellerRegistrationScreen extends RegistrationScreen {
  protected readonly newTitle = 'New Wholesaler'
  protected readonly faultTime = 5000
  readonly #main = new Form<WholesellerMasterExt>([
    {
      kind: 'text',
      key: 'firmname',
      label: 'Name of the Firm* :',
      hint: 'Firm Name...',
      upper: true,
      missing: 'Please enter name of the Firm !!!',
    },
    {
      kind: 'text',
      key: 'contactpersonname',
      label: 'Name of the Wholesaler* :',
      hint: 'Wholesaler Name...',
      upper: true,
      missing: 'Please enter name of the Wholesaler !!!',
    },
    {
      kind: 'phone',
      key: 'phoneNumber',
      label: 'Mobile no * :',
      hint: 'Mobile no...',
      missing: mobileFault,
      check: number => (isMobileNumber(number) ? undefined : mobileFault),
    },
    {
      kind: 'area',
      key: 'address',
      label: 'Address :*',
      hint: 'Wholesaler postal address...',
      missing: 'Please enter Address!!!',
    },
    {
      kind: 'text',
      key: 'cityName',
      label: 'City/Town * :',
      hint: 'City/Town Name...',
      upper: true,
      missing: 'Please enter City/Town!!!',
    },
    {
      kind: 'digits',
      key: 'postalCode',
      label: 'Pincode * :',
      hint: 'Pincode ...',
      missing: pinFault,
      check: pin => (pin.length === 6 ? undefined : pinFault),
    },
    { kind: 'date', key: 'dob', label: 'Date Of Birth  :', hint: 'Enter DOB ...' },
    { kind: 'date', key: 'doa', label: 'DOA  :', hint: 'Enter DOA ...' },
  ])
  readonly #photos = new Form<WholesellerMasterExt>([
    { kind: 'picture', key: 'personImagePath', label: 'Person Image : ' },
    { kind: 'picture', key: 'firmImagePath', label: 'Firm Image : ' },
  ])
  protected readonly forms = [this.#main, this.#photos]
  readonly #distributors: DistributorPanel
  #loaded: Promise<Loaded | undefined>

  constructor(party?: WholesellerMasterExt, viewOnly = false) {
    super('WHOLESALER_REGISTRATION_SCREEN', 'Wholesaler', party)
    this.#distributors = new DistributorPanel(viewOnly)
    this.#distributors.on('value', () => this.keep())
    this.build([this.#main, this.#distributors, this.#photos], viewOnly)
    this.#loaded = this.#load()
  }

  protected override fill(party: WholesellerMasterExt): void {
    // The chosen ones travel by their codes.
    if (!this.party) this.#distributors.codes = party.stockistName?.split(',') ?? []
    super.fill(party)
  }

  protected override read(): WholesellerMasterExt {
    return super.read().with({ stockistName: this.#distributors.codes.join() })
  }

  protected override fault(): string {
    return this.#main.fault() || this.#distributors.fault()
  }

  protected async request(entered: WholesellerMasterExt): Promise<SaveRequest | undefined> {
    this.#loaded = this.#loaded.then(loaded => loaded ?? this.#load())
    const loaded = await this.#loaded
    const { party } = this
    return loaded && wholesalerRequest({ ...loaded, entered, party, distributors: this.#distributors.chosen })
  }

  async #load(): Promise<Loaded | undefined> {
    const { party } = this
    const service = party ? 'SELECTED_STOCKIEST_RETRIEVE_MODIFY_SERVICE' : 'STOCKIST_LIST_RETRIEVE_SERVICE'
    const data = { ACM_INPUT: new AccountManagerMapping(), EDIT_WS_MASTER_DETAILS: party }
    const answer = await request('WHOLE_SELLER', service, data)
    if (!answer.ok) return undefined
    const earlier = answer.list(StockistMasterDataExt, 'SELECTED_STOCKIEST_LIST_FOR_MODIFY')
    this.#distributors.offer(answer.list(StockistMasterDataExt, 'ACM_STOCKIST_LIST'), party && earlier)
    return {
      territory: answer.output(AccountManagerMapping, 'CURRENT_ACM')?.accountManagerCode,
      address: answer.output(PostalAddress, 'EMPLOYEE_POSTAL_ADDRESS'),
      earlier,
    }
  }
}
