import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { Customer } from '../../../records/customers.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import type { ProfileMode } from '../doctor-profile.ts'
import { askForList } from './ask-server.ts'
import { DoctorProfileScreen } from './doctor-profile-screen.ts'

const open = (mode: ProfileMode) => (customer: Customer) =>
  pageNavigator.openPage(new DoctorProfileScreen(customer, mode))

/** The territory's doctors; those who have no profile yet can get one. */
export class DoctorProfileListScreen extends PartyListScreen<Customer> {
  constructor() {
    super({
      pageId: 'DOCTOR_PROFILE_LIST',
      title: 'Doctor Profile',
      record: Customer,
      load: () => askForList('CUSTOMER_PROFILE', 'GET_CUSTOMER_LIST'),
      list: 'ONLOAD_DATA',
      empty: "No Customer's registered!!!",
      card: {
        look: ({ olviId }) => (olviId ? 'done' : ''),
        lines: ({ customerName, speciality, location }) => [customerName, speciality, location],
        taps: ({ olviId }) => (olviId ? {} : { details: open('NEW') }),
        more: (card, { olviId }) => {
          if (olviId) card.setCardPlannedEvent('Profiled', true)
        },
      },
    })
  }
}

/** The doctors who have a profile, to change it. */
export class ProfileCustomerListScreen extends PartyListScreen<Customer> {
  constructor() {
    super({
      pageId: 'PROFILE_CUSTOMER_LIST',
      title: 'Doctor Profiles',
      record: Customer,
      load: () => askForList('CUSTOMER_PROFILE', 'GET_PROFILED_CUSTOMER_LIST'),
      list: 'ONLOAD_CUSTOMER_DATA',
      empty: "No Customer's registered!!!",
      card: {
        lines: ({ customerName, speciality, location, startDate }) => [
          customerName,
          speciality,
          location,
          formatWidgetDate(startDate),
        ],
        taps: { details: open('MODIFY'), edit: open('MODIFY') },
      },
    })
  }
}
