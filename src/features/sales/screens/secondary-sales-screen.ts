import './secondary-sales.css'
import { getMonthYearText } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { CompanyDivision } from '../../../records/organisation.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { ReportData } from '../../../records/reports.ts'
import { SecondarySalesMaster } from '../../../records/secondary-sales.ts'
import { StockistMasterData } from '../../../records/stockists.ts'
import { namedForForms } from '../../../shell/employee.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, Panel, RowPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { requestSales } from '../sales-request.ts'
import { getSecondarySalesMonths, readSettings, refusalOf, type StatementSettings } from '../statement-rules.ts'
import { StatementPanel } from './statement-panel.ts'

/** What a stockist has sold on in a month: chosen above, entered below, and handed in for approval. */
export class SecondarySalesScreen extends PageContainer {
  readonly #form = new Form<SecondarySalesMaster>([
    {
      kind: 'choice',
      key: 'accountManagerCode',
      hint: 'Employee',
      shows: 'employeeName',
      missing: 'Please select Employee name',
    },
    { kind: 'choice', key: 'month', hint: 'Month', shows: 'formattedDate', missing: 'Please select Month ' },
    { kind: 'choice', key: 'divisionCode', hint: 'Division', shows: 'divisionName', missing: 'Please select Division' },
    {
      kind: 'choice',
      key: 'partyCode',
      hint: 'Stockist',
      shows: 'stockistName',
      keeps: 'stockistCode',
      missing: 'Please select Stockist name',
    },
  ])
  /** What was chosen, in place of the form. */
  readonly #chosenText = new WidgetLabel()
  readonly #go = new MobileButton('GO', () => this.#open())
  readonly #clear = new MobileButton('CLEAR', () => this.#close()).asSecond()
  readonly #entry = new Panel()
  readonly #months = getSecondarySalesMonths().map(selectedDate => {
    const month = getMonthYearText(selectedDate)
    return new ReportData().with({ selectedDate, month, formattedDate: month })
  })
  #employees: EmployeeDetail[] = []
  #divisions: CompanyDivision[] = []
  #stockists: StockistMasterData[] = []
  #user = new EmployeeDetail()
  #settings: StatementSettings | undefined
  /** Not every answer says it; the last one that did counts. */
  #invoicesCanBeTicked = false
  #asked = 0

  constructor() {
    super('SECONDARY_SALES')
    this.head('Secondary Sales')
    this.#form.offer('month', this.#months)
    this.#form.on('value', key => {
      if (key === 'accountManagerCode') this.#loadStockists()
    })
    const chosen = new RowPanel().add(this.#chosenText, this.#clear)
    const search = new ColumnPanel('statement-search').add(this.#form, this.#go, chosen)
    this.#lock()
    this.setPageContent(new ColumnPanel().add(search, this.#entry))
    this.#load()
  }

  async #load(): Promise<void> {
    const answer = await requestSales('SECONDARY_SALES_ONLOAD_MOBILE')
    if (!answer.ok) return
    this.#settings = readSettings(answer)
    this.#user = answer.output(EmployeeDetail, 'EMPLOYEE_DETAILS') ?? this.#user
    this.#employees = answer.list(EmployeeDetail, 'EMPLOYEE_DETAIL_LIST')
    this.#form.offer('accountManagerCode', namedForForms(this.#employees))
    if (this.#employees.length !== 1) return
    this.#form.fillField('accountManagerCode', this.#employees[0]?.accountManagerCode)
    this.#loadStockists()
  }

  async #loadStockists(): Promise<void> {
    const asked = ++this.#asked
    // What else is chosen can still belong to another employee.
    const employee = new SecondarySalesMaster().with({ accountManagerCode: this.#chosen.accountManagerCode })
    const answer = await requestSales('SECONDARY_SALES_STOCKIST_LIST', { SELECTED_MONTH_AND_EMP: employee })
    if (!answer.ok || asked !== this.#asked) return
    this.#divisions = answer.list(CompanyDivision, 'DIVISION_DATA')
    this.#stockists = answer.list(StockistMasterData, 'STOCKIST_DATA')
    this.#form.offer('divisionCode', this.#divisions)
    this.#form.offer('partyCode', this.#stockists)
    if (this.#divisions.length === 1) this.#form.fillField('divisionCode', this.#divisions[0]?.divisionCode)
  }

  get #chosen(): SecondarySalesMaster {
    return this.#form.read(new SecondarySalesMaster())
  }

  async #open(): Promise<void> {
    const settings = this.#settings
    if (!settings) return this.#load()
    const fault = this.#form.fault()
    if (fault) return showToast(fault, 3000)
    const master = this.#chosen
    const month = this.#months.find(({ month }) => month === master.month)?.selectedDate ?? new Date()
    const stockist = this.#stockists.find(({ stockistCode }) => stockistCode === master.partyCode)?.stockistName
    master.with({
      // By it a second try of the save is known.
      id: newPrefixedRecordId('SS'),
      endDate: month,
      year: month.getFullYear(),
      partyName: stockist,
      partyType: 'STOCKIST',
      providerCode: loginSession.sessionEmployeeCode,
      status: 'PENDING',
      reporting: this.#user.roleName,
    })
    const answer = await requestSales('QUERY_SERVICE', { SELECTED_MONTH_AND_EMP: master })
    if (!answer.ok) return
    const [selection] = answer.list(SystemParameterData, 'INVOICE_SELECTION_REQUIRED')
    if (selection) this.#invoicesCanBeTicked = is(selection.value, 'true')
    const refusal = refusalOf(answer, stockist, month, settings.monthByMonth)
    if (refusal) {
      showToast(refusal, 3000)
      return this.#close()
    }
    const { stateName: State, hqName: HQ, roleName: Role } = this.#user
    const employee = this.#employees.find(one => one.accountManagerCode === master.accountManagerCode)
    const division = this.#divisions.find(one => one.divisionCode === master.divisionCode)
    const about = {
      Employee: employee?.employeeName,
      Month: master.month,
      Division: division?.divisionName,
      Stockist: stockist,
      State,
      HQ,
      Role,
    }
    const statement = { master, settings, about, invoicesCanBeTicked: this.#invoicesCanBeTicked }
    const panel = new StatementPanel(statement, answer, () => this.#close())
    this.#entry.showOnly(panel)
    this.#lock(`${stockist}, ${master.month}`)
    this.showTools([['resources/images/save.png', 'Save', () => this.#save(panel)]])
  }

  #save(panel: StatementPanel): Promise<void> {
    return this.once(async () => {
      if (!(await panel.save())) return
      showToast('Secondary sales saved successfully.', 3000)
      this.#close()
    })
  }

  /** Ready for the next stockist. */
  #close(): void {
    this.#entry.clear()
    this.#lock()
    this.showTools([])
    this.#form.fillField('partyCode', undefined)
    this.#form.fillField('month', undefined)
  }

  /** The lines belong to what was chosen, which stays as it is until they are handed in or left. */
  #lock(chosen = ''): void {
    this.#chosenText.text = chosen
    this.#form.show(!chosen)
    this.#go.show(!chosen)
    this.#clear.show(Boolean(chosen))
  }
}
