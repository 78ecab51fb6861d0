import './customer-birthdays.css'
import { textTable } from '../../../business/figures/text-table.ts'
import { addDays, getToday } from '../../../framework/days.ts'
import { Customer } from '../../../records/customers.ts'
import { showAlert } from '../../../shell/alert.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { MobileDateField } from '../../../toolkit/date-field.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

const service = 'CUSTOMER_DAO_AND_DOB_SELECTED_DATE_DETAILS'

/** How far ahead the firm looks; the day lists count the birthdays of the same days. */
function daysAhead(): number {
  const settings = ['CUSTOMER_DAO_DOB_CONFIG', 'GET_CUSTTOMER_DOB_DOA_CONFIG_LIMIT_DATE']
  const [limit] = settings.flatMap(name => parameters.group('CUSTOMER_DOB_DOA', name))
  return Number.parseInt(limit?.value ?? '', 10) || 0
}

/** The doctors of the territory who have a birthday or an anniversary. */
export class CustomerDobDoaScreen extends PageContainer {
  readonly #from = new MobileDateField()
  readonly #to = new MobileDateField()
  readonly #found = new Panel('birthdays-found')

  constructor() {
    super('CUSTOMER_DAO_AND_DOB_VIEW_SCREEN')
    this.head('Customer DOB & DOA')
    this.#from.setDateFieldValue(getToday())
    this.#to.setDateFieldValue(addDays(getToday(), daysAhead()))
    this.#from.setFieldPlaceholder('From')
    this.#from.getFieldInput().ariaLabel = 'From'
    this.#to.setFieldPlaceholder('To')
    this.#to.getFieldInput().ariaLabel = 'To'
    const search = new MobileButton('Search')
    search.on('click', () => this.searchBirthdaysAndAnniversaries())
    this.setPageContent(new Panel('birthdays').add(this.#from, this.#to, search, this.#found))
    this.searchBirthdaysAndAnniversaries()
  }

  async searchBirthdaysAndAnniversaries(): Promise<void> {
    const startDate = this.#from.getDateFieldValue()
    const endDate = this.#to.getDateFieldValue()
    if (!startDate || !endDate) return
    if (startDate > endDate) {
      this.#found.clear()
      return showAlert('End date should not be less than start date.')
    }
    const { accountManagerCode, employeeCode: empCode } = getLoggedInEmployee()
    const range = new Customer().with({ startDate, endDate, accountManagerCode, empCode })
    const data = { CUSTOMER_DAO_AND_DOB_SELECTED_DATE_INPUT_DETAILS: range }
    const answer = await request('CALL_MANAGER', service, data, { action: service })
    if (!answer.ok) return
    const customers = answer.list(Customer, 'CUSTOMER_DOB_AND_DOA_DETAILS_FOR_SELECTED_DATE_OUTPUT_LIST_DATA')
    const rows = customers.map(customer => [
      customer.customerName,
      formatWidgetDate(customer.dateOfBirth),
      formatWidgetDate(customer.anniversarydate),
    ])
    this.#found.showOnly(...(rows.length ? [textTable(['Customer', 'DOB', 'DOA'], rows)] : []))
    if (!rows.length) showAlert('No Data Retrieved!!!')
  }
}
