import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { WidgetLabel } from '../../../toolkit/panel.ts'
import { askForList, isLocked, lockOf } from './ask-server.ts'
import { ChemistMasterFormScreen } from './chemist-master-form.ts'

const loadChemists = () =>
  askForList('CHEMIST_ONLINE_MODULE', 'GET_CHEMIST_ALL_LIST', { LOCK_TYPE_DETAILS: lockOf('Chemist Master') })

const open = (chemist?: DealerDetail, viewOnly = false): void =>
  pageNavigator.openPage(new ChemistMasterFormScreen(chemist, viewOnly))

/** The chemists whom the server has, to add to and to change. */
export class ChemistMasterListScreen extends PartyListScreen<DealerDetail> {
  constructor() {
    super({
      pageId: 'CHEMIST_MASTER_LIST',
      title: 'Chemist Master',
      record: DealerDetail,
      load: loadChemists,
      heading: count => ` Total Chemist's : ${count}`,
      empty: "No Chemist's registered!!!",
      card: {
        lines: ({ dealerName, dealerTypeCode: contactPerson, cityName, locationName, phone }) => [
          dealerName,
          contactPerson,
          cityName,
          locationName,
          phone,
        ],
        taps: { edit: chemist => open(chemist) },
      },
      tools: answer => (isLocked(answer) ? [] : [['resources/images/addButton.png', 'Add', () => open()]]),
    })
  }
}

/** The chemists with their numbers, to look up. */
export class ChemistListScreen extends PartyListScreen<DealerDetail> {
  constructor() {
    super({
      pageId: 'CHEMIST_LIST',
      title: 'Chemists',
      record: DealerDetail,
      load: loadChemists,
      heading: count => ` Total Dealer's : ${count}`,
      empty: "No Chemist's registered!!!",
      card: {
        lines: ({ dealerName, phone }) => [dealerName, phone],
        taps: { details: chemist => open(chemist, true) },
        more: (card, { id }) => card.add(new WidgetLabel(id === undefined ? '' : String(id), 'count-label')),
      },
    })
  }
}
