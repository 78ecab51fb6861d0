import { MappedParties } from '../../../business/parties/mapped-parties.ts'
import { MasterScreen, type MasterSection } from '../../../business/parties/master-screen.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { copyBusinessData } from '../../../framework/record.ts'
import { PostalAddress } from '../../../records/contact.ts'
import { StockistMasterDataExt } from '../../../records/stockists.ts'
import { AccountManagerMapping } from '../../../records/territories.ts'
import type { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { request } from '../../../shell/request.ts'
import type { FieldCheck } from '../../../shell/widgets/field-checks.ts'
import { numberFault, WholesalerEntry, wholesalerChecks } from '../registration-checks.ts'
import { wholesalerRequest } from '../registration-requests.ts'

const codeOf = (stockist: StockistMasterDataExt): string | undefined => stockist.stockistCode

/** The stockists that supply a wholesaler: those of the territory to choose from, and those that have left it. */
const distributors = (answer: FrameworkContext): MappedParties<StockistMasterDataExt> => {
  const lists = ['SELECTED_STOCKIEST_LIST_FOR_MODIFY', 'ACM_STOCKIST_LIST']
  const all = lists.flatMap(list => answer.list(StockistMasterDataExt, list))
  const offered = all.filter((one, i) => all.findIndex(other => codeOf(other) === codeOf(one)) === i)
  const more = ({ contactPersonName, cityName }: StockistMasterDataExt) => [contactPersonName, cityName]
  return new MappedParties({
    record: StockistMasterDataExt,
    code: codeOf,
    name: ({ stockistName }) => stockistName,
    more,
    label: 'Select Distributor* :',
    button: 'Select Distributor',
    icon: 'resources/images/touchHandIcon.png',
    none: 'No Data!!!',
    find: async () => offered,
    page: { pageId: 'WHOLESALER_STOCKIEST_SELECTION_SCREEN', title: 'Select stockiest list', more },
  })
}

/** Registers a wholesaler, changes a registered one, or only shows it. */
export class WholeSellerRegistrationScreen extends MasterScreen<WholesalerEntry> {
  readonly #party: WholesellerMasterExt | undefined
  #answer: FrameworkContext | undefined

  constructor(party?: WholesellerMasterExt, viewOnly = false) {
    super({
      pageId: 'WHOLESALER_REGISTRATION_SCREEN',
      title: party?.contactpersonname ?? 'New Wholesaler',
      entry: WholesalerEntry,
      saved: 'Wholesaler details saved successfully.',
      modifies: Boolean(party),
      withoutClear: Boolean(party),
      viewOnly,
      faultTime: 5000,
    })
    this.#party = party
    this.open()
  }

  protected override load(): Promise<FrameworkContext> {
    const service = this.#party ? 'SELECTED_STOCKIEST_RETRIEVE_MODIFY_SERVICE' : 'STOCKIST_LIST_RETRIEVE_SERVICE'
    const data = { ACM_INPUT: new AccountManagerMapping(), EDIT_WS_MASTER_DETAILS: this.#party }
    return request('WHOLE_SELLER', service, data)
  }

  protected sections(_: unknown, answer: FrameworkContext): MasterSection<WholesalerEntry>[] {
    const text = (key: 'firmname' | 'contactpersonname' | 'cityName', label: string, hint: string) =>
      ({ kind: 'text', key, label, hint, upper: true }) as const
    return [
      {
        fields: [
          text('firmname', 'Name of the Firm* :', 'Firm Name...'),
          text('contactpersonname', 'Name of the Wholesaler* :', 'Wholesaler Name...'),
          { kind: 'phone', key: 'phoneNumber', label: 'Mobile no * :', hint: 'Mobile no...', check: numberFault },
          { kind: 'lines', key: 'address', label: 'Address :*', hint: 'Wholesaler postal address...' },
          text('cityName', 'City/Town * :', 'City/Town Name...'),
          { kind: 'digits', key: 'postalCode', label: 'Pincode * :', hint: 'Pincode ...' },
          { kind: 'date', key: 'dob', label: 'Date Of Birth  :', hint: 'Enter DOB ...' },
          { kind: 'date', key: 'doa', label: 'DOA  :', hint: 'Enter DOA ...' },
          { kind: 'records', key: 'distributors', part: distributors(answer) },
          { kind: 'picture', key: 'personImagePath', label: 'Person Image : ' },
          { kind: 'picture', key: 'firmImagePath', label: 'Firm Image : ' },
        ],
      },
    ]
  }

  protected checks(): FieldCheck<WholesalerEntry>[] {
    return wholesalerChecks
  }

  protected override opened(answer: FrameworkContext): WholesalerEntry | undefined {
    this.#answer = answer
    return this.#party && copyBusinessData(this.#party, new WholesalerEntry()).with({ distributors: this.#earlier })
  }

  protected async send(entered: WholesalerEntry): Promise<FrameworkContext> {
    const { service, data, lists } = wholesalerRequest({
      entered,
      party: this.#party,
      territory: this.#answer?.output(AccountManagerMapping, 'CURRENT_ACM')?.accountManagerCode,
      address: this.#answer?.output(PostalAddress, 'EMPLOYEE_POSTAL_ADDRESS'),
      earlier: this.#earlier,
    })
    const answer = await request('WHOLE_SELLER', service, data, { lists, saving: this.saving })
    if (answer.ok) void sendPictures()
    return answer
  }

  /** The distributors that the wholesaler has. */
  get #earlier(): StockistMasterDataExt[] {
    return this.#answer?.list(StockistMasterDataExt, 'SELECTED_STOCKIEST_LIST_FOR_MODIFY') ?? []
  }
}
