import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { HospitalMasterData } from '../../../records/hospitals.ts'
import { request } from '../../../shell/request.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { BrandProgrammeScreen } from './brand-programme-screen.ts'
import { ProgrammeCustomerOrderScreen } from './programme-masters.ts'

const module = 'CUSTOMER_PROGRAMME'

/** The programme's doctors at one hospital; a tap notes what one was given. */
class ProgrammeCustomerList extends PartyListScreen<HospitalMasterData> {
  constructor(hospital: HospitalMasterData) {
    super({
      pageId: 'PELLAVO_CUSTOMER_LIST',
      title: hospital.hospitalName ?? 'Customer Call',
      record: HospitalMasterData,
      load: () => request(module, 'PROGRAMME_CUSTOMER_LIST', { HOSPITAL_DETAILS: hospital }),
      list: 'CUSTOMER_LIST',
      empty: "No Customer's registered!!!",
      card: {
        lines: ({ customerName, customerCode }) => [customerName, customerCode],
        taps: {
          details: customer => pageNavigator.openPage(new ProgrammeCustomerOrderScreen(customer)),
          menu: {
            'Velmizor CV': ({ customerCode }) => pageNavigator.openPage(new BrandProgrammeScreen(customerCode)),
          },
        },
      },
    })
  }
}

/** The hospitals of the programme, on the way to their doctors. */
export class ProgrammeCustomerCallListScreen extends PartyListScreen<HospitalMasterData> {
  constructor() {
    super({
      pageId: 'PELLAVO_CUSTOMER_CALL_LIST',
      title: 'Customer Call',
      record: HospitalMasterData,
      load: () => request(module, 'PROGRAMME_HOSPITAL_LIST'),
      list: 'HOSPITAL_LIST',
      heading: count => ` Total Hospital's : ${count}`,
      empty: "No Hospital's registered!!!",
      card: {
        lines: ({ hospitalName, locationName }) => [hospitalName, locationName],
        taps: { details: hospital => pageNavigator.openPage(new ProgrammeCustomerList(hospital)) },
      },
    })
  }
}
