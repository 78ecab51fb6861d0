import './leave.css'
import { NO_CONNECTIVITY, NO_SERVER_CONNECTION } from '../../../framework/context.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import { EmployeeDetail, LeaveTransaction } from '../../../records/people.ts'
import { showAlert } from '../../../shell/alert.ts'
import { oncePerPerson } from '../../../shell/employee.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { request } from '../../../shell/request.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { FourCellRowPanel, rowTexts } from '../../../shell/widgets/rows.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { RecordListPanel } from '../../../toolkit/record-list.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { LeaveDetailsScreen } from './leave-details-screen.ts'

/** Approvals show all leaves of the team, cancellations those that aren't approved. */
const titles = { LEAVE_APPROVAL: 'Leave Approval', LEAVE_CANCEL: 'Leave Cancellation' }
export type LeaveMode = keyof typeof titles

const service = 'GET_LEAVE_DETAILS_SERVICE'

/** A manager looks through the leaves of the team. */
export class LeaveApprovalScreen extends PageContainer {
  readonly title: string
  statuses: readonly ListValue[] = []
  readonly #mode: LeaveMode
  readonly #filters = new Form<LeaveTransaction>([
    { kind: 'choice', key: 'employeeCode', hint: 'Emp.Name', shows: 'employeeName' },
    { kind: 'choice', key: 'status', hint: 'Status', shows: 'description', keeps: 'code' },
  ])
  readonly #list = new RecordListPanel<LeaveTransaction>(leave => this.#row(leave))
  #leaves: readonly LeaveTransaction[] = []

  constructor(mode: LeaveMode) {
    super('LEAVE_APPROVAL')
    this.#mode = mode
    this.title = titles[mode]
    this.head(this.title, [
      ['resources/images/search white.png', 'Search', () => this.load()],
      ['resources/images/icon/clear.png', 'Clear', () => this.clearFilters()],
    ])
    this.#filters.on('value', () => this.#show())
    this.setPageContent(new Panel('leave-approval').add(this.#filters, this.#list))
    this.load()
  }

  override onShownAgain(): void {
    this.load()
  }

  clearFilters(): void {
    this.#filters.fill(new LeaveTransaction())
    this.#show()
  }

  /** From the server, where the newest applications are; without a connection what the phone has. */
  async load(): Promise<void> {
    const handles = [NO_CONNECTIVITY, NO_SERVER_CONNECTION]
    let answer = await request('HR', service, {}, { remote: true, handles })
    if (handles.includes(answer.code)) answer = await request('HR', service)
    if (!answer.ok) return
    const isOther = ({ employeeCode }: EmployeeDetail | LeaveTransaction): boolean =>
      employeeCode !== loginSession.sessionEmployeeCode
    this.statuses = answer.list(ListValue, 'LIST_VALUES')
    this.#leaves = answer.list(LeaveTransaction, 'EMPLOYEE_LEAVE_LIST').filter(isOther)
    this.#filters.offer(
      'employeeCode',
      oncePerPerson(answer.list(EmployeeDetail, 'EMPLOYEE_DETAIL_LIST').filter(isOther)),
    )
    this.#filters.offer('status', this.statuses)
    this.#show()
  }

  #show(): void {
    const { employeeCode, status } = this.#filters.read(new LeaveTransaction())
    const shown = this.#leaves.filter(
      leave =>
        (this.#mode === 'LEAVE_APPROVAL' || !is(leave.status, 'rts002')) &&
        (!employeeCode || leave.employeeCode === employeeCode) &&
        (!status || leave.status === status),
    )
    this.#list.setRecordListItems(shown)
    if (!shown.length) showAlert('No Data Retrieved')
  }

  #row(leave: LeaveTransaction): FourCellRowPanel<LeaveTransaction> {
    const row = new FourCellRowPanel<LeaveTransaction>('button')
    const from = formatWidgetDate(leave.startDate)
    const to = formatWidgetDate(leave.endDate)
    const status = new WidgetLabel(leave.statusDescription, 'leave-status')
    status.el.dataset.status = leave.status?.toLowerCase()
    row.setRowLeadingWidgets(new WidgetLabel(String(leave.leavePeriod ?? ''), 'leave-period'))
    row.setRowMiddleContent(rowTexts(leave.employeeName, undefined, `${from} to ${to}`, leave.leaveDescription))
    row.setRowTrailingContent(status)
    row.on('click', () => pageNavigator.openPage(new LeaveDetailsScreen(leave, this)))
    return row
  }
}
