import { countDays } from '../../../business/leave/leave-days.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { getToday } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { EmployeeAttendance, LeaveBalance, LeaveTransaction } from '../../../records/people.ts'
import { showAlert } from '../../../shell/alert.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { uploadGroups } from '../../../shell/upload.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { ask, tell } from '../../../toolkit/message-box.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { askShortBalance, checkHolidays, refuseLeave } from '../leave-rules.ts'

const daysOf = ({ startDate, endDate }: LeaveTransaction): number =>
  startDate && endDate ? countDays(startDate, endDate) : 0

const step = (service: string, leave: LeaveTransaction) => request('HR', service, { LEAVE_APPLY_DATA: leave })

/** The user applies for leave. */
export class LeaveApplyScreen extends PageContainer {
  readonly #form = new Form<LeaveTransaction>([
    { kind: 'date', key: 'startDate', hint: 'Leave From*' },
    { kind: 'date', key: 'endDate', hint: 'Leave To*' },
    { kind: 'number', key: 'leavePeriod', hint: 'Days' },
    { kind: 'choice', key: 'leaveType', hint: 'Leave Type*', shows: 'description', keeps: 'code' },
    { kind: 'lines', key: 'description', hint: 'Remarks *' },
  ])
  /** The kinds of leave, and the leaves that the user has. */
  readonly #known: Promise<FrameworkContext>

  constructor() {
    super('LEAVE APPLY')
    this.head('Leave Apply', [
      ['resources/images/icon/tick.png', 'Apply', () => this.submitLeave()],
      ['resources/images/icon/clear.png', 'Clear', () => this.clearForm()],
    ])
    this.setPageContent(this.#form)
    this.#form.enableField('leavePeriod', false)
    this.#form.on('value', key => this.#count(key === 'endDate'))
    // Typed dates tell of themselves this way.
    this.#form.on('change', () => this.#count(false))
    this.clearForm()
    this.#known = request('HR', 'GET_LEAVE_DETAILS_SERVICE')
    this.#known.then(answer => this.#form.offer('leaveType', answer.list(ListValue, 'LEAVE_TYPE_LIST')))
  }

  clearForm(): void {
    this.saving = newPrefixedRecordId('')
    const today = getToday()
    this.#form.fill(new LeaveTransaction().with({ startDate: today, endDate: today, leavePeriod: 1 }))
  }

  submitLeave(): Promise<void> {
    return this.once(async () => {
      const applied = await this.#apply(this.#form.read(new LeaveTransaction()))
      if (!applied?.ok) return
      void uploadGroups()
      showToast(applied.message, 3000)
      this.goBack()
    })
  }

  #count(tells: boolean): void {
    const leave = this.#form.read(new LeaveTransaction())
    const days = daysOf(leave)
    this.#form.fillField('leavePeriod', days)
    if (tells && leave.startDate && leave.endDate && !days) showAlert('Check your From Date and To Date range')
  }

  /** From the form to the stored leave; undefined when it ends on the way, and the user knows why. */
  async #apply(leave: LeaveTransaction): Promise<FrameworkContext | undefined> {
    const known = await this.#known
    const { sessionEmployee, sessionEmployeeCode } = loginSession
    const kind = known.list(ListValue, 'LEAVE_TYPE_LIST').find(({ code }) => code === leave.leaveType)
    leave.with({ leavePeriod: daysOf(leave), leaveDescription: kind?.description })
    const leaves = known.list(LeaveTransaction, 'EMPLOYEE_LEAVE_LIST')
    const refusal = refuseLeave(leave, {
      joined: sessionEmployee?.joinDate,
      casualLimit: parameters.group('LEAVE_APPLY', 'CASUAL_LEAVE_CONFIGURATION')[0],
      leaves: leaves.filter(({ employeeCode }) => employeeCode === sessionEmployeeCode),
    })
    if (refusal) return void showAlert(refusal)

    const attendance = await request('HR', 'GET_ATTEDANCE_DATE', { GET_ATTENDANCE_DATA: leave })
    const [marked] = attendance.list(EmployeeAttendance, 'QUERY_DATA_LIST')
    if (!attendance.ok) return undefined
    if (marked?.workDate) {
      const day = formatWidgetDate(marked.workDate)
      return void showAlert(`Leave cannot be applied on ${day} since attendance is already marked`)
    }

    const calendar = await step('CHECK_IS_PUBLIC_HOLIDAY', leave)
    if (!calendar.ok) return undefined
    const holidays = checkHolidays(leave, calendar.list(LeaveTransaction, 'QUERY_DATA_LIST'))
    if (holidays.refusal) return void showAlert(holidays.refusal)
    if (holidays.notice) await tell(holidays.notice)
    leave.leavePeriod = daysOf(leave) - holidays.days

    const balance = await step('GET_LEAVE_BALANCE', leave)
    if (!balance.ok) return undefined
    const [short] = balance.list(LeaveBalance, 'LEAVE_BALANCE_LIST')
    if (short && !(await ask(askShortBalance(short.balanceLeave ?? 0, kind?.description)))) return undefined
    return request('HR', 'LEAVE_APPLY', { LEAVE_APPLY_DATA: leave }, { saving: this.saving, countsByItself: true })
  }
}
