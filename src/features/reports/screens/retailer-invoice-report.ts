import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { getDashboardMonthList } from '../../../framework/days.ts'
import { ReportData } from '../../../records/reports.ts'
import { FrequencyVisitReport } from '../../../records/reports-visits.ts'
import { WholesellerMaster } from '../../../records/wholesalers.ts'
import { request } from '../../../shell/request.ts'
import { picture } from '../../../toolkit/icons.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { element } from '../../../toolkit/widget.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { monthChoices, monthOf } from '../choices.ts'

const ofMonth = (text: string | undefined) => ({ SELECTED_MONTH: new ReportData().with({ startDate: monthOf(text) }) })
const empty = 'This month was not apply any invoice'

/** What each retailer's bills of a month come to. */
export class RetailerInvoiceReportScreen extends ReportPage<FrequencyVisitReport> {
  constructor() {
    const months = monthChoices(getDashboardMonthList())
    super({
      pageId: 'RETAILER_INVOICE_REPORT',
      title: 'Retailer Invoices',
      criteria: {
        record: FrequencyVisitReport,
        fields: [{ kind: 'choice', key: 'metDate', hint: 'Month', shows: 'metDate' }],
        start: { metDate: months[0]?.metDate },
        choices: { metDate: months },
      },
      load: ({ metDate }) => request('REPORT', 'RETAILER_INVOICE_TOTALS', ofMonth(metDate)),
      show(answer, { metDate }) {
        const rows = answer.list(WholesellerMaster, 'QUERY_DATA_LIST')
        if (!rows.length) return []
        return [
          figureList(rows, {
            head: 'Retailer Name',
            lines: ({ contactpersonname: name }) => [name],
            figures: [{ head: 'Total Amount', of: ({ firmname: total }) => total, width: 10 }],
            tap: retailer => pageNavigator.openPage(new InvoiceTableScreen(retailer, metDate)),
          }),
        ]
      },
      empty,
    })
  }
}

const signs: Record<string, string> = { approved: 'greenTick', rejected: 'redTick' }

/** A green tick, a red one, or a clock for what still waits. */
function statusSign(status = ''): HTMLElement {
  const sign = element('span', '', picture(`resources/images/${signs[status.toLowerCase()] ?? 'pending'}.png`))
  sign.title = status || 'Pending'
  sign.role = 'img'
  sign.ariaLabel = sign.title
  return sign
}

/** A retailer's bills of the month, and whether the firm has approved them. */
class InvoiceTableScreen extends ReportPage {
  constructor(retailer: WholesellerMaster, month: string | undefined) {
    const { contactpersonname: name = '', firmname: total } = retailer
    super({
      pageId: 'RETAILER_INVOICE_TABLE',
      title: 'Invoice Details',
      load: () => request('REPORT', 'RETAILER_INVOICE_TABLE', { SELECTED_RETAILER: retailer, ...ofMonth(month) }),
      show(answer) {
        const rows = answer.list(WholesellerMaster, 'QUERY_DATA_LIST')
        if (!rows.length) return []
        return [
          keyFigures({ value: total, label: name }),
          figureList(rows, {
            head: 'InvNo. · Date',
            lines: ({ phoneNumber: number, transactionDate }) => [number, formatWidgetDate(transactionDate)],
            figures: [
              { head: 'Amount', of: ({ firmname: amount }) => amount, width: 7 },
              { head: 'Status', of: ({ status }) => statusSign(status), width: 4.5 },
            ],
          }),
        ]
      },
      empty,
    })
  }
}
