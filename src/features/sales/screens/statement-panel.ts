import { sendPicture } from '../../../business/pictures/send-picture.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { formatDate } from '../../../framework/dates.ts'
import { ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import {
  SecondarySales,
  SecondarySalesFileDetails,
  type SecondarySalesMaster,
} from '../../../records/secondary-sales.ts'
import { StockistSalesData } from '../../../records/stockist-sales.ts'
import { UnsavedEntries } from '../../../shell/unsaved-entries.ts'
import { CollapsiblePanel, section } from '../../../shell/widgets/collapsible-panel.ts'
import { facts } from '../../../shell/widgets/facts.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileButton } from '../../../toolkit/button.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { ColumnPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { requestSales } from '../sales-request.ts'
import {
  entersReceipts,
  faultOf,
  isSelectable,
  isSubStockistUploadComplete,
  noBranches,
  readBranches,
  readTotalRule,
  type StatementSettings,
} from '../statement-rules.ts'
import { ClosingDetailsGrid, type TypedQuantities } from './closing-details.ts'
import { CollapsiblePanelForSales } from './invoice-panel.ts'

const branchesFirst = 'You need to First upload for sub-stockist'

export interface Statement {
  /** Whose, and of which month; handed in with its lines. */
  master: SecondarySalesMaster
  settings: StatementSettings
  invoicesCanBeTicked: boolean
  about: Record<string, string | undefined>
}

/** What was entered in a statement that isn't handed in yet. */
interface Entered {
  quantities?: Record<string, TypedQuantities>
  picture?: string
  /** By invoice number, those that the user has ticked or unticked. */
  invoices?: Record<string, Pick<StockistSalesData, 'select' | 'remarks'>>
}

/** The invoices and the stock movement of a stockist's month. What is typed outlives the page until it is handed in. */
export class StatementPanel extends ColumnPanel {
  readonly #statement: Statement
  readonly #refused: () => void
  readonly #invoices: StockistSalesData[]
  readonly #picture: Form<SecondarySalesFileDetails>
  readonly #unsaved: UnsavedEntries
  #entered: Entered = {}
  #branches = noBranches
  #grid: ClosingDetailsGrid | undefined
  #sent: SecondarySalesFileDetails | undefined
  #closing = new CollapsiblePanel()

  /** `refused` runs when the stockist's branches have to hand in theirs first. */
  constructor(statement: Statement, answer: FrameworkContext, refused: () => void) {
    super('statement')
    this.#statement = statement
    this.#refused = refused
    const { partyCode, endDate, divisionCode, accountManagerCode } = statement.master
    const name = ['SALES', accountManagerCode, partyCode, endDate?.toDateString(), divisionCode].join(' ')
    this.#unsaved = this.own(
      new UnsavedEntries(name, () => {
        const picture = this.#picture.read(new SecondarySalesFileDetails()).filePath
        return { ...this.#entered, quantities: this.#grid?.typed ?? this.#entered.quantities, picture }
      }),
    )
    const missing = statement.settings.pictureRequired ? 'Please Upload S&S' : ''
    this.#picture = new Form([{ kind: 'picture', key: 'filePath', label: 'Stock & Sales statement', missing }])
    this.#picture.on('value', () => this.#unsaved.changed())
    this.#invoices = answer.list(StockistSalesData, 'INVOICE_DETAILS')
    this.#open(answer)
  }

  /** Hands the statement in; false when something keeps it from that. */
  async save(): Promise<boolean> {
    if (this.#invoices.some(({ select, oldSelect }) => Boolean(select) !== Boolean(oldSelect))) {
      showToast('Click on Submit Button', 3000)
      return false
    }
    if (!(await ask('Do you want to save'))) return false
    const lines = this.#grid?.lines ?? []
    const { master, settings } = this.#statement
    const fault = (lines.length ? this.#picture.fault() : '') || faultOf(lines, this.#branches, settings.branchUpload)
    if (fault) {
      this.#closing.openSection()
      showToast(fault, 3000)
      return false
    }
    const path = this.#picture.read(new SecondarySalesFileDetails()).filePath
    if (path && !(await this.#uploadStatementImage(path))) return false
    const data = { SECONDARY_SALES_MASTER_DATA: master.with({ fileId: path && this.#sent?.fileId }) }
    const lists = { INVOICE_DETAILS_LIST: this.#invoices, SECONDARY_SALES_ITEM_DATA: lines }
    const answer = await requestSales('SECONDARY_SALES_SAVE_MOBILE', data, lists)
    if (!answer.ok) return false
    this.#unsaved.forget()
    return true
  }

  async #open(answer: FrameworkContext): Promise<void> {
    this.#entered = await this.#unsaved.find()
    const { picture } = this.#entered
    if (picture) this.#picture.fillField('filePath', picture)
    this.add(section('Employee Details', facts(this.#statement.about)), this.#invoiceSection(answer))
    await this.#load()
  }

  #invoiceSection(answer: FrameworkContext): ColumnPanel {
    const earlier = answer.list(StockistSalesData, 'SELECTED_INVOICE_DETAILS')
    const items = answer.list(StockistSalesData, 'INVOICE_ITEM_DETAILS')
    const [divisionCheck] = answer.list(SystemParameterData, 'INVOICE_CHECK_BASED_ON_DIVISION')
    const rows = this.#invoices.map(invoice => {
      const { billDoc = '', date, salesValue } = invoice
      const known = earlier.find(other => other.billDoc === billDoc)
      if (known) invoice.with({ select: known.select }).setPropertyValue('DISABLE', 'DISABLE')
      const canSelect = isSelectable(invoice, this.#statement.invoicesCanBeTicked, divisionCheck)
      if (canSelect) invoice.with(this.#entered.invoices?.[billDoc] ?? {})
      invoice.oldSelect = invoice.select
      const row = new CollapsiblePanelForSales(
        invoice,
        items.filter(item => item.billDoc === billDoc),
      )
      row.setSectionTitle([billDoc, date && formatDate(date, 'EEE MMM dd yyyy'), salesValue].join(', '))
      if (invoice.select) row.setInvoiceSelected(true)
      row.checkBox.setCheckBoxEnabled(canSelect)
      row.on('value', () => {
        const { select, remarks } = invoice
        this.#entered.invoices = { ...this.#entered.invoices, [billDoc]: { select, remarks } }
        this.#unsaved.changed()
      })
      return row
    })
    const submit = new MobileButton('Submit', () => this.#load())
    const { invoicesClosed } = readTotalRule(answer)
    const panel = section('Primary Invoice Details', new ColumnPanel().add(...rows, submit), !invoicesClosed)
    if (invoicesClosed) panel.setSectionHeaderColor('#FF0000')
    return panel
  }

  /** The products, with what the ticked invoices have brought. */
  async #load(): Promise<void> {
    const { master, settings } = this.#statement
    const answer = await requestSales(
      'SECONDARY_SALES_CLOSING_DETAILS',
      { SELECTED_MONTH_AND_EMP: master },
      { INVOICE_INPUT_LIST: this.#invoices },
    )
    if (!answer.ok || !this.el.isConnected) return
    for (const invoice of this.#invoices) invoice.oldSelect = invoice.select
    if (this.#waitsForBranches) {
      showToast(branchesFirst, 3000)
      return this.#refused()
    }
    this.#branches = readBranches(answer)
    const typed = this.#grid?.typed ?? this.#entered.quantities
    const rules = {
      ...settings,
      branches: this.#branches.stockists.length > 0,
      entersReceipts: entersReceipts(this.#branches, settings.branchUpload),
      totals: readTotalRule(answer).totals,
    }
    const lines = answer.list(SecondarySales, 'SECONDARY_SALE_DATA')
    const isFirst = !this.#grid
    this.#grid = new ClosingDetailsGrid(lines, answer.list(ListValue, 'LIST_VALUES'), rules, typed)
    this.#grid.on('value', () => this.#unsaved.changed())
    const notice = new WidgetLabel(this.#waitsForBranches ? branchesFirst : '', 'statement-notice')
    const content = new ColumnPanel().add(notice, this.#picture, this.#grid)
    this.#closing = section('Enter Closing Details', content, !isFirst)
    if (isFirst) this.add(this.#closing)
    else this.showOnly(this.#closing)
  }

  get #waitsForBranches(): boolean {
    const { stockists } = this.#branches
    return stockists.length > 0 && !isSubStockistUploadComplete(this.#branches, this.#statement.settings.branchUpload)
  }

  /** Sends each picture once: a second try of the save goes on with what has arrived. */
  async #uploadStatementImage(path: string): Promise<boolean> {
    if (this.#sent?.filePath === path) return true
    const { partyCode } = this.#statement.master
    const refId = await sendPicture(path, `SecondarSales${partyCode}`)
    if (!refId) return false
    const flag = new SecondarySales().setPropertyValue('EXCEL_UPLODED_FLAG', true)
    const file = new SecondarySales().with({ fileName: path.replaceAll('&', ' and '), partyCode, refId })
    const answer = await requestSales('READ_UPLOAD_XLS_MOBILE', {
      EXCEL_UPLODED_FLAG_INPUT: flag,
      UPLOADING_FILE: file,
    })
    const fileId = answer.output(SecondarySalesFileDetails, 'SECONDARY_SALES_FILE')?.fileId
    if (answer.ok) this.#sent = new SecondarySalesFileDetails().with({ fileId, filePath: path })
    return answer.ok
  }
}
