import type { PartyCardPanel } from '../../../business/parties/party-card.ts'
import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { WholesellerMasterExt } from '../../../records/wholesalers.ts'
import { request } from '../../../shell/request.ts'
import { Photo } from '../../../shell/widgets/photo.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { RetailerRegistrationScreen } from './retailer-registration.ts'
import { WholeSellerRegistrationScreen } from './wholesaler-registration.ts'

type Card = PartyCardPanel<WholesellerMasterExt>

function showPhotos(card: Card, line: number, photos: Record<string, string | undefined>): void {
  card.setCardLine(line, ...Object.entries(photos).map(([label, path]) => new Photo(path, label).el))
}

/** The registered wholesalers; a tap shows one, its icon opens it for changes. */
export class WholeSellerModifyScreen extends PartyListScreen<WholesellerMasterExt> {
  constructor() {
    const open = (viewOnly: boolean) => (party: WholesellerMasterExt) =>
      pageNavigator.openPage(new WholeSellerRegistrationScreen(party, viewOnly))
    super({
      pageId: 'WHOLESALER_MODIFY_SCREEN',
      title: 'Wholesalers',
      record: WholesellerMasterExt,
      load: () => request('WHOLE_SELLER', 'WHOLESELLER_DETAILS_LIST_RETRIEVE_SERVICE'),
      heading: count => ` Total Wholesalers : ${count}`,
      empty: 'No wholesalers registered!!!',
      card: {
        lines: party => [party.contactpersonname, party.firmname, party.cityName, party.phoneNumber],
        taps: { details: open(true), edit: open(false) },
        more(card, { localVersionNo: verified, personImagePath, firmImagePath }) {
          if (verified !== undefined) card.setCardPlannedEvent('Verified', true)
          showPhotos(card, 4, { Person: personImagePath, Firm: firmImagePath })
        },
      },
    })
  }
}

/** The registered retailers. One that the firm has verified can't be changed any more. */
export class RetailerModifyScreen extends PartyListScreen<WholesellerMasterExt> {
  constructor() {
    super({
      pageId: 'RETAILER_MODIFY_SCREEN',
      title: 'Retailers',
      record: WholesellerMasterExt,
      load: () => request('RETAILER', 'RETAILER_MODIFY_ONLOAD_SCREEN_DATA'),
      heading: count => ` Total Retailer : ${count}`,
      empty: 'No Retailer registered!!!',
      card: {
        lines: party => [party.employeeName, party.phoneNumber],
        taps: { edit: party => pageNavigator.openPage(new RetailerRegistrationScreen(party)) },
        more(card, party) {
          if (party.versionNo !== undefined) {
            card.setCardPlannedEvent('Verified', true)
            card.showCardIcon('edit', false)
          }
          showPhotos(card, 2, {
            'Contract form': party.contractimgpath,
            Cheque: party.cancelChequeimgpath,
            'Display window': party.windowimgpath,
            'Front view': party.frontviewimgpath,
          })
        },
      },
    })
  }
}
