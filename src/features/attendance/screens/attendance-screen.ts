import './attendance-screen.css'
import { openDay, saveAttendance } from '../../../business/attendance/mark-attendance.ts'
import { isSameDay, toStartOfDay } from '../../../framework/dates.ts'
import { addDays } from '../../../framework/days.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import { Employee, EmployeeAttendance, EmployeeCalendarData } from '../../../records/people.ts'
import { showAlert } from '../../../shell/alert.ts'
import { request } from '../../../shell/request.ts'
import { Form } from '../../../shell/widgets/form.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { ColumnPanel, WidgetLabel } from '../../../toolkit/panel.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'

/** Marks a day without the day list: the one after the last marked day is proposed. */
export class AttendanceScreen extends PageContainer {
  readonly #form = new Form<EmployeeAttendance>([
    { kind: 'date', key: 'workDate', hint: 'Attendance On *' },
    { kind: 'choice', key: 'status', hint: 'Work Type *', shows: 'description', keeps: 'code' },
    { kind: 'lines', key: 'remarks', hint: 'Remarks' },
  ])
  readonly #lastMarked = new WidgetLabel('', 'last-marked')
  readonly #leaveDay = new WidgetLabel('', 'leave-day')
  readonly #firstLogin = new WidgetLabel('', 'first-login')
  #types: readonly ListValue[] = []
  #daysOff: readonly EmployeeCalendarData[] = []
  #proposed: Date | undefined

  constructor() {
    super('ATTENDANCE')
    this.head('Attendance', [
      ['resources/images/icon/tick.png', 'Save', () => this.save()],
      ['resources/images/icon/clear.png', 'Clear', () => this.clearForm()],
    ])
    this.#form.on('value', () => this.checkLeaveDay())
    // Typed dates tell of themselves this way.
    this.#form.on('change', () => this.checkLeaveDay())
    const messages = [this.#lastMarked, this.#leaveDay, this.#firstLogin]
    this.setPageContent(new ColumnPanel('attendance-form').add(this.#form, ...messages))
    this.load()
  }

  async load(): Promise<void> {
    const answer = await request('HR', 'LOAD_ATTENDACE_DATA')
    if (!answer.ok) return
    this.#types = answer.list(ListValue, 'ATTEDANCE_TYPE_LIST')
    this.#daysOff = answer.list(EmployeeCalendarData, 'EMPLOYEE_CALENDAR_LEAVE_LIST')
    this.#form.offer('status', this.#types)
    const last = answer.output(EmployeeAttendance, 'EMP_LAST_MARKED_ATTENDANCE')?.workDate
    const joined = answer.output(Employee, 'EMPLOYEE_BASIC_INFO')?.joinDate
    this.#proposed = last ? addDays(toStartOfDay(last), 1) : joined
    this.#lastMarked.text = last ? `Last marked Attendance on : ${formatWidgetDate(last)}` : ''
    this.#firstLogin.text = last ? '' : 'Welcome to your first login'
    this.clearForm()
  }

  clearForm(): void {
    this.#form.fill(new EmployeeAttendance().with({ workDate: this.#proposed }))
    this.checkLeaveDay()
  }

  /** Says when nobody expects work on the chosen day. */
  checkLeaveDay(): void {
    const { workDate } = this.#form.read(new EmployeeAttendance())
    const day = this.#daysOff.find(({ leaveDate }) => isSameDay(leaveDate, workDate))
    this.#leaveDay.text = day?.leaveDate
      ? `Leave Day ${formatWidgetDate(day.leaveDate)} - ${day.leaveDescription ?? ''}`
      : ''
    if (day) this.#firstLogin.text = ''
  }

  save(): Promise<void> {
    return this.once(async () => {
      const { workDate, status, remarks } = this.#form.read(new EmployeeAttendance())
      const type = this.#types.find(({ code }) => code === status)
      if (!workDate) return showAlert('Please select Date')
      if (!type) return showAlert('Please select Work Type')
      const day = await openDay(workDate)
      const isSaved = day && (await saveAttendance(day, type, { text: remarks ?? '' }))
      if (!isSaved) return
      showToast(`Attendance is marked for ${formatWidgetDate(workDate)}`, 3000)
      await this.load()
    })
  }
}
