import { MappedParties } from '../../../business/parties/mapped-parties.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { request } from '../../../shell/request.ts'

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
    page: {
      pageId: 'DEALER_SEARCH',
      title: 'Dealer Details',
      search: 'DealerName',
      clears: true,
      more: dealer => [dealer.cityName],
    },
  })
