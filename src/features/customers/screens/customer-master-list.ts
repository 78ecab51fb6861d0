import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { Customer } from '../../../records/customers.ts'
import { findPosition } from '../../../shell/phone.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { askForList, isLocked, lockOf } from './ask-server.ts'
import { CustomerEditForm } from './customer-edit-form.ts'

/** The doctors whom the server has for the user. */
export class CustomerMasterListScreen extends PartyListScreen<Customer> {
  constructor() {
    super({
      pageId: 'CUSTOMER_MASTER_LIST',
      title: 'Customer Master',
      record: Customer,
      load: () =>
        askForList('CUSTOMER_ONLINE_MODULE', 'GET_CUSTOMER_ALL_LIST', { LOCK_TYPE_DETAILS: lockOf('Customer Master') }),
      heading: count => ` Total Customer's : ${count}`,
      empty: "No Customer's registered!!!",
      card: {
        lines: ({ customerName, speciality, cityName, accountManagerName = '' }) => [
          customerName,
          speciality,
          cityName,
          `Group - ${accountManagerName}`,
        ],
        taps: { edit: customer => pageNavigator.openPage(new CustomerEditForm(customer)) },
      },
      tools: answer =>
        isLocked(answer)
          ? []
          : [['resources/images/addButton.png', 'Add', () => pageNavigator.openPage(new CustomerEditForm())]],
    })
    // So that the phone's position is known by the time that a form wants it.
    findPosition()
  }
}
