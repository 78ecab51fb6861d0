import { MappedParties } from '../../../business/parties/mapped-parties.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { request } from '../../../shell/request.ts'
import { rowTexts } from '../../../shell/widgets/rows.ts'
import { TickPage } from '../../../shell/widgets/tick-page.ts'

/** Ticks dealers of a place. */
export class DealerSearchScreen extends TickPage<DealerDetail> {
  constructor(found: readonly DealerDetail[], mapped: readonly DealerDetail[], done: (ticked: DealerDetail[]) => void) {
    const codes = mapped.map(({ dealerCode }) => dealerCode)
    super({
      pageId: 'DEALER_SEARCH',
      title: 'Dealer Details',
      search: 'DealerName',
      rows: found,
      key: dealer => dealer.dealerCode,
      text: dealer => dealer.dealerName,
      row: dealer => rowTexts(dealer.dealerName, dealer.cityName),
      ticked: ({ dealerCode }) => codes.includes(dealerCode),
      done,
    })
  }
}

/** The dealers who buy from another: those of a place to choose from. No place, no search; the user has been told why. */
export const subDealers = (
  button: string,
  place: () => DealerDetail | undefined | Promise<DealerDetail | undefined>,
): MappedParties<DealerDetail> =>
  new MappedParties({
    record: DealerDetail,
    code: dealer => dealer.dealerCode,
    name: dealer => dealer.dealerName,
    button,
    async find() {
      const address = await place()
      if (!address) return undefined
      const answer = await request('CALL_MANAGER', 'CALL_MANAGER_DEALER_SEARCH', { DEALER_ADDRESS: address })
      return answer.ok ? answer.list(DealerDetail, 'QUERY_DATA_LIST') : undefined
    },
    page: (found, mapped, done) => new DealerSearchScreen(found, mapped, done),
  })
