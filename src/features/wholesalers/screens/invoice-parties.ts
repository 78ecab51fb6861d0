import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { PartyType } from '../party-photos.ts'
import { type InvoiceMode, WholeSellerBillListScreen } from './invoice-screen.ts'

/** The parties whose invoices are handed in: a tap begins a new one, the icon opens those that there are. */
export class WholeSellerListScreen extends PartyListScreen<WholesellerMasterExt> {
  constructor(type: PartyType) {
    const open = (mode: InvoiceMode) => (party: WholesellerMasterExt) =>
      pageNavigator.openPage(new WholeSellerBillListScreen(party, type, mode))
    const word = type === 'Wholesaler' ? 'Invoice' : 'Bill'
    super({
      pageId: 'WHOLESALER_LIST_SCREEN',
      title: `${type} ${word}s`,
      record: WholesellerMasterExt,
      load: () =>
        request('WHOLE_SELLER', `${type === 'Wholesaler' ? 'WHOLESELLER' : 'RETAILER'}_DETAILS_LIST_RETRIEVE_SERVICE`),
      heading: count => ` Total ${type}'s : ${count}`,
      empty: `No ${type === 'Wholesaler' ? 'wholesaler' : type}'s registered!!!`,
      card: {
        lines: party => [party.contactpersonname, party.firmname, party.cityName, party.phoneNumber],
        taps: { details: open('NEW'), edit: open('MODIFY'), action: open('MODIFY') },
        more: (card, { invoicecount = 0n }) =>
          card.setCardAction(`${invoicecount} ${word.toLowerCase()}${invoicecount === 1n ? '' : 's'}`),
      },
    })
  }
}
