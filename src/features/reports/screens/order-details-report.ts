import { figureList, keyFigures } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { Event } from '../../../records/calendar.ts'
import { PurchaseOrderMaster } from '../../../records/orders.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { request } from '../../../shell/request.ts'
import { endsEarly, missing } from '../../../shell/widgets/field-checks.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import type { AnyWidget } from '../../../toolkit/panel.ts'
import { wholeAmount } from '../chart-looks.ts'

/** The flag of what is asked for wants a row for each product. */
const search = ({ startDate, endDate, partyCode, eventFlag }: Event): Promise<FrameworkContext> => {
  const { accountManagerCode } = getLoggedInEmployee()
  const filter = new PurchaseOrderMaster().with({ fromDate: startDate, toDate: endDate, partyCode, accountManagerCode })
  return request('REPORT', 'ORDER_DETAILS_SEARCH', { Dealer_Details: filter, SKU_WISE: String(eventFlag ?? false) })
}

/** Parties or their products with pieces and value; the pieces travel as the total order value. */
function showOrders(answer: FrameworkContext, head: string, tap?: (row: PurchaseOrderMaster) => void): AnyWidget[] {
  const rows = answer.list(PurchaseOrderMaster, 'SEARCH_ORDER_DETAILS_IMPL_TO_CLIENT_SIDE')
  if (!rows.length) return []
  const sum = (of: 'totalOrderValue' | 'orderValue'): number =>
    rows.reduce((total, row) => total + (row[of]?.toNumber() ?? 0), 0)
  return [
    keyFigures(
      { value: wholeAmount(sum('totalOrderValue')), label: 'Qty' },
      { value: wholeAmount(sum('orderValue')), label: 'Total Value' },
    ),
    figureList(rows, {
      head,
      lines: ({ partyName, productName, color, size }) => [
        ...(tap ? [partyName, productName] : [productName]),
        [color && `Color : ${color}`, size && `Size : ${size}`].filter(Boolean).join(' · '),
      ],
      figures: [
        { head: 'Qty', of: row => row.totalOrderValue },
        { head: 'Total Value', of: row => row.orderValue, width: 8 },
      ],
      ...(tap && { tap }),
    }),
  ]
}

const empty = 'No orders in these days'

/** What was ordered between two days, by all parties or by one. */
export class OrderDetailsReportScreen extends ReportPage<Event> {
  constructor() {
    super({
      pageId: 'ORDER_DETAILS',
      title: 'Order Details',
      criteria: {
        record: Event,
        fields: [
          { kind: 'date', key: 'startDate', hint: 'StartDate', required: true },
          { kind: 'date', key: 'endDate', hint: 'EndDate', required: true },
          { kind: 'choice', key: 'partyCode', hint: 'Retailer Name', shows: 'partyName' },
          { kind: 'check', key: 'eventFlag', label: 'SKU wise' },
        ],
        checks: [
          missing('startDate', 'Please select start date'),
          missing('endDate', 'Please select end date'),
          endsEarly('startDate', 'endDate', 'End date should not be less than start date.'),
        ],
        tell: text => showToast(text, 2000),
        button: 'Search',
      },
      waits: true,
      load: search,
      show: (answer, { startDate, endDate }) =>
        showOrders(answer, 'Party Name', ({ partyCode, partyName }) =>
          pageNavigator.openPage(
            new OrderProductsScreen(new Event().with({ startDate, endDate, partyCode, partyName })),
          ),
        ),
      empty,
    })
    this.#offerParties()
  }

  async #offerParties(): Promise<void> {
    const answer = await request('REPORT', 'ORDER_DETAILS_ONLOAD')
    this.report.criteria?.form.offer('partyCode', answer.list(PurchaseOrderMaster, 'QUERY_DATA_LIST'))
  }
}

/** What one party ordered, product by product. */
class OrderProductsScreen extends ReportPage {
  constructor(asked: Event) {
    super({
      pageId: 'ORDER_PRODUCTS',
      title: asked.partyName ?? '',
      load: () => search(asked.with({ eventFlag: true })),
      show: answer => showOrders(answer, 'Product'),
      empty,
    })
  }
}
