import { figureList } from '../../../business/figures/figure-list.ts'
import { ReportPage } from '../../../business/figures/report-page.ts'
import { getToday } from '../../../framework/days.ts'
import { is } from '../../../framework/text.ts'
import { DealerDetail } from '../../../records/dealers.ts'
import { PurchaseOrderMaster } from '../../../records/orders.ts'
import { EmployeeDetail } from '../../../records/people.ts'
import { getLoggedInEmployee, namedForForms } from '../../../shell/employee.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { endsEarly, missing, when } from '../../../shell/widgets/field-checks.ts'
import type { FormField } from '../../../shell/widgets/form.ts'
import { SearchBox } from '../../../shell/widgets/search-box.ts'
import { filterRows } from '../../../toolkit/filter-rows.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { openOrder } from './order-status-screen.ts'

/** Some roles look at the orders of their team, which the server has. */
function seesTeam(): boolean {
  const roles = parameters.getSystemParameter('FMCG_CALL_MANAGER', 'ORDER_SUMMARY', 'MANAGER_ROLES')
  const own = getLoggedInEmployee().roleCode?.toLowerCase()
  const listed = roles?.value?.toLowerCase().split(',') ?? []
  return is(roles?.dataType, 'true') && listed.some(role => role.trim() === own)
}

/** An order of the summary, whose answer has most of it under the names of other things. */
const readOrder = (order: PurchaseOrderMaster) => ({
  orderId: order.orderId,
  orderDate: order.orderDate,
  partyName: order.partyType ?? '',
  total: order.totalOrderValue ?? '',
  free: { count: order.saleOrderHandQuantity, product: order.declineReason },
  ownFree: { count: order.totalQuantity, product: order.approvarName },
  // The rate itself, where the answer has it: the others are rounded.
  discount: order.invoiceQuantity && (order.discountRate ?? order.invoiceQuantity),
  ownDiscount: order.orderQuantity && (order.discountRate ?? order.orderQuantity),
})

/** What came with the order: the first that applies. */
function extra({ free, ownFree, discount, ownDiscount }: ReturnType<typeof readOrder>): string | undefined {
  if (free.count && free.product) return `Free Product  : ${free.product} - ${free.count}`
  if (ownFree.count && ownFree.product) return `Own Free Product  : ${ownFree.product.toLowerCase()} - ${ownFree.count}`
  if (discount) return `Discount Rate : ${discount}`
  return ownDiscount ? ` Own Discount Rate : ${ownDiscount}` : undefined
}

const nothing = 'No Data Retrived'

/** The orders of some days, by the party's name; those of a team member for managers. */
export class OrderSummaryScreen extends ReportPage<PurchaseOrderMaster> {
  constructor() {
    const isManager = seesTeam()
    const team: FormField<PurchaseOrderMaster>[] = [
      {
        kind: 'choice',
        key: 'accountManagerCode',
        shows: 'employeeName',
        hint: 'Employee Name',
        required: true,
      },
      { kind: 'choice', key: 'partyCode', hint: 'Retailer Name', shows: 'dealerName', keeps: 'dealerCode' },
    ]
    super({
      pageId: 'ORDER_SUMMARY',
      title: 'Order Summary',
      criteria: {
        record: PurchaseOrderMaster,
        fields: [
          ...(isManager ? team : []),
          { kind: 'date', key: 'fromDate', hint: 'From Date' },
          { kind: 'date', key: 'toDate', hint: 'to Date' },
        ],
        start: { fromDate: getToday(), toDate: getToday() },
        choices: { accountManagerCode: namedForForms() },
        checks: [
          missing('fromDate', 'please Select From Date'),
          missing('toDate', 'please Select to Date'),
          ...when(isManager, missing('accountManagerCode', 'please Select The Employee')),
          endsEarly('fromDate', 'toDate', 'ToDate must be greater than or equal to fromDate'),
        ],
        button: 'Search',
      },
      waits: isManager,
      load: asked =>
        isManager
          ? request(
              'FMCG',
              'GET_ORDER_SUMMARY_DETAILS_ONLINE',
              { SELECTED_DATE: asked, SELECTED_DEALER: asked },
              { remote: true, action: true },
            )
          : request('FMCG', 'GET_ORDER_SUMMARY_DETAILS', { SELECTED_DATE: asked }),
      show(answer) {
        const orders = answer.list(PurchaseOrderMaster, 'QUERY_DATA_LIST').map(readOrder)
        if (!orders.length) return []
        const list = new Panel()
        const show = (typed: string): void => {
          const found = filterRows(orders, typed, ({ partyName }) => partyName)
          list.showOnly(
            found.length
              ? figureList(found, {
                  lines: order => [order.partyName, formatWidgetDate(order.orderDate), extra(order)],
                  figures: [{ head: '', of: ({ total }) => `Rs. ${total}`, width: 11 }],
                  tap: ({ orderId, partyName }) => openOrder(orderId, partyName),
                })
              : new WidgetLabel(nothing, 'empty-list'),
          )
        }
        show('')
        return [new SearchBox(show), list]
      },
      empty: nothing,
    })
    if (isManager) this.#followEmployee()
  }

  #followEmployee(): void {
    const { form } = this.report.criteria ?? {}
    form?.on('value', async key => {
      if (key !== 'accountManagerCode') return
      const { accountManagerCode } = form.read(new PurchaseOrderMaster())
      const employee = new EmployeeDetail().with({ accountManagerCode })
      const answer = await request('FMCG', 'EMPLOYEE_RETAILER_NAME_LIST', { SELECTED_EMPLOYEE: employee })
      if (form.read(new PurchaseOrderMaster()).accountManagerCode === accountManagerCode)
        form.offer('partyCode', answer.list(DealerDetail, 'QUERY_DATA_LIST'))
    })
  }
}
